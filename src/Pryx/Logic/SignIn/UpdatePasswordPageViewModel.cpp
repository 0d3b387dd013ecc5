/*
 * Sets a new password with the action grant that the navigation brought and, where the page is
 * there to log in, logs the user in with the same grant. The command validates the field and hands
 * its text to SaveAsync, which changes the password, then logs in, then closes the page with a
 * result. The two requests can fail apart from each other, so savedPassword_ records a change that
 * has gone through and a later try skips it. Failures become messages at the field, open the way
 * back, or reset the app when the authentication is lost.
 */
#include "UpdatePasswordPageViewModel.h"

#include "Kest/Sdk/Errors/ApiExceptions.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

namespace Identity = Kest::Sdk::Identity::Kest;

UpdatePasswordPageViewModel::UpdatePasswordPageViewModel(const Ref<SignInServices>& services)
    : SignInViewModelBase(services) {
    // An empty text must not get past Validate: in SaveAsync it would equal the still empty
    // savedPassword_ and pass for a password that is changed already.
    SetNewPassword(FormField::Required(StringService()->password_creation_error_empty()));
}

QString UpdatePasswordPageViewModel::PageLoadEventName() const {
    return UpdatePasswordPageUrns::PageActivatedUrn;
}

Task<> UpdatePasswordPageViewModel::OnActivateAsync(CancellationToken) {
    // Without this parameter the defaults stay: a log-in follows the change, the way back is open
    // and the grant is empty.
    if (const auto wanted = Parameter().To<UpdatePasswordNavigation>()) {
        SetIsLoggingIn(wanted->IsLoggingIn);
        canNavigateBack_ = wanted->CanNavigateBack;
        actionGrant_ = wanted->ActionGrant;
        Q_EMIT canNavigateBackChanged();
    }
    TrackPageLoad(Clock::Now(), 0s);
    co_return;
}

Task<> UpdatePasswordPageViewModel::TryResetPasswordAsync() {
    TrackingService()->TrackEvent(UpdatePasswordPageUrns::ContinueClickedUrn, {});
    if (NewPassword()->Validate())
        co_await StayDuringAsync(SaveAsync(NewPassword()->Text()));
}

// The password is a copy, so typing during the request does not alter what is compared and
// remembered. Example: A is changed but the log-in fails; a second try with A goes straight to the
// log-in, while a try with B first sends B as another change.
Task<> UpdatePasswordPageViewModel::SaveAsync(QString password) {
    // After a log-in that has failed, the password is changed already: only the log-in is tried again.
    if (password != savedPassword_ && !co_await TryChangePasswordAsync(password))
        co_return;
    savedPassword_ = password;
    if (IsLoggingIn() &&
        !co_await TryActionAsync(
            LogInAsync(), LostAuthentication(), Unexpected(UpdatePasswordPageUrns::UnexpectedErrorUrn)
        )) {
        canNavigateBack_ = true; // to log in with the new password
        SetIsOnlyLogInLeft(true);
        co_return;
    }
    TrackingService()->TrackEvent(OnboardingUrns::CreateNewPasswordSuccessUrn, {});
    // Set before Close, so that the result is there when the page ends.
    result_ = UpdatePasswordResult::PasswordUpdated;
    Close();
}

// This is not a coroutine: its locals are gone once the task is returned, so the reactions must
// hold copies of what they use.
Task<bool> UpdatePasswordPageViewModel::TryChangePasswordAsync(QString password) {
    // The event carries the real failure, while the user reads the message of the meaning, if one
    // is given.
    const auto refuse = [this](const char* eventName, const Caught& meaning = {}) {
        return [=, this](const Caught& failure) {
            TrackFailure(eventName, failure);
            NewPassword()->RefuseSecret(ErrorService()->GetExceptionMessage(meaning ? meaning : failure));
        };
    };
    // The service reports the grant as invalid credentials, which would puzzle a user who has
    // typed none; the message is that of a rejected grant.
    const auto refuseGrant = [this](const Caught& failure) {
        TrackFailure(UpdatePasswordPageUrns::InvalidCredentialsErrorUrn, failure);
        const Caught expired = std::make_exception_ptr(Kest::Sdk::Account::ActionGrantRejectedException());
        NewPassword()->Refuse(ErrorService()->GetExceptionMessage(expired));
    };
    const Caught invalid = std::make_exception_ptr(Identity::InvalidPasswordException());
    // The same refusal can also come as a plain GraphQL error, known by its code alone.
    const auto isInvalid = [](const Caught& failure) {
        return HasGraphQlError(failure, "idp.error.password.invalid-value");
    };
    // Only a new pass code helps when the grant has run out, so the user must be able to leave.
    const auto opensWayBack = [this](Reaction row) {
        // The old reaction is copied into the new one before the assignment replaces it; otherwise
        // the wrapper would have nothing to pass the failure on to.
        row.React = [this, react = row.React](Caught failure) {
            canNavigateBack_ = true;
            return react(failure);
        };
        return row;
    };
    return TryActionAsync(
        Services().Identity->UpdatePasswordAsync(actionGrant_, password, LogoutAllDevices(), PageToken()),
        opensWayBack(On<Identity::InvalidCredentialsException>(refuseGrant)),
        On<Identity::InvalidPasswordException>(refuse(UpdatePasswordPageUrns::InvalidPasswordErrorUrn)),
        // The service client has this exception for a password that the service finds too weak.
        On<Identity::PasswordRequiredException>(
            refuse(UpdatePasswordPageUrns::PasswordRequiredErrorUrn, invalid)
        ),
        LostAuthentication(),
        When(isInvalid, refuse(UpdatePasswordPageUrns::InvalidPasswordErrorUrn, invalid)),
        opensWayBack(Unexpected(UpdatePasswordPageUrns::UnexpectedErrorUrn))
    );
}

Reaction UpdatePasswordPageViewModel::LostAuthentication() {
    return On<Identity::AuthenticationRequiredException>([this](const Caught& failure) {
        return StartAnewAsync(failure);
    });
}

// The error is handled to its end before the reset begins.
Task<> UpdatePasswordPageViewModel::StartAnewAsync(Caught failure) {
    TrackFailure(UpdatePasswordPageUrns::UnexpectedErrorUrn, failure);
    co_await ErrorService()->HandleExceptionAsync(failure);
    co_await TryHandleLogoutResetAppAsync();
}

// The grant may have run out meanwhile. The password is saved, and the page behind logs in with it.
Task<> UpdatePasswordPageViewModel::LogInAsync() {
    // Settle waits without throwing. A rejected grant then counts as done, and SaveAsync closes
    // the page with success; another failure is thrown again by awaiting the work, and leaves just
    // the log-in to repeat.
    const auto loggedIn = co_await Settle(Services().Identity->LoginAsync(actionGrant_, {}));
    if (!loggedIn.Failed<Kest::Sdk::Account::ActionGrantRejectedException>())
        co_await loggedIn.Work;
}

void UpdatePasswordPageViewModel::TrackShowPasswordClicked() {
    TrackingService()->TrackEvent(UpdatePasswordPageUrns::ShowPasswordClickedUrn, {});
}

} // namespace Pryx::Logic

#include "moc_UpdatePasswordPageViewModel.cpp"
