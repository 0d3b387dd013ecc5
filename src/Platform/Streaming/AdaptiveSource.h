#pragma once
// AdaptiveSource: an HLS presentation for a player that understands only the simplest one. The player reads
// one video and at most one audio playlist from a loopback server. What is in a segment (variant, language,
// key, format) is decided when the player asks for it.

#include "Downloader.h"
#include "LoopbackServer.h"
#include "MediaFailure.h"
#include "MediaProtection.h"
#include "Track.h"
#include "VariantChoice.h"
#include "WebVtt.h"

namespace Streaming {

struct TimeRange {
    TimeSpan Start{};
    TimeSpan End{};

    bool Contains(TimeSpan position) const { return position >= Start && position < End; }
};

class AdaptiveSource : public Object {
public:
    AdaptiveSource(QUrl url, Ref<System::IHttpClient> http);

    // Reads the master playlist, from the text when there is one. Throws a MediaFailure, as the next does.
    Task<> OpenAsync(CancellationToken cancellation = {}, QByteArray text = {});
    Task<> PrepareAsync();             // reads the first media playlists; the player does it
    void Close() { closed_.Cancel(); } // ends all downloads; without it, the last ones run on

    // Raised when a segment can not be had, not even from another variant or server. The player plays what it
    // has, then it fails. While no server answers, the source goes on trying.
    Event<PlaybackFailed> Failed;
    Event<> IsLiveChanged;
    Event<> SeekableRangeChanged;
    Downloader& Downloads() { return *downloader_; }

    Ref<MediaProtectionManager> Protection; // asked for licences; may be absent

    // Quality
    BitrateLimits Limits;                     // may change at any time
    QList<quint32> AvailableBitrates() const; // rising
    std::optional<double> BitsPerSecond() const { return throughput_.BitsPerSecond(); }
    quint32 BandwidthAt(TimeSpan position) const; // of the variant played there

    // Languages
    QList<Rendition> AudioTracks() const { return RenditionsOf(RenditionKind::Audio); }
    QList<Rendition> SubtitleTracks() const { return RenditionsOf(RenditionKind::Subtitles); }
    bool SelectAudio(qsizetype index); // for segments from now on, true when it is another: use the player's
    Task<QList<Cue>> LoadCuesAsync(Rendition subtitles, TimeRange range, CancellationToken cancellation = {});

    // Time
    bool IsLive() const { return isLive_; }
    TimeRange SeekableRange() const;
    std::optional<DateTime> ProgramDateTimeAt(TimeSpan position) const;
    std::optional<TimeSpan> PositionAt(DateTime programDateTime) const;
    // How far the seekable range stays behind the newest segment. It is all the buffer there can be.
    TimeSpan LiveOffset() const { return liveOffset_; }
    void SetLiveOffset(TimeSpan offset) { liveOffset_ = std::max(offset, ShortestLiveOffset); }

    // For the player
    QUrl PlayerUrl(TimeSpan from); // its playlists begin there
    bool IsStartOfSegment(TimeSpan position) const;
    bool PlayerCanReach(TimeSpan position) const; // with the playlists it has; else it needs a new address
    TimeSpan PlayerHas{};                         // from where it plays on. The next segment must come sooner

private:
    static constexpr TimeSpan ShortestLiveOffset = 12s;

    QList<Rendition> RenditionsOf(RenditionKind kind) const;
    bool HasAudio() const { return !audio_->Rendition.isEmpty(); } // apart from the picture

    // Towards the player
    Task<QByteArray> AnswerAsync(QString path);
    QByteArray MakeMasterPlaylist() const;
    Task<QByteArray> GetSegmentAsync(
        Ref<Track> track, qint64 sequence, TimeSpan from, CancellationToken cancellation
    );

    // Towards the service
    std::optional<TimeSpan> ChooseRendition(const Ref<Track>& track, qint64 sequence, bool isLate);
    Task<QByteArray> LoadSegmentAsync(
        Ref<Track> track,
        qint64 sequence,
        bool isFirst,
        std::optional<TimeSpan> limit,
        CancellationToken cancellation
    );
    Task<Download> LoadInTimeAsync(
        Segment segment, quint32 bandwidth, std::optional<TimeSpan> limit, CancellationToken cancellation
    );
    void PrefetchKeys(const Ref<Track>& track, qint64 sequence);
    Task<Segment> FindSegmentAsync(Ref<Track> track, qint64 sequence, CancellationToken cancellation);
    Task<MediaPlaylist> LoadFirstPlaylistAsync(Ref<Track> track);
    Task<MediaPlaylist> LoadPlaylistAsync(QUrl rendition);
    Task<> RefreshAsync(Ref<Track> track, QUrl rendition);
    void Apply(const Ref<Track>& track, const QUrl& rendition, const MediaPlaylist& fresh);
    void UpdateWindow(const MediaPlaylist& fresh);
    Task<> FollowAsync();
    void FollowAfter(TimeSpan wait);

    QUrl url_;
    CancellationSource closed_;
    Ref<Downloader> downloader_;
    Ref<LoopbackServer> server_;

    MasterPlaylist master_;
    Ref<Track> video_ = New<Track>('v');
    Ref<Track> audio_ = New<Track>('a'); // has no rendition when the sound is in the picture's segments
    LatestOnly videoRequest_;
    LatestOnly audioRequest_;
    Throughput throughput_;
    Outages outages_;
    QHash<qint64, TimeSpan> shifts_; // by discontinuity: player time minus media time

    TimeSpan playerStart_{};
    TimeSpan windowStart_{};
    TimeSpan liveOffset_ = ShortestLiveOffset;
    bool isLive_ = false;
    Timer follow_;
};

} // namespace Streaming
