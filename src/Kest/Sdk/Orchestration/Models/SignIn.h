#pragma once
// Logging in, and proving who one is by password, one-time passcode or e-mailed link.

#include "Account.h"
#include "Documents.h"
#include "Identity.h"
#include "Paywall.h"
#include "Session.h"
#include "Token.h"

namespace Kest::Sdk::Orchestration::Models {

ENUM(NextOperation, Login, RegisterAccount)
ENUM(Operation, Login, OTP, Register, RegisterAccount)
ENUM(
    AuthenticateReason,
    CreateProfile,
    DeleteProfilePin,
    DisableProfileKidsMode,
    EnableProfileAge21Verified,
    EnableProfileTandro,
    EnableProfileLiveAndUnratedContent,
    LogoutAllDevices,
    RetrieveProfilePin,
    UpdateMarketingPreferences,
    UpdateProfileKidProofExit,
    UpdateProfileMaturityRating,
    UpdateProfilePin,
    UpdateProtectProfileCreation
)
ENUM(OtpReason, Login, ForgotPassword, ChangeEmail, ChangePassword)
ENUM(SecurityAction, ChangePassword)
ENUM(PreAuthReason, EmailConfirmation, MarketingConfirmation, MarketingOptOut)

// How an e-mail address can go on.
struct Operations : RecordOf<Operations> {
    std::optional<NextOperation> NextOperation;
    List<Operation> OperationsCollection;

    RECORD(FIELD(NextOperation, "nextOperation"), FIELD(OperationsCollection, "operations"))
};

struct LoginInput : RecordOf<LoginInput> {
    QString Email;
    QString Password;
    Ref<MetadataInput> Metadata;

    RECORD(FIELD(Email, "email"), FIELD(Password, "password", Secret), FIELD(Metadata, "metadata"))
};

struct LoginWithActionGrantInput : RecordOf<LoginWithActionGrantInput> {
    QString ActionGrant;
    Ref<MetadataInput> Metadata;

    RECORD(FIELD(ActionGrant, "actionGrant", Secret), FIELD(Metadata, "metadata"))
};

struct LoginResult : RecordOf<LoginResult> {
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

struct AuthenticateInput : RecordOf<AuthenticateInput> {
    QString Email;
    QString Password;
    List<AuthenticateReason> Reasons; // what the action grant is for

    RECORD(FIELD(Email, "email"), FIELD(Password, "password", Secret), FIELD(Reasons, "reasons"))
};

struct AuthenticateResult : RecordOf<AuthenticateResult> {
    Ref<Account> Account;
    QString ActionGrant;

    RECORD(FIELD(Account, "account"), FIELD(ActionGrant, "actionGrant", Secret))
};

struct RequestOtpInput : RecordOf<RequestOtpInput> {
    QString Email;
    OtpReason Reason{};

    RECORD(FIELD(Email, "email"), FIELD(Reason, "reason"))
};

struct AuthenticateWithOtpInput : RecordOf<AuthenticateWithOtpInput> {
    QString Email;
    QString Passcode;

    RECORD(FIELD(Email, "email"), FIELD(Passcode, "passcode", Secret))
};

struct AuthenticateWithOtpResult : RecordOf<AuthenticateWithOtpResult> {
    QString ActionGrant;
    std::optional<SecurityAction> SecurityAction;

    RECORD(FIELD(ActionGrant, "actionGrant", Secret), FIELD(SecurityAction, "securityAction"))
};

struct RequestPreAuthInput : RecordOf<RequestPreAuthInput> {
    QString Email;
    PreAuthReason Reason{};

    RECORD(FIELD(Email, "email"), FIELD(Reason, "reason"))
};

struct RedeemPreAuthInput : RecordOf<RedeemPreAuthInput> {
    QString Email;
    QString Token;

    RECORD(FIELD(Email, "email"), FIELD(Token, "token", Secret))
};

struct RedeemPreAuthResult : RecordOf<RedeemPreAuthResult> {
    Ref<Account> Account;
    Ref<Session> ActiveSession;
    Ref<Documents> Documents;
    Ref<Identity> Identity;
    Ref<Paywall> Paywall;

    RECORD(
        FIELD(Account, "account"),
        FIELD(ActiveSession, "activeSession"),
        FIELD(Documents, "documents"),
        FIELD(Identity, "identity"),
        FIELD(Paywall, "paywall")
    )
};

} // namespace Kest::Sdk::Orchestration::Models
