/*
 * Builds the small value that reports one event in the group. The inline functions fill in the
 * kind and the profile concerned, and then only what that kind needs: the seeks a position, the
 * reaction an id. What is left out keeps its default, so a reader has to look at Kind before the
 * other fields mean something.
 */
#pragma once
// TandroNotification: what a member of the group has done, for the transport controls to show.
//     controls->QueueTandroNotification(SeekForwardNotification(member, 90s));

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Media::Tandro {

ENUM(TandroNotificationKind, SeekForward, SeekBackward, Play, Pause, Reaction, ProfileJoined, ProfileLeft)

struct TandroNotification {
    TandroNotificationKind Kind;
    QUuid GroupProfileId;
    TimeSpan Position{};     // of a seek
    QString ReactionId = {}; // of a reaction

    // Compares all four fields, so two seeks by one profile to different positions are unequal.
    bool operator==(const TandroNotification&) const = default;
};

inline TandroNotification SeekForwardNotification(QUuid groupProfileId, TimeSpan position) {
    return {TandroNotificationKind::SeekForward, groupProfileId, position};
}

inline TandroNotification SeekBackwardNotification(QUuid groupProfileId, TimeSpan position) {
    return {TandroNotificationKind::SeekBackward, groupProfileId, position};
}

inline TandroNotification PlayNotification(QUuid groupProfileId) {
    return {TandroNotificationKind::Play, groupProfileId};
}

inline TandroNotification PauseNotification(QUuid groupProfileId) {
    return {TandroNotificationKind::Pause, groupProfileId};
}

inline TandroNotification ReactionNotification(QString reactionId, QUuid groupProfileId) {
    // The empty braces hold the place of Position, since aggregate initialization goes by the
    // order of the fields.
    return {TandroNotificationKind::Reaction, groupProfileId, {}, std::move(reactionId)};
}

inline TandroNotification ProfileJoinedNotification(QUuid groupProfileId) {
    return {TandroNotificationKind::ProfileJoined, groupProfileId};
}

inline TandroNotification ProfileLeftNotification(QUuid groupProfileId) {
    return {TandroNotificationKind::ProfileLeft, groupProfileId};
}

} // namespace Pryx::Media::Tandro
