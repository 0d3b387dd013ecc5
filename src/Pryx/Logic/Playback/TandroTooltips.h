#pragma once
// TandroTooltips: two hints for a user who watches with a group for the first time.

#include "Pryx/Logic/Shell/NotificationService.h"
#include "Pryx/Logic/Storage/LocalStorageService.h"

namespace Pryx::Logic {

class TandroTooltips : public Object {
public:
    TandroTooltips(Ref<INotificationService> notifications, Ref<LocalStorageService> storage)
        : notifications_(std::move(notifications)),
          storage_(std::move(storage)) {}

    void OfferTo(const QString& profileId); // unless this profile has seen them

    void OnRatingsOverlayControlClosed();
    void OnUserInteracted();
    void OnTransportControlsClosed() { Close(controls_); }
    void CloseActiveNotifications();

private:
    struct Tooltip {
        NotificationType Type;
        bool IsDue = false;
        Ref<INotification> Shown;
    };

    void Open(Tooltip& tooltip);
    void Close(Tooltip& tooltip);

    Ref<INotificationService> notifications_;
    Ref<LocalStorageService> storage_;
    QString profileId_;
    Tooltip reactions_{NotificationType::TandroPlayerReactions};
    Tooltip controls_{NotificationType::TandroPlayerControls};
};

} // namespace Pryx::Logic
