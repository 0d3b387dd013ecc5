#include "Subtitles.h"

#include "Remuxer.h"

namespace Streaming {

void Subtitles::Select(QUrl playlist) {
    if (std::exchange(playlist_, playlist) == playlist)
        return;
    files_.clear();
    covered_ = {};
    loading_.Cancel();
}

// From cue time to media time to player time. That is known only when the picture of the same period has
// arrived, long after the file. Without a map, cues count from the presentation's start.
std::optional<TimeSpan> Subtitles::ShiftOf(const File& file) const {
    if (!file.Content.TimestampOfZero)
        return TimeSpan();
    const std::optional<TimeSpan> fromMedia = source_->ShiftOf(file.Discontinuity);
    if (!fromMedia || file.Content.Cues.isEmpty())
        return {};
    return CorrectWrap(*file.Content.TimestampOfZero + *fromMedia, file.Start - file.Content.Cues[0].Start);
}

static void Add(QList<ShownCue>& shown, const ShownCue& cue) {
    const auto same = std::ranges::find(shown, cue.Place, &ShownCue::Place);
    if (same == shown.end())
        shown += cue;
    else
        same->Text += "<br>" + cue.Text;
}

QList<ShownCue> Subtitles::CuesAt(TimeSpan position) {
    constexpr TimeSpan Ahead = 10s;
    if (playlist_.isEmpty())
        return {};
    if (!covered_.Contains(position) || !covered_.Contains(position + Ahead)) {
        // Live, more than that does not exist yet.
        covered_ = {position, position + (source_->IsLive() ? Ahead + 4s : 60s)};
        Detach(
            loading_.Run({}, [this](CancellationToken cancellation) { return LoadAsync(cancellation); }),
            "Unable to load subtitles"
        );
    }
    QList<ShownCue> shown;
    QStringList texts; // a cue that spans two files is in both
    for (const File& file : files_) {
        const std::optional<TimeSpan> shift = ShiftOf(file);
        for (const Cue& cue : file.Content.Cues) {
            if (!shift || !TimeRange{cue.Start, cue.End}.Contains(position - *shift) ||
                texts.contains(cue.Text))
                continue;
            texts += cue.Text;
            const CueColors colors = source_->IgnoresSubtitleStyles ? CueColors() : file.Content.Colors;
            Add(shown, {ToStyledText(cue.Text, colors), PlaceOf(cue)});
        }
    }
    return shown;
}

Task<> Subtitles::LoadAsync(CancellationToken cancellation) {
    const auto loaded = co_await Settle(LoadFilesAsync(covered_, cancellation));
    if (cancellation.stop_requested() || loaded.Failed<Cancelled>())
        co_return;
    if (loaded.Failure) {
        Failed.Raise({loaded.Failure}); // the next try comes with the next minute
        co_return;
    }
    files_ = co_await loaded.Work;
    Changed.Raise();
}

Task<QList<Subtitles::File>> Subtitles::LoadFilesAsync(TimeRange range, CancellationToken cancellation) {
    Downloader& downloads = source_->Downloads();
    const Download download = co_await downloads.LoadAsync(ResourceKind::Manifest, {playlist_}, cancellation);
    const MediaPlaylist playlist = ParseMediaPlaylist(download.Data, download.Url);
    QList<File> files;
    std::vector<Task<QByteArray>> texts; // side by side
    const QList<TimeRange> places = source_->PlacesOf(playlist);
    for (qsizetype i = 0; i < places.size(); ++i) {
        const Segment& segment = playlist.Segments[i];
        const auto [start, end] = places[i];
        if (!segment.IsGap && start < range.End && end > range.Start - segment.Duration) { // cues may last on
            files += File{{}, segment.Discontinuity, start};
            texts.push_back(downloads.LoadOnceAsync(ResourceKind::MediaSegment, segment.File, cancellation));
        }
    }
    co_await WhenAll({texts.begin(), texts.end()});
    for (qsizetype i = 0; i < files.size(); ++i) {
        const QByteArray text = co_await texts[std::size_t(i)];
        if (text.contains('\0'))
            throw MediaNotSupported("The subtitles are not in the WebVTT format.");
        files[i].Content = ParseWebVtt(text);
    }
    co_return files;
}

} // namespace Streaming
