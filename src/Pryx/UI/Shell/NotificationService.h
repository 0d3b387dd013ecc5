#pragma once
// NotificationService: makes the notes that a NotificationLayer shows. A note ends by itself after its time.

#include "Notification.h"
#include "Pryx/Config/FeatureConfiguration.h"
#include "Pryx/Logic/Strings/Forward.h"

namespace Pryx::UI {

class NotificationService : public Object, public Logic::INotificationService {
public:
    NotificationService(
        Ref<Logic::IAppStringService> stringService,
        Ref<Logic::IDrevikStringService> drevikStringService,
        Ref<Logic::IPconStringService> pconStringService,
        Ref<Config::NotificationConfiguration> notificationConfiguration
    );

    Ref<Logic::INotification> OpenNotification(Logic::NotificationType type, QString message) override;
    void CloseNotification(const Ref<Logic::INotification>& notification) override {
        notification->SetIsOpen(false);
    }

    using Notifications = Ui::ObservableList<Notification>;
    const Ref<Notifications> Main = New<Notifications>();
    const Ref<Notifications> BottomCenter = New<Notifications>();

private:
    Ref<Logic::IAppStringService> strings_;
    Ref<Logic::IDrevikStringService> drevikStrings_;
    Ref<Logic::IPconStringService> pconStrings_;
    Ref<Config::NotificationConfiguration> configuration_;
};

QString IconNameOf(Logic::NotificationIcon icon);

} // namespace Pryx::UI
