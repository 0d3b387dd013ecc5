#pragma once
// Subtitles: the words to show at a position. It fetches them a minute at a time, as playback gets there.

#include "AdaptiveSource.h"
#include "WebVtt.h"

namespace Streaming {

struct ShownCue {
    QString Text; // styled; cues of one place stand below each other
    CuePlace Place;

    bool operator==(const ShownCue&) const = default;
};

class Subtitles : public Object {
public:
    explicit Subtitles(Ref<AdaptiveSource> source) : source_(std::move(source)) {}

    Event<> Changed; // cues have arrived
    Event<PlaybackFailed> Failed;

    void Select(QUrl playlist); // empty: none
    QList<ShownCue> CuesAt(TimeSpan position);

private:
    struct File {
        WebVtt Content;
        qint64 Discontinuity = 0;
        TimeSpan Start{};
    };

    Task<> LoadAsync(CancellationToken cancellation);
    Task<QList<File>> LoadFilesAsync(TimeRange range, CancellationToken cancellation);
    std::optional<TimeSpan> ShiftOf(const File& file) const;

    Ref<AdaptiveSource> source_;
    QUrl playlist_;
    QList<File> files_;
    TimeRange covered_; // by the files, or soon
    LatestOnly loading_;
};

} // namespace Streaming
