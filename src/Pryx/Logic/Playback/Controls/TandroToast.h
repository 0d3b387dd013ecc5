#pragma once
// TandroToast: tells what the members of the group do, one thing at a time and the most urgent first.

#include "Platform/Foundation/CancellableDelay.h"
#include "Platform/Ui/ViewModel.h"
#include "Pryx/Media/Tandro/TandroNotification.h"

#include <array>
#include <deque>
#include <QUrl>

namespace Pryx::Logic {

class TandroProfileItemViewModel;

class TandroToast : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(bool, IsShown, isShown, false) // the others keep their values while it fades
    SNAPSHOT(Pryx::Media::Tandro::TandroNotificationKind, Kind, kind)
    PROPERTY(QString, Text, text)
    PROPERTY(QUrl, AvatarUri, avatarUri)
    PROPERTY(QUrl, ReactionUri, reactionUri)

public:
    Ref<Ui::ObservableList<TandroProfileItemViewModel>> TandroProfiles; // only what these do is told
    QString TandroReactionImageTemplate;                                // makes a key of a reaction's id
    QString TandroReactionAccessibilityTemplate;                        // likewise
    List<QString> TandroReactionIds;
    QString TandroReactionUrlFormat;
    QString CrantleBaseUrl;

    void Queue(const Pryx::Media::Tandro::TandroNotification& notification);
    void Dispose() { showing_.Cancel(); }

private:
    struct QueuedTandroNotification {
        Pryx::Media::Tandro::TandroNotification Notification;
        QString Name;
        QUrl AvatarUri;
    };

    void ShowNext();
    void Show(const QueuedTandroNotification& item);
    QString SpokenText(const QueuedTandroNotification& item) const;
    QUrl FindReactionUri(const QString& reactionId) const;

    std::array<std::deque<QueuedTandroNotification>, 4> queues_; // by urgency
    CancellableDelay showing_;
};

} // namespace Pryx::Logic
