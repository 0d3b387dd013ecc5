#pragma once
// LogoutAllDevicesPageViewModel: says for a few seconds why all devices were logged out, and then leads to
// the first page of those who are signed out.

#include "Pryx/Config/FeatureConfiguration.h"
#include "Pryx/Logic/Shell/ViewModelBase.h"

namespace Pryx::Logic {

class LogoutAllDevicesPageViewModel : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Message, message, "")

public:
    LogoutAllDevicesPageViewModel(
        const Ref<PageServices>& services, Ref<Config::NotificationConfiguration> notificationConfiguration
    )
        : ViewModelBase(services),
          durations_(std::move(notificationConfiguration)) {}

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override;

private:
    TimeSpan Explain(LogoutAllDevicesReason reason); // and for how long
    Task<> LeaveAfterAsync(TimeSpan wait, CancellationToken cancellation);

    const Ref<Config::NotificationConfiguration> durations_;
};

} // namespace Pryx::Logic
