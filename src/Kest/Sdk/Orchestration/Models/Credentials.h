#pragma once
// Changing e-mail and password, and leaving all devices. Each takes the password or an action grant.

#include "Account.h"
#include "Documents.h"
#include "Identity.h"
#include "Paywall.h"
#include "Session.h"
#include "Token.h"

namespace Kest::Sdk::Orchestration::Models {

struct UpdateEmailInput : RecordOf<UpdateEmailInput> {
    QString NewEmail;
    QString OldEmail;
    QString Password;

    RECORD(FIELD(NewEmail, "newEmail"), FIELD(OldEmail, "oldEmail"), FIELD(Password, "password", Secret))
};

struct UpdateEmailWithActionGrantInput : RecordOf<UpdateEmailWithActionGrantInput> {
    QString ActionGrant;
    QString NewEmail;
    bool LogoutAllDevices = false;

    RECORD(
        FIELD(ActionGrant, "actionGrant", Secret),
        FIELD(NewEmail, "newEmail"),
        FIELD(LogoutAllDevices, "logoutAllDevices")
    )
};

struct UpdatePasswordInput : RecordOf<UpdatePasswordInput> {
    QString Email;
    QString NewPassword;
    QString OldPassword;

    RECORD(
        FIELD(Email, "email"),
        FIELD(NewPassword, "newPassword", Secret),
        FIELD(OldPassword, "oldPassword", Secret)
    )
};

struct UpdatePasswordWithActionGrantInput : RecordOf<UpdatePasswordWithActionGrantInput> {
    QString NewPassword;
    QString ActionGrant;
    bool LogoutAllDevices = false;

    RECORD(
        FIELD(NewPassword, "newPassword", Secret),
        FIELD(ActionGrant, "actionGrant", Secret),
        FIELD(LogoutAllDevices, "logoutAllDevices")
    )
};

struct UpdatePasswordResult : RecordOf<UpdatePasswordResult> {
    Ref<Account> Account;
    Ref<Session> ActiveSession;
    Ref<Documents> Documents;
    Ref<Identity> Identity;
    Ref<Paywall> Paywall;
    Ref<Token> Token;

    RECORD(
        FIELD(Account, "account"),
        FIELD(ActiveSession, "activeSession"),
        FIELD(Documents, "documents"),
        FIELD(Identity, "identity"),
        FIELD(Paywall, "paywall"),
        FIELD(Token, "token")
    )
};

struct LogoutAllDevicesInput : RecordOf<LogoutAllDevicesInput> {
    QString Email;
    QString Password;

    RECORD(FIELD(Email, "email"), FIELD(Password, "password", Secret))
};

struct LogoutAllDevicesWithActionGrantInput : RecordOf<LogoutAllDevicesWithActionGrantInput> {
    QString ActionGrant;

    RECORD(FIELD(ActionGrant, "actionGrant", Secret))
};

} // namespace Kest::Sdk::Orchestration::Models
