#pragma once
// Subtitles: the words to show at a position. It fetches them a minute at a time, as playback gets there.

#include "AdaptiveSource.h"

namespace Streaming {

class Subtitles : public Object {
public:
    explicit Subtitles(Ref<AdaptiveSource> source) : source_(std::move(source)) {}

    Event<> Changed; // cues have arrived
    Event<PlaybackFailed> Failed;

    void Select(qsizetype track); // -1: none
    QString TextAt(TimeSpan position);

private:
    Task<> LoadAsync(CancellationToken cancellation);

    Ref<AdaptiveSource> source_;
    qsizetype track_ = -1;
    QList<Cue> cues_;
    TimeRange covered_; // by the cues, or soon
    LatestOnly loading_;
};

} // namespace Streaming
