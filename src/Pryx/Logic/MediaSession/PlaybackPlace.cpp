#include "PlaybackPlace.h"

#include "Kest/Sdk/Media/MediaPayload.h"
#include "Pryx/Config/PlaybackConfiguration.h"
#include "Pryx/Logic/CoViewing/TandroPlayback.h"
#include "Pryx/Media/IMediaController.h"

namespace Pryx::Logic {

using Kest::Sdk::Media::MediaPlayhead;
using Kest::Sdk::Media::MediaPlayheadStatus;

// ---- The start

static std::optional<TimeSpan> PositionOfGroup(const QUuid& id, const PlaybackPlace::Sources& sources) {
    const auto group = sources.Tandro ? sources.Tandro->GetPosition(id) : std::nullopt;
    if (!group)
        return {};
    if (!group->IsPlaying)
        return group->Position;
    return group->Position + sources.TandroConfiguration->DefaultVideoStartTime + group->TimeSinceCreation +
        sources.Tandro->GetWeightedLatency(); // where the group will be when this playback has started
}

static std::optional<TimeSpan> PositionOfBookmark(
    const Ref<KavoMedia>& media, const Ref<MediaPlayhead>& bookmark, const Ref<BookmarkUpsert>& last
) {
    const bool isKnown = bookmark && bookmark->Status == MediaPlayheadStatus::Success;
    // The service learns of a place some time later. A film left without a line may be opened before that.
    if (last && last->ContentId == media->ContentId &&
        (!isKnown || bookmark->LastUpdated < DateTime::FromUnix(std::chrono::milliseconds(last->OccurredOn))))
        return last->IsComplete() ? std::nullopt
                                  : std::optional<TimeSpan>(std::chrono::seconds(last->PlayheadInSeconds));
    if (isKnown)
        return bookmark->Position;
    // When the place could not be looked up, the title itself has brought it, a moment before.
    const auto video = media.As<KavoVideo>();
    Bookmark shown;
    shown.UserMetadata = video ? video->BookmarkData() : nullptr;
    const bool isHidden = bookmark && bookmark->Status == MediaPlayheadStatus::Unavailable;
    return isHidden && shown.ShouldResume() ? std::optional(shown.UserMetadata->PlayheadPosition)
                                            : std::nullopt;
}

std::optional<TimeSpan> PlaybackPlace::GetStartupPosition(
    const PlaybackRequest& request, const Ref<MediaPlayhead>& bookmark, const Sources& sources
) const {
    if (resumeFrom_ && !request.IsLive() && !request.GroupId)
        return resumeFrom_;
    if (request.Media->ProgramContentType != ProgramContentType::Full || request.StartFromBeginning)
        return {};
    if (request.GroupId)
        return PositionOfGroup(*request.GroupId, sources);
    if (request.IsLive() || resumeFromPdt_)
        return {};
    return PositionOfBookmark(request.Media, bookmark, sources.LastBookmark->Get());
}

// ---- The next attempt

void PlaybackPlace::Keep(const PlaybackRequest& request, const Pryx::Media::IMediaController& controller) {
    const std::optional<TimeSpan> place = controller.LastGoodPosition();
    if (!request.IsLive()) {
        resumeFrom_ = place;
    } else if (place > 0s) { // it has played: 0 means the live edge
        KeepMoment(controller);
        resumeFromPdt_ = lastMoment_;
    }
}

void PlaybackPlace::KeepMoment(const Pryx::Media::IMediaController& controller) {
    // The end of a broadcast leaves the threshold as it was.
    const bool isAtEdge = controller.IsLive() && controller.IsInsideLiveThreshold();
    if (const auto moment = controller.MediaPlayer()->GetProgramDateTime())
        lastMoment_ = isAtEdge ? std::nullopt : moment;
}

} // namespace Pryx::Logic
