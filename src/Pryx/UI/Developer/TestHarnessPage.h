#pragma once
// TestHarnessPage: every control in every state, and every message, on one page, for developers and
// designers.
// `./pictures` takes its pictures.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Developer/TestHarnessPageViewModel.h"
#include "Pryx/UI/Shell/Notification.h"

namespace Pryx::UI {

class TestHarnessPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Developer, TestHarnessPage)
    VIEW_MODEL(Pryx::Logic::TestHarnessPageViewModel)
    PROPERTY(QStringList, Icons, icons)
    // The sample notification. One that has closed stays so, and the next is a new one.
    LIST(Pryx::UI::Notification, Notifications, notifications)
    PROPERTY(bool, IsNotificationOpen, isNotificationOpen, false)
    PROPERTY(QString, NotificationText, notificationText)
    PROPERTY(QString, NotificationIcon, notificationIcon) // the name of a NotificationIcon

public:
    explicit TestHarnessPage(QQuickItem* parent = nullptr);

protected:
    void OnPropertyChanged(const QString& name) override;

private:
    void OpenNotification();

    Ref<Notification> sample_;
    Connection closed_;
};

} // namespace Pryx::UI
