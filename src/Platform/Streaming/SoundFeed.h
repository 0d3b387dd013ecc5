#pragma once
// SoundFeed: one language that comes apart from the picture. Another language is another feed.

#include "PictureFeed.h"

namespace Streaming {

class SoundFeed final : public Feed {
public:
    // The same sound may be delivered by several servers.
    SoundFeed(Ref<FeedContext> context, QList<Rendition> deliveries, Ref<PictureFeed> picture);

private:
    Choice Choose(const Slot* slot, bool isLate) override;
    Task<TimeSpan> FindFirstStartAsync(MediaPlaylist playlist) override;
    Task<RemuxedSegment> RemuxAsync(QByteArray data, Segment segment, RemuxOptions options) override;

    QList<Rendition> deliveries_;
    QUrl delivery_; // in use, until it fails
    Ref<PictureFeed> picture_;
};

} // namespace Streaming
