#include "SoundFeed.h"

namespace Streaming {

SoundFeed::SoundFeed(Ref<FeedContext> context, QList<Rendition> deliveries, Ref<PictureFeed> picture)
    : Feed('a', std::move(context)),
      deliveries_(std::move(deliveries)),
      picture_(std::move(picture)) {}

Feed::Choice SoundFeed::Choose(const Slot*, bool) {
    const QList<Rendition> best = context_->Outages.Avoid(deliveries_);
    if (std::ranges::find(best, delivery_, &Rendition::Url) == best.end())
        delivery_ = best.first().Url;
    return {delivery_};
}

Task<TimeSpan> SoundFeed::FindFirstStartAsync(MediaPlaylist playlist) {
    co_await picture_->OpenAsync();
    co_return picture_->StartOf(playlist);
}

Task<RemuxedSegment> SoundFeed::RemuxAsync(QByteArray data, Segment segment, RemuxOptions options) {
    // The picture says where timestamps lie on the time line, and the sound keeps to that.
    constexpr TimeSpan Leeway = 30s; // live and without dates, its own place is only a guess
    co_await picture_->WaitForSegmentsAsync();
    options.Shift = context_->ShiftOf(segment.Discontinuity);
    options.Leeway = std::max(options.Leeway, Leeway);
    options.KeepsPicture = false;
    const RemuxedSegment remuxed = co_await OnWorker([=] { return Remux(data, options); });
    if (remuxed.NewShift && !context_->ShiftOf(segment.Discontinuity))
        context_->Shifts[segment.Discontinuity] = *remuxed.NewShift;
    co_return remuxed;
}

} // namespace Streaming
