#pragma once
// Feed: the one owner of a track. It reads the playlists of the track's renditions, and makes each segment
// that the player asks for: chooses where it comes from, loads, decrypts and remuxes it.

#include "MediaFailure.h"
#include "MediaProtection.h"
#include "Remuxer.h"
#include "Track.h"
#include "VariantChoice.h"

namespace Streaming {

// What the feeds of one source share.
struct FeedContext : Object {
    explicit FeedContext(Ref<System::IHttpClient> http)
        : Downloads(New<Downloader>(std::move(http), Closed.Token())) {}

    std::optional<TimeSpan> ShiftOf(qint64 discontinuity) const;

    CancellationSource Closed;
    Ref<Downloader> Downloads;
    Streaming::Outages Outages;
    BitrateLimits Limits;
    PlaylistVariables Variables;       // of the master playlist
    bool HasSubstitute = false;        // another source may have the film
    std::optional<TimeSpan> PlayerHas; // none before its first picture
    std::optional<TimeSpan> Sought;    // the picture that the player is working on
    QMap<qint64, TimeSpan> Shifts;     // by discontinuity: player time minus media time
    Ref<MediaProtectionManager> Protection;
    std::optional<Task<>> Licensing;

    Event<PlaybackFailed> Failed;
    TimeSpan KeyReserve{}; // how long before a picture its group may begin, in earlier segments
    Event<TimeSpan> Misplaced;
    Event<TimeSpan> SoundBegins;
    bool HidesSound = false; // the player finds it only when it looks at the stream first
    Event<> Found;           // the sought picture
};

class Feed : public Object {
public:
    Feed(char letter, Ref<FeedContext> context);

    void TakePlaylist(Download playlist) { taken_ = std::move(playlist); } // that somebody has just loaded
    Task<> OpenAsync();                                                    // reads the first playlist, once
    Task<> FollowAsync();                                                  // a live one again
    void Close() { closed_.Cancel(); }

    const Track& Timeline() const { return track_; }
    Event<> TimelineChanged;

    // For the player. What can not be had is never answered, because it would skip it: the source fails.
    Task<QByteArray> GetPlaylistAsync(Beginning beginning);
    Task<QByteArray> GetSegmentAsync(qint64 sequence, Beginning beginning);
    Task<> PrefetchAsync(TimeSpan position, Beginning beginning); // it will ask for that segment next
    bool IsPlayerHeldUp() const;
    Task<> WaitForSegmentsAsync() const; // those that are being made

protected:
    struct Choice {
        QUrl Rendition;
        quint32 Bandwidth = 0;
        std::optional<TimeSpan> Limit; // how long it may take before another rendition is better
    };

    // For a segment, or without a slot for the playlist.
    virtual Choice Choose(const Slot* slot, bool isLate) = 0;
    virtual bool TryExclude(const QUrl& /*rendition*/) { return false; } // false when it is the last one
    virtual void OnDownloaded(qint64 /*bytes*/, TimeSpan /*duration*/) {}
    virtual Task<TimeSpan> FindFirstStartAsync(MediaPlaylist playlist) = 0;
    virtual bool LeadsTime() const { return false; } // the others keep to its shifts
    virtual Task<RemuxedSegment> RemuxAsync(QByteArray data, Segment segment, RemuxOptions options) = 0;

    void ForgetSegments(); // they would be made differently now

    Ref<FeedContext> context_;
    Track track_;

private:
    struct Wanted {
        qint64 Sequence = 0;
        std::optional<TimeSpan> Origin; // when it is the first of the player's playlist

        bool operator==(const Wanted&) const = default;
    };

    struct Making {
        Wanted What;
        CancellationSource Abandon;
        Task<QByteArray> Data;
    };

    struct Attempts : Object { // at one segment
        TimeSpan Start = Clock::Elapsed();
        int Refused = 0;
        int Unanswered = 0;
    };

    struct PictureParameters {
        qint64 Discontinuity = 0; // the period for which they count
        QByteArray Sets;
    };

    Task<> ReadFirstPlaylistAsync();
    Task<MediaPlaylist> LoadPlaylistAsync(QUrl rendition);
    Task<> RefreshAsync(QUrl rendition);
    Task<> FailAsync(Caught failure, CancellationToken cancellation);

    bool MayRecover(const Caught& failure) const;
    void Avoid(const QUrl& rendition, const Caught& failure) const;
    Wanted Want(qint64 sequence, Beginning beginning) const;
    bool IsLastOfFilm(const Wanted& wanted) const;
    Making Start(Wanted wanted);
    Task<> GiveWayAsync(qint64 sequence, CancellationToken cancellation) const;
    Task<QByteArray> MakeAsync(Wanted wanted, CancellationToken cancellation);
    bool NeedsOtherVariant(const Caught& failure, const Choice& choice);
    Task<bool> MayTryAgainAsync(Ref<Attempts> attempts, Caught failure, Wanted wanted, Choice choice);
    Task<bool> IsAllRefusedAsync(QUrl rendition);
    Task<QByteArray> MakeFromAsync(Choice choice, Wanted wanted, CancellationToken cancellation);
    Task<> FindPeriodAsync(Segment segment, Choice choice, CancellationToken cancellation);
    Task<RemuxedSegment> RemuxOpeningAsync(Segment segment, Choice choice, CancellationToken cancellation);
    Task<RemuxedSegment> RemuxWithParametersAsync(
        QByteArray data, Segment segment, Choice choice, RemuxOptions options, CancellationToken cancellation
    );
    Task<QByteArray> LoadPlainAsync(Segment segment, Choice choice, CancellationToken cancellation);
    Task<QByteArray> DecryptAsync(
        QByteArray data, SegmentKey key, qint64 sequence, CancellationToken cancellation
    ) const;
    Task<QByteArray> LoadInTimeAsync(Segment segment, Choice choice, CancellationToken cancellation);
    Task<> RefuseProtectedAsync(Segment segment, CancellationToken cancellation);
    void PrefetchKeys(const QUrl& rendition, qint64 sequence);
    void ReserveForKey(const Wanted& wanted, const RemuxedSegment& segment);
    void RequireSameCodecs(const RemuxedSegment& segment);

    CancellationSource closed_;
    std::optional<Task<>> opening_;
    std::optional<Download> taken_;
    QUrl rendition_;                       // the last one chosen
    std::optional<Making> asked_;          // last by the player, which asks for the first segment twice
    std::optional<Making> ahead_;          // before the player asks
    std::optional<TimeSpan> waitingSince_; // the player, on the clock
    std::map<QUrl, PictureParameters> parameters_; // by rendition
    QString pictureCodec_;
    QString soundCodec_;
    bool beginsSilent_ = false; // the player's playlist
    bool waitsForKey_ = false;  // since its beginning, no picture has come at which decoding can begin
};

} // namespace Streaming
