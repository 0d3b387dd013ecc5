#pragma once
// INotificationService: short notes that come and go by themselves.
//     notifications->OpenNotification(NotificationType::EmailChanged);

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

ENUM(
    NotificationType,
    RestartSubscription,
    Offline, // stays until it is closed
    AccountVerified,
    CtvActivationFailed,
    CtvActivationSucceeded,
    EmailChanged,
    PasswordChanged,
    MediaFormatPreferRemastered,
    MediaFormatPreferOriginal,
    LeftTandro,
    TandroYouAreNowHost,
    TandroPlayerReactions,
    TandroPlayerControls,
    ProfilePinCreated,
    R21AgeVerified,
    PurchaseSuccess // says what it is given
)

ENUM(NotificationIcon, None, Mail, Error, Success, Happy, Lock)
ENUM(NotificationContainer, MainContainer, BottomCenterContainer)

class INotification {
public:
    virtual ~INotification() = default;

    virtual bool IsOpen() const = 0;
    virtual void SetIsOpen(bool isOpen) = 0;
    Event<> Opened; // all of it is to be seen
    Event<> Closed; // it has gone: nothing comes after this
};

class INotificationService {
public:
    virtual ~INotificationService() = default;
    virtual Ref<INotification> OpenNotification(NotificationType type, QString message = {}) = 0;
    virtual void CloseNotification(const Ref<INotification>& notification) = 0;
};

} // namespace Pryx::Logic
