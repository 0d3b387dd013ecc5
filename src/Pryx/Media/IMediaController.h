#pragma once
// IMediaController: the one object through which the application plays media. It plays the resources of a
// playlist one after the other and tells everybody what happens.

#include "AdaptiveManager.h"
#include "Hls/PlayReadyHeader.h"
#include "MediaPlayerElement.h"

namespace Pryx::Media {

class IMediaController;

ENUM(MediaMode, None, Loaded, Failed)
ENUM(MediaClosedReason, App, User, Ended, Failure, Empty)

// Something that follows every playback: telemetry, thumbnails, the system's media keys.
class IMediaAddIns {
public:
    virtual ~IMediaAddIns() = default;
    virtual void Initialize(IMediaController& controller) = 0;
    virtual void Uninitialize() = 0;
};

struct MediaControllerConfiguration : Object {
    explicit MediaControllerConfiguration(
        Ref<IUserSettings> userSettings = {}, List<Ref<IMediaAddIns>> addIns = {}
    )
        : UserSettings(std::move(userSettings)),
          AddIns(std::move(addIns)) {}

    Ref<IUserSettings> UserSettings;
    List<Ref<IMediaAddIns>> AddIns;
    bool SeekWhileScrubbing = false;
    List<QString> FallbackAudioLanguages;
    List<QString> FallbackTimedTextLanguages;
    std::optional<TimeSpan> BufferingTimeout; // without them, these timers never start
    std::optional<TimeSpan> MediaReadyTimeout;
};

// ---- Events

struct MediaClosedEventArgs {
    MediaClosedReason Reason;
    std::optional<TimeSpan> Position;
    Caught Error;
};

struct MediaFailedEventArgs {
    TimeSpan LastPosition{};
    Caught Source;
};

struct MediaErrorEventArgs { // handlers of BeforeMediaError may write the last two
    Caught Source;
    bool IsCdnFallbackRequested = false; // somebody will play the media again from elsewhere
    Ref<Object> State;
};

struct MediaPausedEventArgs {
    std::optional<MediaPausedReason> Reason;
};

struct MediaResumedEventArgs {
    std::optional<MediaResumedReason> Reason;
};

struct MediaPositionChangedEventArgs {
    TimeSpan Time{};
};

struct ResourceDownloadedEventArgs {
    Streaming::ResourceKind ResourceType;
    QUrl ResourceUri;
    Ref<System::HttpResponse> HttpResponseMessage; // absent without an answer
    Caught ExtendedError;
    TimeSpan RoundTripTime{};
    TimeSpan TimeToFirstByte{};
};

struct MediaKeyRequestedEventArgs {
    QUrl Uri;
    std::optional<Task<QByteArray>> Key; // when it fails or is null, the key is downloaded from the address
};

struct DrmKeyRotationRequestedEventArgs {
    Ref<Hls::PlayReadyContentHeader> PlayReadyContentHeader;
};

class IMediaController {
public:
    virtual ~IMediaController() = default;

    Event<> Initialized;
    Event<> Uninitialized;

    // One media, in this order
    Event<> MediaLoading;
    Event<> MediaLoaded; // the player has it
    Event<> MediaLoadCancelled;
    Event<> MediaReady; // it can be played
    Event<> MediaStarted;
    Event<> MediaEnded;                          // the last of the playlist
    Event<MediaErrorEventArgs> BeforeMediaError; // each error
    Event<MediaErrorEventArgs> MediaError;       // with what the handlers before have written
    Event<MediaFailedEventArgs> MediaFailed;     // nothing is left to play
    Event<MediaClosedEventArgs> MediaClosed;     // a handler may load the next
    Event<> MediaReadyTimeoutReached;            // playback goes on trying
    Event<> BufferingTimeoutReached;             // likewise

