#pragma once
// PictureFeed: the track of the variants, with their own sound when that is the one to hear. It adapts to the
// line, and its time line is the one that all others follow.

#include "Feed.h"

namespace Streaming {

class PictureFeed final : public Feed {
public:
    // `earlier` is a slot of an earlier source of the same live stream, whose positions then keep their
    // meaning.
    PictureFeed(Ref<FeedContext> context, QList<Variant> byBandwidth, std::optional<Slot> earlier);

    void KeepSound(std::optional<int> sound); // which of the variants' own, from the next segment on
    std::optional<double> BitsPerSecond() const { return throughput_.BitsPerSecond(); }
    TimeSpan StartOf(const MediaPlaylist& other) const; // where the first segment of sound or subtitles lies

private:
    Choice Choose(const Slot* slot, bool isLate) override;
    bool TryExclude(const QUrl& rendition) override;
    void OnDownloaded(qint64 bytes, TimeSpan duration) override { throughput_.Add(bytes, duration); }
    Task<TimeSpan> FindFirstStartAsync(MediaPlaylist playlist) override;
    bool LeadsTime() const override { return true; }
    Task<RemuxedSegment> RemuxAsync(QByteArray data, Segment segment, RemuxOptions options) override;

    QList<Variant> variants_;
    std::optional<Slot> earlier_;
    std::optional<int> sound_ = 0;
    Throughput throughput_;
};

} // namespace Streaming
