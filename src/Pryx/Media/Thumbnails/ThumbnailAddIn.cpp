/*
 * Keeps the timeline's thumbnail in step with the scrub position. Initialize and each newly
 * attached player element lead to FollowTimeline; from then on a time change during a scrub may
 * ask the source for a picture, which ShowAsync puts on the timeline when it arrives. Requests are
 * numbered by asked_, and shown_ bars those that come too late.
 */
#include "ThumbnailAddIn.h"

namespace Pryx::Media::Thumbnails {

void ThumbnailAddIn::Initialize(IMediaController& controller) {
    controller_ = &controller;
    connections_.push_back(controller.MediaScrubbingCompleted.Connect([this] { Clear(); }));
    connections_.push_back(controller.AttachedMediaPlayerElement.Connect([this] { FollowTimeline(); }));
    connections_.push_back(controller.DetachingMediaPlayerElement.Connect([this] { timeChanges_ = {}; }));
    // An element may have been attached before the connections above were made, so its timeline is
    // taken up directly.
    FollowTimeline();
}

void ThumbnailAddIn::Uninitialize() {
    asking_.Cancel();
    connections_.clear();
    timeChanges_ = {};
    controller_ = nullptr;
}

void ThumbnailAddIn::SetSource(Ref<IThumbnailSource> source, QSizeF size) {
    // Requests to the old source are cancelled, while later ones get tokens that are still live.
    // last_ is reset below because an equal identifier may mean another picture in the new source.
    std::exchange(asking_, CancellationSource()).Cancel();
    source_ = std::move(source);
    size_ = size;
    last_.reset();
    if (const auto timeline = Timeline())
        timeline->SetThumbnailSize(size_);
}

Ref<IMediaTimeline> ThumbnailAddIn::Timeline() const {
    const auto element = controller_ ? controller_->MediaPlayerElement() : Ref<IMediaPlayerElement>();
    const auto controls = element ? element->TransportControls() : Ref<IMediaTransportControls>();
    return controls ? controls->Timeline() : Ref<IMediaTimeline>();
}

void ThumbnailAddIn::FollowTimeline() {
    const auto timeline = Timeline();
    if (!timeline)
        return;
    timeline->SetThumbnailSize(size_);
    timeChanges_ = timeline->CurrentTimeChanged.Connect([this] { OnCurrentTimeChanged(); });
}

void ThumbnailAddIn::OnCurrentTimeChanged() {
    const auto timeline = Timeline();
    if (!source_ || !timeline || !timeline->IsScrubbing())
        return;
    const TimeSpan position = timeline->CurrentTime();
    const auto identifier = source_->TryGetThumbnailIdentifier(position);
    // Neighbouring positions often fall on the same picture, which is asked for just once in a
    // row.
    if (!identifier || identifier == last_)
        return;
    last_ = identifier;
    Detach(ShowAsync(*identifier, position, asking_.Token()), "Unable to show a thumbnail");
}

Task<> ThumbnailAddIn::ShowAsync(
    BifThumbnailIdentifier identifier, TimeSpan position, CancellationToken cancellation
) {
    const int number = ++asked_;
    const auto asked = co_await Settle(source_->GetThumbnailImageAsync(identifier, cancellation));
    if (cancellation.stop_requested() || asked.Failed<Cancelled>())
        co_return;
    if (asked.Failure) {
        ThumbnailFailedEventArgs args{identifier, position, asked.Failure};
        ThumbnailFailed.Raise(args);
        co_return;
    }
    const QImage image = co_await asked.Work;
    // If requests 4 and 5 are under way and 5 finishes first, shown_ is 5 and picture 4 is
    // dropped.
    if (const auto timeline = Timeline(); timeline && number > shown_) {
        shown_ = number;
        timeline->SetThumbnail(image);
    }
}

void ThumbnailAddIn::Clear() {
    last_.reset();
    // Requests still under way now count as too late: with asked_ at 7, shown_ becomes 7, and
    // picture 7 fails the test number > shown_.
    shown_ = asked_;
    if (const auto timeline = Timeline())
        timeline->SetThumbnail({});
}

} // namespace Pryx::Media::Thumbnails
