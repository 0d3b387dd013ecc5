#include "LastBookmarkService.h"

namespace Pryx::Logic {

static int WholeSeconds(TimeSpan span) {
    return int(std::chrono::duration_cast<std::chrono::seconds>(span).count());
}

void LastBookmarkService::Set(const Ref<KavoVideo>& video, TimeSpan playhead) {
    if (!video || !configuration_->IsLastBookmarkTrackingEnabled)
        return;
    const auto bookmark = New<BookmarkUpsert>();
    bookmark->SeriesId = video->EncodedSeriesId;
    bookmark->ContentId = video->ContentId;
    bookmark->FamilyId = video->EncodedFamilyId();
    bookmark->MediaId = video->MediaId();
    bookmark->SeasonId = video->SeasonId;
    bookmark->PlayheadInSeconds = WholeSeconds(playhead);
    if (const auto credits = video->Milestones.UpNext())
        bookmark->ConsideredCompleteMediaInSeconds = WholeSeconds(*credits);
    bookmark->RuntimeInSeconds =
        MemberOf(video->MediaMetadata, &MediaMetadata::RuntimeMillis).value_or(0) / 1000;
    setAt_ = Clock::Now();
    bookmark->OccurredOn = std::chrono::duration_cast<std::chrono::milliseconds>(setAt_.SinceUnix()).count();
    last_ = bookmark;
}

Ref<BookmarkUpsert> LastBookmarkService::Get() const {
    const bool isFresh = Clock::IsWithin(configuration_->LastBookmarkTtl, setAt_);
    return configuration_->IsLastBookmarkTrackingEnabled && isFresh ? last_ : nullptr;
}

} // namespace Pryx::Logic
