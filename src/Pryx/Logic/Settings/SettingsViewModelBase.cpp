/*
 * Shared steps of the settings pages: reporting their entries, asking for a one-time code, and
 * logging out. CallToAction links the reports, as the same container is sent after a page load and
 * with each click.
 */
#include "SettingsViewModelBase.h"

#include "Pryx/Logic/Shell/TrackingHelper.h"

namespace Pryx::Logic {

void SettingsViewModelBase::TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables) {
    ViewModelBase::TrackPageLoad(startTime, loadTime, std::move(variables));
    // Pages without entries leave the container null and report only the load itself.
    if (CallToAction)
        ReportSeen(CallToAction);
}

void SettingsViewModelBase::TrackEntry(const QString& eventName, TileElementType entry) const {
    TrackInteraction(TrackingService(), eventName, entry, CreateContainerTrackingVars(CallToAction));
}

Task<Ref<IOneTimePassCodeResult>> SettingsViewModelBase::AskForPassCodeAsync(
    QString email, OneTimePasscodeRequestReason reason
) {
    using enum OneTimePasscodeRequestReason;
    const auto parameter = New<OneTimePassCodeNavigation>(email);
    parameter->Reason = reason;
    // ChangePassword and ForgotPassword make a new password compulsory; with any other reason the
    // flag is false.
    parameter->IsResetPasswordRequired = reason == ChangePassword || reason == ForgotPassword;
    return Services().Modals->OpenAsync<IOneTimePassCodeResult>(
        ModalView::OneTimePassCodePage, parameter, PageToken()
    );
}

Task<> SettingsViewModelBase::LogoutAllDevicesIfChosenAsync(
    QString email, Ref<IOneTimePassCodeResult> proof
) {
    // Any other result leaves the devices signed in. The password comes from the proof, so it is
    // the one just set.
    if (proof->Result() == OneTimePassCodeResult::LogoutAllDevices)
        co_await TryLogoutAllDevicesAsync(email, proof->Password(), LogoutAllDevicesReason::PasswordChanged);
}

Task<> SettingsViewModelBase::StartAnewAsync(Caught failure) {
    // Awaited first, so that the user learns the reason before the log-out resets the app.
    co_await ErrorService()->HandleExceptionAsync(failure);
    co_await TryHandleLogoutResetAppAsync();
}

} // namespace Pryx::Logic

#include "moc_SettingsViewModelBase.cpp"
