#include "NotificationLayer.h"

#include "Platform/Ui/Frame.h"
#include "Pryx/Core/UI/ApplicationService.h"

#include <QQuickWindow>

namespace Pryx::UI {

const Ref<NotificationService>& NotificationLayer::Service() const {
    if (!service_)
        service_ = Core::UI::ApplicationService::Current()
                       ->Resolve<Logic::INotificationService>()
                       .As<NotificationService>();
    return service_;
}

static const Ui::Frame* FindInnermostFrame(const QQuickItem* item) {
    for (const QQuickItem* child : item->childItems())
        if (const Ui::Frame* frame = child->isVisible() ? FindInnermostFrame(child) : nullptr)
            return frame;
    return qobject_cast<const Ui::Frame*>(item);
}

double NotificationLayer::topOfPage() const {
    const Ui::Frame* frame = window() ? FindInnermostFrame(window()->contentItem()) : nullptr;
    return frame ? frame->mapToItem(this, {0, 0}).y() : 0;
}

} // namespace Pryx::UI

#include "moc_NotificationLayer.cpp"
