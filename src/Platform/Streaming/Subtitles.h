#pragma once
// Subtitles: the words to show at a position. It fetches them a minute at a time, as playback gets there.

#include "AdaptiveSource.h"
#include "WebVtt.h"

#include <map>

namespace Streaming {

struct ShownCue {
    QString Text; // styled; cues of one place stand below each other
    CuePlace Place;

    bool operator==(const ShownCue&) const = default;
};

class Subtitles : public Object {
public:
    explicit Subtitles(Ref<AdaptiveSource> source) : source_(std::move(source)) {}

    Event<> Changed;              // cues have arrived
    Event<PlaybackFailed> Failed; // once, until some have come again

    void Select(const QList<Rendition>& deliveries); // of one track; none: hidden, but kept
    void Close();
    QList<ShownCue> CuesAt(TimeSpan position);

private:
    struct File {
        WebVtt Content;
        qint64 Discontinuity = 0;
        TimeSpan Start{};
        qint64 Size = 0;
        bool IsLive = false;
    };

    Task<> LoadAsync(CancellationToken cancellation);
    Task<> LoadFilesAsync(QUrl address, CancellationToken cancellation);
    std::optional<TimeSpan> ShiftOf(const File& file) const;

    Ref<AdaptiveSource> source_;
    QList<Rendition> deliveries_;
    Outages outages_;
    bool isShown_ = false;
    bool hasFailed_ = false;
    std::map<qint64, File> files_; // by their numbers in the playlist
    TimeRange covered_;            // by the files, or soon
    LatestOnly loading_;
    Timer retry_;
};

} // namespace Streaming
