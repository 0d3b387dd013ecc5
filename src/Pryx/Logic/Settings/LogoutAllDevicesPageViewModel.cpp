#include "LogoutAllDevicesPageViewModel.h"

#include "Pryx/Logic/Strings/AppStrings.h"

namespace Pryx::Logic {

// A page is shown only after its activation, so the wait is no part of it.
Task<> LogoutAllDevicesPageViewModel::OnActivateAsync(CancellationToken cancellation) {
    const auto parameter = Parameter().To<LogoutAllDevicesNavigation>();
    REQUIRE(parameter);
    Detach(LeaveAfterAsync(Explain(parameter->Reason), cancellation), "Unable to go on after a log-out");
    co_return;
}

// The page stays a second longer than the notification of the change.
TimeSpan LogoutAllDevicesPageViewModel::Explain(LogoutAllDevicesReason reason) {
    switch (reason) {
    case LogoutAllDevicesReason::PasswordChanged:
        SetMessage(StringService()->log_out_all_devices_logged_out_password_copy());
        return durations_->PasswordChangedNotificationDuration + 1s;
    case LogoutAllDevicesReason::EmailChanged:
        SetMessage(StringService()->log_out_all_devices_logged_out_copy());
        return durations_->EmailChangedNotificationDuration + 1s;
    default:
        Alert("Unknown reason type: " + NameOf(reason));
        return durations_->EmailChangedNotificationDuration;
    }
}

Task<> LogoutAllDevicesPageViewModel::LeaveAfterAsync(TimeSpan wait, CancellationToken cancellation) {
    co_await Delay(wait, cancellation);
    const Caught failure = (co_await Settle(StartupService()->HandlePostLogoutStateAsync({}))).Failure;
    if (failure)
        Fail(std::make_exception_ptr(
            Ui::ActivationException(ErrorService()->GetExceptionMessage(failure), failure)
        ));
}

} // namespace Pryx::Logic

#include "moc_LogoutAllDevicesPageViewModel.cpp"
