#pragma once
// IMediaPlayer: the engine's view of the player. It adds to the platform's player why it pauses, resumes and
// seeks, the tracks that the viewer may choose, and the dates of live streams.
//
// Its events are raised inside the call that causes them, so that handlers can still change the outcome.

#include "MediaFailures.h"
#include "MediaResource.h"
#include "Platform/Streaming/Player.h"

namespace Pryx::Media {

ENUM(MediaPlayerState, Closed, Opening, Buffering, Playing, Paused, Stopped)
ENUM(MediaPausedReason, User, ApplicationBackgrounded)
ENUM(MediaResumedReason, User, ApplicationForgrounded, LiveEndOfWindow)
ENUM(SeekReason, GoToLive, Skip, Seek, Scrub, TrickPlay)
ENUM(TimedMetadataTrackPresentationMode, Disabled, Hidden, ApplicationPresented, PlatformPresented)

// ---- What can be opened

struct MediaSourceResult : Object {
    explicit MediaSourceResult(Ref<Media::MediaResource> resource) : MediaResource(std::move(resource)) {}

    Ref<Media::MediaResource> MediaResource;
};

struct AdaptiveMediaSourceResult : MediaSourceResult {
    AdaptiveMediaSourceResult(Ref<Media::MediaResource> resource, Ref<Streaming::AdaptiveSource> source)
        : MediaSourceResult(std::move(resource)),
          AdaptiveMediaSource(std::move(source)) {}

    Ref<Streaming::AdaptiveSource> AdaptiveMediaSource;
};

struct AdaptiveMediaSourceWithManifestResult : AdaptiveMediaSourceResult {
    AdaptiveMediaSourceWithManifestResult(
        Ref<Media::MediaResource> resource,
        Ref<Streaming::AdaptiveSource> source,
        Ref<IAdaptiveManifest> manifest
    )
        : AdaptiveMediaSourceResult(std::move(resource), std::move(source)),
          Manifest(std::move(manifest)) {}

    Ref<IAdaptiveManifest> Manifest;
};

// ---- Events

struct CurrentStateChangedEventArgs { // each reason reaches one change
    std::optional<MediaPausedReason> PausedReason;
    std::optional<MediaResumedReason> ResumedReason;
};

struct MediaFailureEventArgs {
    Caught Error; // mostly a MediaFailedException
};

struct VolumeChangedEventArgs {
    double Volume = 0;
};

struct SeekEventArgs {
    TimeSpan From{};
    TimeSpan To{};
    std::optional<TimeSpan> RequestedDelta; // of a skip
    SeekReason Reason;
};

struct AudioTracksInitializedEventArgs {
    List<Ref<AudioTrack>> AudioTracks;
};

struct TimedTextTrackInsertedEventArgs {
    Ref<Media::TimedTextTrack> TimedTextTrack;
};

struct SelectedAudioTrackChangingEventArgs {
    Ref<AudioTrack> OldValue;
    Ref<AudioTrack> NewValue;
    bool Cancel = false;
};

struct SelectedAudioTrackChangedEventArgs {
    Ref<AudioTrack> OldValue;
    Ref<AudioTrack> NewValue;
};

struct SelectedTimedTextTrackChangedEventArgs {
    Ref<TimedTextTrack> OldValue;
    Ref<TimedTextTrack> NewValue;
};

struct SetSelectedTimedTextTrackFailedEventArgs {
    Ref<TimedTextTrack> Track;
    TimedMetadataTrackPresentationMode PresentationMode;
    Caught Exception;
};

class IMediaPlayer {
public:
    virtual ~IMediaPlayer() = default;

