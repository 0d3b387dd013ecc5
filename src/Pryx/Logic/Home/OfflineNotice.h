#pragma once
// OfflineNotice: tells the user when the machine has no network, and takes that back. The player tells it
// itself.

#include "Platform/System/Connectivity.h"
#include "Pryx/Logic/Navigation/NavigationService.h"
#include "Pryx/Logic/Shell/NotificationService.h"

namespace Pryx::Logic {

class OfflineNotice final : public Object {
public:
    struct Needs {
        Ref<System::IConnectivity> Connectivity;
        Ref<INotificationService> Notifications;
        Ref<INavigationService> Navigation;
    };

    explicit OfflineNotice(Needs needs);

private:
    void CheckNetworkStatus();
    void TellAboutNetwork();

    const Needs needs_;
    std::optional<Timer> delay_;
    Ref<INotification> shown_;
};

} // namespace Pryx::Logic