    // While it plays
    Event<MediaPausedEventArgs> MediaPaused;
    Event<MediaResumedEventArgs> MediaResumed;
    Event<> MediaBufferingStarted;
    Event<> MediaBufferingEnded;
    Event<MediaPositionChangedEventArgs> MediaPositionChanged;
    Event<ScrubEventArgs> MediaScrubbingStarted;
    Event<ScrubCompletedEventArgs> MediaScrubbingCompleted;
    Event<SeekEventArgs> BeforeSeek;
    Event<SeekEventArgs> Seeked;
    Event<> SeekCompleted;
    Event<> BitrateChanged;
    Event<> IsLiveChanged;
    Event<> IsInsideLiveThresholdChanged;
    Event<> IsInsideLeftEdgeThresholdChanged;
    Event<> IsOutsideLeftEdgeChanged;

    // Downloads and keys
    Event<ResourceDownloadedEventArgs> ResourceDownloaded;
    Event<MediaKeyRequestedEventArgs> MediaKeyRequested;
    Event<DrmKeyRotationRequestedEventArgs> DrmKeyRotationRequested;

    Event<> Suspending;
    Event<> Resuming;
    Event<> DetachingMediaPlayerElement;
    Event<> AttachedMediaPlayerElement;

    Ref<MediaControllerConfiguration> Configuration; // may be absent

    virtual bool IsInitialized() const = 0;
    virtual Media::MediaMode MediaMode() const = 0;
    virtual const Ref<MediaResource>& CurrentResource() const = 0; // also while its MediaClosed is raised
    virtual const Ref<IMediaPlayer>& MediaPlayer() const = 0;
    virtual const Ref<IMediaPlayerElement>& MediaPlayerElement() const = 0;
    virtual std::optional<TimeSpan> LastGoodPosition() const = 0;

    virtual bool IsLive() const = 0;
    virtual bool IsInsideLiveThreshold() const = 0;
    virtual bool IsInsideLeftEdgeThreshold() const = 0;
    virtual bool IsOutsideLeftEdge() const = 0;
    virtual TimeSpan MinimumTime() const = 0; // 0 without media, as the next
    virtual TimeSpan MaximumTime() const = 0;
    virtual std::optional<TimeSpan> BeginningTime() const = 0; // nothing before it is shown
    virtual void SetBeginningTime(std::optional<TimeSpan> time) = 0;
    virtual quint32 Bitrate() const = 0;
    virtual std::optional<quint32> MinimumBitrate() const = 0;
    virtual void SetMinimumBitrate(std::optional<quint32> bitrate) = 0;
    virtual std::optional<quint32> MaximumBitrate() const = 0;
    virtual void SetMaximumBitrate(std::optional<quint32> bitrate) = 0;

    virtual void Initialize(Ref<IMediaPlayer> mediaPlayer, Ref<IMediaPlayerElement> element = {}) = 0;
    virtual void Uninitialize(MediaClosedReason reason = MediaClosedReason::User) = 0;
    virtual void AttachMediaPlayerElement(Ref<IMediaPlayerElement> element) = 0;
    virtual void DetachMediaPlayerElement() = 0;

    // Ends with Cancelled also when a newer load or an unload has overtaken it, as the next does.
    virtual Task<> LoadMediaAsync(Ref<MediaPlaylist> mediaPlaylist, CancellationToken cancellation = {}) = 0;
    virtual Task<> ReloadMediaAsync(
        std::optional<TimeSpan> resumePosition = {}, CancellationToken cancellation = {}
    ) = 0;
    virtual void UnloadMedia(MediaClosedReason reason = MediaClosedReason::User) = 0;

    virtual Task<> ResumePlaybackAsync(CancellationToken cancellation = {}) = 0;
    virtual Task<> GoLiveAsync() = 0;
    virtual void Skip(TimeSpan delta) = 0;
    virtual void Seek(TimeSpan position) = 0;
    virtual void Suspend() = 0; // tells everybody; playback goes on
    virtual void Resume() = 0;
};

} // namespace Pryx::Media
