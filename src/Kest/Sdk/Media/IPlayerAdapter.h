#pragma once
// IPlayerAdapter: the player, as the service client sees it. The application has its own.

#include "Drm.h"

namespace Kest::Sdk::Media {

struct PausedEventArgs {
    std::optional<PlaybackPausedCause> Cause;
};

struct ResumedEventArgs {
    std::optional<PlaybackResumedCause> Cause;
};

struct EndedEventArgs {
    PlaybackEndedCause Cause = PlaybackEndedCause::User;
    std::optional<TimeSpan> PlayheadPosition;
    std::optional<PlaybackError> Error;
    QString ErrorDetail;

    // Set by a handler, after a failure before the first picture: the player has to load this playlist again,
    // which has moved on to another network.
    Ref<Media::Playlist> Playlist;
};

struct PlaybackInitializedEventArgs {
    Ref<PlaybackVariant> Variant;
    Ref<PlaybackAudioTrack> Audio;
    Ref<PlaybackSubtitleTrack> Subtitle;
    TimeSpan StartupPosition{};
    bool AreSubtitlesVisible = false;
    std::optional<qint64> StartupBitrateAverage; // bits per second, like all of them
    std::optional<qint64> StartupBitratePeak;
    QUrl StreamUrl;
};

struct PlaybackReadyEventArgs {
    std::optional<TimeSpan> MediaBufferedTime;
};

struct PlaybackSeekedEventArgs {
    std::optional<PlaybackSeekedCause> Cause;
    std::optional<TimeSpan> FromPlayhead;
    TimeSpan ToPlayhead{};
    std::optional<Sdk::SeekDirection> SeekDirection;
    std::optional<TimeSpan> SeekSize;
};

struct AudioChangedEventArgs {
    Ref<PlaybackVariant> Variant;
    Ref<PlaybackAudioTrack> Audio;
};

struct SubtitleChangedEventArgs {
    Ref<PlaybackSubtitleTrack> Subtitle;
    bool AreSubtitlesVisible = false;
};

struct BitrateChangedEventArgs {
    std::optional<qint64> BitrateAverage;
    std::optional<qint64> BitratePeak;
};

struct VariantPlaylistFetchedEventArgs {
    std::optional<qint64> PlaylistAverageBandwidth;
    std::optional<qint64> PlaylistBandwidth;
    QString PlaylistChannels;
    QString PlaylistName;
    QString PlaylistLanguage;
    std::optional<Sdk::MediaSegmentType> MediaSegmentType;
    QString PlaylistResolution;
    Ref<ServerRequest> ServerData;
    std::optional<double> FrameRate;
};

struct MediaSegmentFetchedEventArgs {
    Ref<ServerRequest> ServerData;
};

struct PlaybackMetrics {
    TimeSpan CurrentPlayhead{};
    std::optional<qint64> CurrentThroughput;
    std::optional<qint64> CurrentBitrateAverage;
    std::optional<qint64> CurrentBitratePeak;
    std::optional<DateTime> PlayheadProgramDateTime;
    std::optional<DateTime> SeekableRangeEndProgramDateTime;
    std::optional<bool> IsLiveEdge;
};

class IPlayerAdapter {
public:
    virtual ~IPlayerAdapter() = default;

    virtual QString VideoPlayerName() const = 0;
    virtual QString VideoPlayerVersion() const = 0;

    // The source before it ends. Keys come from those of the providers that have some.
    virtual Task<> SetSourceAsync(
        Ref<Playlist> playlist, std::vector<Ref<IDrmProvider>> drmProviders, CancellationToken cancellation
    ) = 0;
    virtual PlaybackMetrics GetPlaybackMetrics() const = 0;
    virtual void Clean() = 0;

    Event<> Started; // the first picture of a source moves
    Event<PausedEventArgs> Paused;
    Event<ResumedEventArgs> Resumed;
    Event<EndedEventArgs> Ended;
    Event<> RebufferingStarted;
    Event<> RebufferingEnded;
    Event<PlaybackInitializedEventArgs> PlaybackInitialized;
    Event<PlaybackReadyEventArgs> PlaybackReady;
    Event<PlaybackSeekedEventArgs> PlaybackSeeked;
    Event<AudioChangedEventArgs> AudioChanged;
    Event<SubtitleChangedEventArgs> SubtitleChanged;
    Event<BitrateChangedEventArgs> BitrateChanged;
    Event<VariantPlaylistFetchedEventArgs> VariantPlaylistFetched;
    Event<MediaSegmentFetchedEventArgs> MediaSegmentFetched; // with whatever outcome
};

} // namespace Kest::Sdk::Media
