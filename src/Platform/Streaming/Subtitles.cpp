#include "Subtitles.h"

#include "Remuxer.h"

namespace Streaming {

constexpr TimeSpan Ahead = 10s; // words are asked for before they are needed
constexpr TimeSpan LeastCovered = Ahead + 4s;

void Subtitles::Select(const QList<Rendition>& deliveries) {
    isShown_ = !deliveries.isEmpty();
    if (!isShown_ || (!deliveries_.isEmpty() && deliveries_[0].Url == deliveries[0].Url))
        return;
    Close();
    deliveries_ = deliveries;
    files_.clear();
    covered_ = {};
    hasFailed_ = false;
}

void Subtitles::Close() {
    loading_.Cancel();
    retry_ = {};
}

// From cue time to media time to player time. That is known only when the picture of the same period has
// arrived, long after the file. Without a map, cues count from the presentation's start. Live, that is long
// gone: then they count as media time does.
std::optional<TimeSpan> Subtitles::ShiftOf(const File& file) const {
    constexpr TimeSpan LongestLead = 2s; // from 0 to the first timestamp
    const std::optional<TimeSpan> zero = file.Content.TimestampOfZero;
    const std::optional<TimeSpan> fromMedia = source_->ShiftOf(file.Discontinuity);
    const bool hasStart = !file.IsLive || (fromMedia && std::chrono::abs(*fromMedia) <= LongestLead);
    if (!zero && hasStart)
        return TimeSpan();
    if (!fromMedia || file.Content.Cues.isEmpty())
        return {};
    return CorrectWrap(zero.value_or(0s) + *fromMedia, file.Start - file.Content.Cues[0].Start);
}

static void Add(QList<ShownCue>& shown, const ShownCue& cue) {
    const auto same = std::ranges::find(shown, cue.Place, &ShownCue::Place);
    if (same == shown.end())
        shown += cue;
    else
        same->Text += "<br>" + cue.Text;
}

QList<ShownCue> Subtitles::CuesAt(TimeSpan position) {
    constexpr qsizetype MostText =
        1000; // more would not fit, and the window stands still while it is laid out
    if (!isShown_)
        return {};
    if (!covered_.Contains(position) || !covered_.Contains(position + Ahead)) {
        // Live, more than that does not exist yet.
        covered_ = {position, position + (source_->IsLive() ? LeastCovered : 60s)};
        Detach(
            loading_.Run({}, [this](CancellationToken cancellation) { return LoadAsync(cancellation); }),
            "Unable to load subtitles"
        );
    }
    QList<ShownCue> shown;
    QStringList texts; // a cue that spans two files is in both
    qsizetype room = MostText;
    for (const auto& [number, file] : files_) {
        const std::optional<TimeSpan> shift = ShiftOf(file);
        for (const Cue& cue : file.Content.Cues) {
            if (room == 0 || !shift || !TimeRange{cue.Start, cue.End}.Contains(position - *shift) ||
                texts.contains(cue.Text))
                continue;
            texts += cue.Text;
            const CueColors colors = source_->IgnoresSubtitleStyles ? CueColors() : file.Content.Colors;
            const QString text = cue.Text.left(room);
            room -= text.size();
            Add(shown, {ToStyledText(text, colors), cue.Place});
        }
    }
    return shown;
}

// What fails is asked for again, elsewhere if there is another delivery.
Task<> Subtitles::LoadAsync(CancellationToken cancellation) {
    constexpr TimeSpan Pause = 5s;
    const QUrl playlist = outages_.Avoid(deliveries_).first().Url;
    const auto loaded = co_await Settle(LoadFilesAsync(playlist, cancellation));
    if (loaded.Failed<Cancelled>() || cancellation.stop_requested())
        co_return;
    const bool hadFailed = std::exchange(hasFailed_, bool(loaded.Failure));
    if (!loaded.Failure)
        co_return;
    outages_.Add(playlist);
    retry_ = Timer(Pause, [this] {
        covered_ = {};
        Changed.Raise();
    });
    if (!hadFailed)
        Failed.Raise({loaded.Failure});
}

// One file after the other, so that the first words come soon and the film keeps the line.
Task<> Subtitles::LoadFilesAsync(QUrl address, CancellationToken cancellation) {
    constexpr qsizetype MostFiles = 100;
    constexpr qint64 MostBytes = 2 << 20; // of all together, however often some are asked for again
    Downloader& downloads = source_->Downloads();
    const Download download = co_await downloads.LoadAsync(ResourceKind::Manifest, {address}, cancellation);
    MediaPlaylist playlist = co_await ReadMediaPlaylistAsync(download, source_->Variables(), cancellation);
    source_->CountOn(playlist);
    const QList<TimeRange> places = source_->PlacesOf(playlist);
    QList<qsizetype> wanted;
    for (qsizetype i = 0; i < places.size() && wanted.size() < MostFiles; ++i) {
        const Segment& segment = playlist.Segments[i];
        const bool mayLastOn = places[i].End > covered_.Start - segment.Duration;
        if (!segment.IsGap && places[i].Start < covered_.End && mayLastOn)
            wanted += i;
    }
    if (wanted.size() == MostFiles)
        covered_.End = std::max(places[wanted.last()].End, covered_.Start + LeastCovered);
    std::map<qint64, File> earlier = std::exchange(files_, {});
    for (const qsizetype i : wanted)
        files_.insert(earlier.extract(playlist.Segments[i].Sequence));

    Caught failure;
    qint64 room = MostBytes;
    for (const auto& [number, kept] : files_)
        room -= kept.Size;
    for (const qsizetype i : wanted) {
        const Segment& segment = playlist.Segments[i];
        if (files_.contains(segment.Sequence))
            continue;
        const auto loaded =
            co_await Settle(downloads.LoadAsync(ResourceKind::MediaSegment, segment.File, cancellation, room)
            );
        ThrowIfCancelled(cancellation);
        if (loaded.Failure) {
            failure = loaded.Failure;
            if (!loaded.Failed<MediaRefused>()) // nor would the server answer for the others
                break;
            continue;
        }
        const QByteArray text = (co_await loaded.Work).Data;
        room -= text.size();
        File file{.Discontinuity = segment.Discontinuity, .Start = places[i].Start, .Size = text.size()};
        file.IsLive = source_->IsLive();
        if (text.contains('\0'))
            failure =
                std::make_exception_ptr(MediaNotSupported("The subtitles are not in the WebVTT format."));
        else
            file.Content = co_await Wait(OnWorker([text] { return ParseWebVtt(text); }), cancellation);
        files_.insert_or_assign(segment.Sequence, file);
        Changed.Raise();
    }
    if (failure)
        failure.Throw();
}

} // namespace Streaming
