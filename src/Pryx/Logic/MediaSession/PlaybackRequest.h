#pragma once
// PlaybackRequest: what to play, why, from where and with whom.

#include "Pryx/Logic/Content/Model/KavoAsset.h"
#include "Pryx/Logic/Navigation/Parameters/PlaybackParameters.h"

namespace Pryx::Logic {

struct PlaybackRequest {
    Ref<KavoMedia> Media;
    MediaPlaybackIntent PlaybackIntent = MediaPlaybackIntent::UserAction;
    bool StartFromBeginning = false;
    QString InteractionId;
    std::optional<QUuid> GroupId;
    std::optional<QUuid> PlayheadId;
    std::optional<QUuid> GroupProfileId;
    std::optional<QUuid> GroupDeviceId;
    std::optional<DateTime> ResumeFromPdt; // the moment of a live stream to go on at
    std::optional<TimeSpan> ResumeFrom;    // the user's place in a film; it counts before the bookmark
    Ref<SoundChoice> Sound;                // that it begins with, when the profile does not have it

    bool IsTandroSession() const { return GroupId && PlayheadId && GroupProfileId && GroupDeviceId; }
    MediaProductType ProductType() const {
        return MemberOf(Media->MediaMetadata, &MediaMetadata::ProductType);
    }
    bool IsLive() const { return ProductType() == MediaProductType::Live; }
};

} // namespace Pryx::Logic