    Event<> MediaOpening;     // the source is known, and nothing of it has been asked for yet
    Event<> MediaInitialized; // its playlists have been read
    Event<> MediaOpened;      // with the first frame
    Event<> MediaClosing;     // everything can still be read
    Event<> MediaClosed;
    Event<> MediaEnded;
    Event<MediaFailureEventArgs> MediaFailed; // once for each media
    Event<CurrentStateChangedEventArgs> CurrentStateChanged;
    Event<> ResetPlaybackRate; // a search at another speed ends
    Event<VolumeChangedEventArgs> VolumeChanged;
    Event<AudioTracksInitializedEventArgs> AudioTracksInitialized;
    Event<TimedTextTrackInsertedEventArgs> TimedTextTrackInserted;
    Event<SelectedAudioTrackChangingEventArgs> SelectedAudioTrackChanging;
    Event<SelectedAudioTrackChangedEventArgs> SelectedAudioTrackChanged;
    Event<SelectedTimedTextTrackChangedEventArgs> SelectedTimedTextTrackChanged;
    Event<SeekEventArgs> BeforeSeek;
    Event<SeekEventArgs> Seeked;
    Event<> SeekCompleted;
    Event<SetSelectedTimedTextTrackFailedEventArgs> SetSelectedTimedTextTrackFailed;

    virtual const Ref<Streaming::IPlayer>& Player() const = 0;
    virtual const Ref<MediaSourceResult>& CurrentSource() const = 0;
    virtual MediaPlayerState CurrentState() const = 0;
    bool IsMediaOpen() const { return bool(CurrentSource()); }

    // Asked for the licences of what is opened next. May be absent.
    virtual const Ref<Streaming::MediaProtectionManager>& ProtectionManager() const = 0;
    virtual void SetProtectionManager(Ref<Streaming::MediaProtectionManager> manager) = 0;

    virtual void SetAudioCategory(MediaPlayerAudioCategory category) = 0; // of what is opened next

    virtual void OpenMedia(Ref<MediaSourceResult> source, std::optional<TimeSpan> startPosition) = 0;
    virtual void CloseMedia() = 0;
    virtual void Play(std::optional<MediaResumedReason> reason = {}) = 0;
    virtual void Pause(std::optional<MediaPausedReason> reason = {}) = 0;
    virtual void OnFailure(const Caught& error) = 0; // what others have found out; ends the media

    // Time
    virtual std::optional<TimeSpan> Duration() const = 0;
    virtual TimeSpan Position() const = 0;
    virtual Streaming::TimeRange GetSeekableRange() const = 0;
    virtual TimeSpan GetBufferedAmount() const = 0;
    virtual void SkipTo(TimeSpan position, TimeSpan requestedDelta) = 0;
    virtual void Seek(TimeSpan position, SeekReason reason) = 0;
    virtual void Seek(DateTime programDateTime, SeekReason reason) = 0; // of adaptive sources only
    virtual void ScrubTo(TimeSpan position, SeekReason reason) = 0;     // keeps the speed

    // Dates of what is shown, at the end of the seekable range, and at the live edge
    virtual std::optional<DateTime> GetProgramDateTime() const = 0;
    virtual std::optional<DateTime> GetSeekableRangeEndProgramDateTime() const = 0;
    virtual std::optional<DateTime> GetLiveEdgeProgramDateTime() const = 0;
    virtual std::optional<TimeSpan> GetLiveOffset() const = 0; // from that end to that edge

    // Sound and tracks
    virtual double Volume() const = 0;
    virtual void SetVolume(double volume) = 0;
    virtual bool IsMuted() const = 0;
    virtual void SetIsMuted(bool muted) = 0;
    virtual const List<Ref<AudioTrack>>& AudioTracks() const = 0;
    virtual const Ref<AudioTrack>& SelectedAudioTrack() const = 0;
    virtual void SetSelectedAudioTrack(const Ref<AudioTrack>& track) = 0;
    virtual const List<Ref<TimedTextTrack>>& TimedTextTracks() const = 0;
    virtual const Ref<TimedTextTrack>& SelectedTimedTextTrack() const = 0;
    virtual void SetSelectedTimedTextTrack(const Ref<TimedTextTrack>& track) = 0;
    virtual void HideTimedText() = 0; // for a while; the selection stays
    virtual void ShowTimedText() = 0;
};

} // namespace Pryx::Media
