/*
 * Logs out all devices once the user has typed the password, or helps one who has forgotten it.
 * Loading reads the address that both ways need, so it has to come first. A successful log-out
 * goes on to the state after log-out, while a refused password returns to the field. After a reset
 * by pass code the user types the new password here and tries again.
 */
#include "LogoutAllDevicesPasswordPageViewModel.h"

#include "Kest/Sdk/Errors/ApiExceptions.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

LogoutAllDevicesPasswordPageViewModel::LogoutAllDevicesPasswordPageViewModel(
    const Ref<SettingsServices>& services
)
    : SettingsViewModelBase(services) {
    SetPassword(FormField::Required(StringService()->enter_your_password()));
}

Task<> LogoutAllDevicesPasswordPageViewModel::LoadAsync(CancellationToken cancellation) {
    email_ = co_await Services().Account->GetEmailAsync(cancellation);
}

Task<> LogoutAllDevicesPasswordPageViewModel::TryLogoutAsync() {
    using namespace Kest::Sdk::Identity::Kest;
    if (!Password()->Validate())
        co_return;
    // A wrong password is the user's to correct, so it marks the field; a login that no longer
    // holds cannot be mended here and starts anew.
    co_await TryActionAsync(
        LogoutAsync(),
        On<InvalidCredentialsException>([this] {
            Password()->RefuseSecret(StringService()->current_password_error());
        }),
        On<AuthenticationRequiredException>([this](const Caught& failure) { return StartAnewAsync(failure); })
    );
}

// It outlasts the page: once the service has the request, this device is logged out whether we wait or not.
Task<> LogoutAllDevicesPasswordPageViewModel::LogoutAsync() {
    co_await StartupService()->LogoutAllDevicesAsync(email_, Password()->Text(), {});
    // Reached only if the log-out went through, since a failure above throws past it.
    co_await StartupService()->HandlePostLogoutStateAsync({});
}

Task<> LogoutAllDevicesPasswordPageViewModel::ShowOneTimePassCodeAsync() {
    TrackingService()->TrackEvent(AccountChangePasswordPageUrns::ForgotPasswordClickedUrn, {});
    const auto proof = co_await AskForPassCodeAsync(email_, OneTimePasscodeRequestReason::ForgotPassword);
    // Only a new password makes the typed one obsolete; with any other result the field keeps its
    // content.
    if (proof->Result() == OneTimePassCodeResult::PasswordUpdated)
        AskAnew();
    co_await LogoutAllDevicesIfChosenAsync(email_, proof);
}

// What the field holds is the password of before, or was none.
void LogoutAllDevicesPasswordPageViewModel::AskAnew() {
    Services().Notifications->OpenNotification(NotificationType::PasswordChanged);
    Password()->Empty();
    // The view has to move the focus itself; the signal only asks for it.
    Q_EMIT moveFocusToPassword();
}

} // namespace Pryx::Logic

#include "moc_LogoutAllDevicesPasswordPageViewModel.cpp"
