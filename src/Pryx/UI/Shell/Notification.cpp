#include "Notification.h"

#include "Platform/Ui/Announcer.h"

namespace Pryx::UI {

void Notification::SetIsOpen(bool isOpen) {
    if (isOpen == isOpen_ || Phase() == NotificationPhase::Closing || Phase() == NotificationPhase::Closed)
        return;
    isOpen_ = isOpen;
    dismissing_ = {};
    if (!isOpen && !hasView_)
        End();
    else if (hasView_)
        SetPhase(isOpen ? NotificationPhase::Opening : NotificationPhase::Closing);
}

void Notification::attach() {
    hasView_ = true;
    if (isOpen_ && Phase() == NotificationPhase::Waiting)
        SetPhase(NotificationPhase::Opening);
}

// A note that was closed while it opened has another phase by now, and opens no further.
void Notification::completePhase() {
    if (Phase() == NotificationPhase::Closing)
        return End();
    if (Phase() != NotificationPhase::Opening)
        return;
    if (AutoDismissInterval != Forever)
        dismissing_ = Timer(AutoDismissInterval, [this] { SetIsOpen(false); });
    SetPhase(NotificationPhase::Opened);
    Ui::Announcer::Instance().Say(Text());
    if (Phase() == NotificationPhase::Opened)
        Opened.Raise();
}

void Notification::detach() {
    hasView_ = false;
    if (Phase() != NotificationPhase::Closed)
        End();
}

void Notification::End() {
    const Ref<Notification> alive(this);
    isOpen_ = false;
    dismissing_ = {};
    SetPhase(NotificationPhase::Closed);
    Closed.Raise();
}

} // namespace Pryx::UI

#include "moc_Notification.cpp"
