/*
 * Declares the records that tell a sign-in screen in which state to start and which values are
 * known already. Their defaults describe the plain case: logging in starts at the email step, with
 * sign-up allowed and no way back. RECORD names the members, and the action grant and the current
 * password carry the Secret mark there.
 */
#pragma once
// What the pages and modals that sign in are opened with.

#include "Kest/Sdk/Identity/IdentityModels.h"
#include "Pryx/Logic/Account/PpuAssertions.h"

namespace Pryx::Logic {

using Kest::Sdk::Identity::Kest::OneTimePasscodeRequestReason;

ENUM(LogInState, Email, Password)

struct LogInNavigation : RecordOf<LogInNavigation> {
    bool AllowSignUp = true;
    bool CanNavigateBack = false;
    Logic::LogInState LogInState = Logic::LogInState::Email;
    QString BrowserHint;

    RECORD(
        FIELD(AllowSignUp, "allowSignUp"),
        FIELD(CanNavigateBack, "canNavigateBack"),
        FIELD(LogInState, "logInState"),
        FIELD(BrowserHint, "browserHint")
    )
};

struct LicensePlateNavigation : RecordOf<LicensePlateNavigation> {
    bool IsSignUp = false;

    RECORD(FIELD(IsSignUp, "isSignUp"))
};

struct MarketingOptInNavigation : RecordOf<MarketingOptInNavigation> {
    QString Email;

    RECORD(FIELD(Email, "email"))
};

struct UpdatePasswordNavigation : RecordOf<UpdatePasswordNavigation> {
    QString ActionGrant;
    bool CanNavigateBack = true;
    bool IsLoggingIn = false;

    RECORD(
        FIELD(ActionGrant, "actionGrant", Secret),
        FIELD(CanNavigateBack, "canNavigateBack"),
        FIELD(IsLoggingIn, "isLoggingIn")
    )
};

struct OneTimePassCodeNavigation : RecordOf<OneTimePassCodeNavigation> {
    // Declared because the constructor below would otherwise suppress the default one.
    OneTimePassCodeNavigation() = default;
    explicit OneTimePassCodeNavigation(const QString& email) : Email(email.trimmed()) {}

    QString Email;
    bool IsResetPasswordRequired = false;
    OneTimePasscodeRequestReason Reason = OneTimePasscodeRequestReason::Authenticate;

    RECORD(
        FIELD(Email, "email"),
        FIELD(IsResetPasswordRequired, "isResetPasswordRequired"),
        FIELD(Reason, "reason")
    )
};

struct PpuAssertionNavigation : RecordOf<PpuAssertionNavigation> {
    // A null reference until the caller sets it.
    Ref<PpuAssertions> Assertions;
    QString CurrentPassword;

    RECORD(FIELD(Assertions, "assertions"), FIELD(CurrentPassword, "currentPassword", Secret))
};

} // namespace Pryx::Logic
