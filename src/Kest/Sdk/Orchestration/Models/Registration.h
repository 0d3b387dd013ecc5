#pragma once
// New accounts and devices.

#include "Account.h"
#include "Documents.h"
#include "Identity.h"
#include "Paywall.h"
#include "ProfileSettings.h"
#include "Session.h"
#include "Token.h"

namespace Kest::Sdk::Orchestration::Models {

struct RegistrationInput : RecordOf<RegistrationInput> {
    QString Email;
    Ref<MetadataInput> Metadata;
    QString Password;
    QString ProfileName;
    Ref<RegistrationInputAttributes> Attributes;

    RECORD(
        FIELD(Email, "email"),
        FIELD(Metadata, "metadata"),
        FIELD(Password, "password", Secret),
        FIELD(ProfileName, "profileName"),
        FIELD(Attributes, "attributes")
    )
};

struct RegistrationWithActionGrantInput : RecordOf<RegistrationWithActionGrantInput> {
    QString ActionGrant;
    Ref<MetadataInput> Metadata;
    QString ProfileName;
    Ref<RegistrationInputAttributes> Attributes;

    RECORD(
        FIELD(ActionGrant, "actionGrant", Secret),
        FIELD(Metadata, "metadata"),
        FIELD(ProfileName, "profileName"),
        FIELD(Attributes, "attributes")
    )
};

struct RegisterResult : RecordOf<RegisterResult> {
    Ref<Account> Account;
    QString ActionGrant;
    Ref<Session> ActiveSession;
    Ref<Documents> Documents;
    Ref<Identity> Identity;
    Ref<Paywall> Paywall;
    Ref<Token> Token;

    RECORD(
        FIELD(Account, "account"),
        FIELD(ActionGrant, "actionGrant", Secret),
        FIELD(ActiveSession, "activeSession"),
        FIELD(Documents, "documents"),
        FIELD(Identity, "identity"),
        FIELD(Paywall, "paywall"),
        FIELD(Token, "token")
    )
};

struct RegisterDeviceResult : RecordOf<RegisterDeviceResult> {
    Ref<Session> ActiveSession;
    Ref<Documents> Documents;
    Ref<DeviceGrant> Grant;
    Ref<Paywall> Paywall;
    Ref<Token> Token;

    RECORD(
        FIELD(ActiveSession, "activeSession"),
        FIELD(Documents, "documents"),
        FIELD(Grant, "grant"),
        FIELD(Paywall, "paywall"),
        FIELD(Token, "token")
    )
};

using QuillonRegistrationInput = RegistrationInput;
using LumraRegistrationInput = RegistrationInput;
using QuillonRegistrationWithActionGrantInput = RegistrationWithActionGrantInput;
using LumraRegistrationWithActionGrantInput = RegistrationWithActionGrantInput;

} // namespace Kest::Sdk::Orchestration::Models
