#pragma once
// AdaptiveSource: an HLS presentation for a player that understands only the simplest one. The player reads
// one video and at most one audio playlist from a loopback server. What is in a segment (variant, language,
// key, format) is decided when the player asks for it, by the feed that owns the track.

#include "Downloader.h"
#include "MediaFailure.h"
#include "MediaProtection.h"
#include "Track.h"
#include "VariantChoice.h"

namespace Streaming {

class Feed;
class LoopbackServer;
class PictureFeed;
struct FeedContext;

struct TimeRange {
    TimeSpan Start{};
    TimeSpan End{};

    bool Contains(TimeSpan position) const { return position >= Start && position < End; }
};

class AdaptiveSource : public Object {
    Ref<FeedContext> context_; // holds what the references below name

public:
    AdaptiveSource(QUrl url, Ref<System::IHttpClient> http);
    ~AdaptiveSource() override;

    // Before opening
    int AudioChannels;            // of the device, as last found
    bool MayHaveCaptions = false; // inside the picture, where the playlist names no text
    bool& HasSubstitute;          // another source, so that this one need not wait for a busy server
    // The NewestSlot of an earlier source of this live stream. Positions then keep their meaning.
    std::optional<Slot> Earlier;

    // Reads the master playlist, from the text when there is one. Throws a MediaFailure, as the next does.
    Task<> OpenAsync(CancellationToken cancellation = {}, QByteArray text = {});
    Task<> PrepareAsync(); // reads the first media playlists; the player does it
    void Close();          // ends all downloads

    // Raised when a segment can not be had, not even from another variant or server. The player plays what it
    // has, then it fails. While a server is silent or busy, the source goes on trying.
    Event<PlaybackFailed>& Failed;
    Event<> IsLiveChanged;
    Event<> SeekableRangeChanged;
    Downloader& Downloads();
    Ref<MediaProtectionManager>& Protection; // asked for licences; may be absent

    // Quality
    BitrateLimits& Limits;                    // may change at any time
    QList<quint32> AvailableBitrates() const; // rising
    std::optional<double> BitsPerSecond() const;
    quint32 BandwidthAt(TimeSpan position) const; // of the variant played there; 0 until it is chosen

    // Languages
    QList<Rendition> AudioTracks() const;
    QList<Rendition> SubtitleTracks() const;                     // with the captions inside the picture
    QList<Rendition> DeliveriesOf(const Rendition& track) const; // by several servers
    bool SelectAudio(qsizetype index); // true when it is another; use the player's, which loads anew
    bool IgnoresSubtitleStyles = false;
    void NoteCaptions(); // the player has found some
    Event<> CaptionsFound;

    // Time
    bool IsLive() const { return isLive_; }
    TimeRange SeekableRange() const;
    std::optional<DateTime> ProgramDateTimeAt(TimeSpan position) const;
    std::optional<TimeSpan> PositionAt(DateTime programDateTime) const;
    std::optional<Slot> NewestSlot() const; // none unless it is live
    // How far the seekable range stays behind the newest segment. It is all the buffer there can be.
    TimeSpan LiveOffset() const { return liveOffset_; }
    void SetLiveOffset(TimeSpan offset) { liveOffset_ = std::max(offset, ShortestLiveOffset); }

    // For subtitles
    const PlaylistVariables& Variables() const { return ladder_.Variables; }
    QList<TimeRange> PlacesOf(const MediaPlaylist& subtitles) const; // of their segments
    // From media time to the player's, once a segment has told it.
    std::optional<TimeSpan> ShiftOf(qint64 discontinuity) const;
    void CountOn(MediaPlaylist& subtitles) const { Picture().CountOn(subtitles); }

    // For the player
    TimeSpan NearestPlayable(TimeSpan position) const;
    QUrl PlayerUrl(TimeSpan from);   // its playlists begin there, and their first segments are loaded now
    void Prefetch(TimeSpan target);  // of a seek that is about to begin
    void BeginSeek(TimeSpan target); // until it ends, segments after the target give way to the decoder
    void EndSeek();
    bool IsStartOfSegment(TimeSpan position) const;
    bool HasSoundOfItsOwn() const { return bool(sound_); } // in a playlist beside the picture's
    bool PlayerCanReach(TimeSpan position) const; // with the playlists it has; else it needs a new address
    Event<TimeSpan>& Misplaced;   // from here on segments are not where the player's playlist has them
    Event<TimeSpan>& SoundBegins; // there, though the player's playlist begins without any
    const bool& HidesSound;       // the player finds it only when it looks at the stream first
    const TimeSpan& KeyReserve;   // how much earlier than the target its playlists have to begin
    // From where it plays on: the next segment must come sooner. None before the first picture.
    std::optional<TimeSpan>& PlayerHas;

private:
    static constexpr TimeSpan ShortestLiveOffset = 12s;

    const Track& Picture() const;
    QList<Ref<Feed>> Feeds() const;
    Beginning BeginningAt(TimeSpan from) const;
    void ForgetWhatPlayerHas();
    Task<QByteArray> AnswerAsync(QString path);
    void OnTimelineChanged();
    Task<> FollowAsync();
    void FollowAfter(TimeSpan wait);

    QUrl url_;
    Ref<LoopbackServer> server_;
    MasterPlaylist ladder_;
    Ref<PictureFeed> picture_;
    Ref<Feed> sound_; // absent when it is in the picture's segments
    qsizetype audioTrack_ = -1;

    bool hasCaptions_ = false;
    TimeSpan playerStart_{};
    TimeSpan liveOffset_ = ShortestLiveOffset;
    bool isWanted_ = false; // by a player: playlists may be read
    bool isLive_ = false;
    Timer follow_;
};

} // namespace Streaming
