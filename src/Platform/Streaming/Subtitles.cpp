#include "Subtitles.h"

namespace Streaming {

void Subtitles::Select(qsizetype track) {
    track_ = track;
    cues_.clear();
    covered_ = {};
    loading_.Cancel();
}

QString Subtitles::TextAt(TimeSpan position) {
    constexpr TimeSpan Ahead = 10s;
    if (track_ < 0)
        return {};
    if (!covered_.Contains(position) || !covered_.Contains(position + Ahead)) {
        // Live, more than that does not exist yet.
        covered_ = {position, position + (source_->IsLive() ? Ahead + 4s : 60s)};
        Detach(
            loading_.Run({}, [this](CancellationToken cancellation) { return LoadAsync(cancellation); }),
            "Unable to load subtitles"
        );
    }
    QStringList lines;
    for (const Cue& cue : cues_)
        if (position >= cue.Start && position < cue.End)
            lines += cue.Text;
    return lines.join('\n');
}

Task<> Subtitles::LoadAsync(CancellationToken cancellation) {
    const TimeRange range = covered_;
    const auto loaded =
        co_await Settle(source_->LoadCuesAsync(source_->SubtitleTracks().at(track_), range, cancellation));
    if (cancellation.stop_requested())
        co_return;
    if (loaded.Failure) {
        Failed.Raise({loaded.Failure}); // the next try comes with the next minute
        co_return;
    }
    cues_ = co_await loaded.Work;
    Changed.Raise();
}

} // namespace Streaming
