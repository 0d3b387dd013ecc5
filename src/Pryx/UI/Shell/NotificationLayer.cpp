#include "NotificationLayer.h"

#include "Pryx/Core/UI/ApplicationService.h"

namespace Pryx::UI {

const Ref<NotificationService>& NotificationLayer::Service() const {
    if (!service_)
        service_ = Core::UI::ApplicationService::Current()
                       ->Resolve<Logic::INotificationService>()
                       .As<NotificationService>();
    return service_;
}

} // namespace Pryx::UI

#include "moc_NotificationLayer.cpp"
