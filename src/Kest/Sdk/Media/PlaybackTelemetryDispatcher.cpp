/*
 * Turns the events of a player into telemetry. Initialize ties the object to a playback and
 * connects handlers, which copy an event's arguments into a data struct and pass it to Log. While
 * the film runs, a timer calls TakeSample, which reports to the telemetry manager and logs as
 * well. When the player ends, End asks TryNextNetwork whether the playlist has another address to
 * try, and answers through the event's own arguments. Release closes the playback, and another
 * Initialize may follow.
 */
#include "PlaybackTelemetryDispatcher.h"

namespace Kest::Sdk::Media {

// The timer reads configuration_, since the parameter has been moved from by then. This relies on
// the order of declaration in the class: configuration_ before sampleTimer_, and sampleTimer_
// before ticks_, which connects to it.
PlaybackTelemetryDispatcher::PlaybackTelemetryDispatcher(
    PlaybackTelemetryConfiguration configuration,
    Ref<ITelemetryManager> telemetryManager,
    Ref<IPlatformMetricsProvider> metrics,
    Ref<Logger> logger
)
    : configuration_(std::move(configuration)),
      telemetryManager_(std::move(telemetryManager)),
      metrics_(std::move(metrics)),
      logger_(std::move(logger)),
      sampleTimer_(configuration_.StreamSampleInterval),
      ticks_(sampleTimer_.Tick.Connect([this] { TakeSample(); })) {}

// The handlers go first, so that no player event finds the playback half taken down. Exchanging
// playlist_ for an empty one keeps a second call from dispatching again. The dispatch is not
// awaited. attempts_ is left alone and goes on counting into the next playback.
void PlaybackTelemetryDispatcher::Release() {
    connections_.clear();
    sampleTimer_.Stop();
    context_ = nullptr;
    trackingData_ = {};
    if (std::exchange(playlist_, {})) // at once: the next viewer may be a few presses away
        Detach(telemetryManager_->ForceStreamSampleDispatchAsync(), "Unable to tell where a film was left");
}

template <class Data>
void PlaybackTelemetryDispatcher::Log(Data data) const {
    // Events take their id from the context, so without one they are dropped here and the handlers
    // need not check. Samples for the telemetry manager carry sessionId_ instead.
    if (!context_)
        return;
    data.PlaybackSessionId = context_->PlaybackSessionId;
    LogQosEvent(logger_, this, data);
}

// ---- What the player tells

static void SetAudio(auto& data, const Ref<PlaybackVariant>& variant, const Ref<PlaybackAudioTrack>& audio) {
    // Either may be null, as when the adapter finds no variant for the current bitrate; its fields
    // then stay unset.
    if (variant) {
        data.PlaylistAudioChannels = variant->AudioChannels;
        data.PlaylistAudioCodec = variant->AudioCodec;
    }
    if (audio) {
        data.PlaylistAudioName = audio->Name;
        data.PlaylistAudioLanguage = audio->Language;
    }
}

static void SetSubtitle(auto& data, const Ref<PlaybackSubtitleTrack>& subtitle, bool areVisible) {
    data.SubtitleVisibility = areVisible;
    if (subtitle) {
        data.PlaylistSubtitleName = subtitle->Name;
        data.PlaylistSubtitleLanguage = subtitle->Language;
    }
}

void PlaybackTelemetryDispatcher::Initialize(
    const Ref<IPlayerAdapter>& playerAdapter,
    const Ref<MediaItem>& mediaItem,
    const Ref<Playlist>& playlist,
    Dict<Json> extraData
) {
    Release(); // another playback may have been before
    playerAdapter_ = playerAdapter;
    playlist_ = playlist;
    context_ = mediaItem->PlaybackContext;
    trackingData_ = playlist->GetTrackingData(MediaAnalyticsKey::Telemetry);
    extraData_ = std::move(extraData);
    sessionId_ = QUuid::createUuid().toString(QUuid::WithoutBraces);
    hasStartedOrFailed_ = false;
    // With a DefaultTimeout of 30 and a start at 100 s, the window ends at 130 s: a failure at 129
    // s may lead to another network, one at 130 s may not. Zero would close the window at once, so
    // TryNextNetwork takes it as no limit.
    fallbackWindowEnd_ = Clock::Elapsed() + std::chrono::seconds(configuration_.CdnFallback.DefaultTimeout);
    if (metrics_)
        metrics_->AvailableCpuPercentage(); // the next call tells what was used since this one

    IPlayerAdapter& player = *playerAdapter;
    const auto on = [this]<class Args, class Handler>(Event<Args>& event, Handler handler) {
        connections_.push_back(event.Connect(std::move(handler)));
    };
    on(player.Ended, [this](EndedEventArgs& args) { End(args); });
    on(player.Started, [this] {
        // From here on a failure is final, since the flag bars TryNextNetwork. The timer starts
        // here and not in Initialize, so no timed sample is taken of a stream that has not begun.
        hasStartedOrFailed_ = true;
        Log(PlaybackStartedEventData());
        sampleTimer_.Start(FirstTick::AtOnce);
    });
    on(player.Paused, [this](PausedEventArgs& args) {
        sampleTimer_.Stop();
        PlaybackPausedEventData data;
        data.Cause = args.Cause;
        Log(data);
    });
    on(player.Resumed, [this](ResumedEventArgs& args) {
        sampleTimer_.Start(FirstTick::AtOnce);
        PlaybackResumedEventData data;
        data.Cause = args.Cause;
        Log(data);
    });
    on(player.RebufferingStarted, [this] { Log(RebufferingStartedEventData()); });
    on(player.RebufferingEnded, [this] { Log(RebufferingEndedEventData()); });
    on(player.PlaybackInitialized, [this](PlaybackInitializedEventArgs& args) {
        PlaybackInitializedEventData data;
        data.MediaPlayhead = args.StartupPosition;
        SetAudio(data, args.Variant, args.Audio);
        SetSubtitle(data, args.Subtitle, args.AreSubtitlesVisible);
        if (args.Variant) {
            data.PlaylistVideoCodec = args.Variant->VideoCodec;
            data.PlaylistVideoRange = args.Variant->VideoRange;
        }
        data.VideoPlayerName = playerAdapter_->VideoPlayerName();
        data.VideoPlayerVersion = playerAdapter_->VideoPlayerVersion();
        data.MediaStartBitrateAverage = args.StartupBitrateAverage;
        data.MediaStartBitratePeak = args.StartupBitratePeak;
        data.StreamUrl = args.StreamUrl;
        Log(data);
    });
    on(player.PlaybackReady, [this](PlaybackReadyEventArgs& args) {
        PlaybackReadyEventData data;
        data.MediaBufferedTime = args.MediaBufferedTime;
        data.QoS = playlist_->GetTrackingDataForPrioritizedUrl(MediaAnalyticsKey::QoS);
        Log(data);
    });
    on(player.PlaybackSeeked, [this](PlaybackSeekedEventArgs& args) {
        PlaybackSeekedEventData data;
        data.Cause = args.Cause;
        data.FromPlayhead = args.FromPlayhead;
        data.ToPlayhead = args.ToPlayhead;
        data.SeekDirection = args.SeekDirection;
        data.SeekSize = args.SeekSize;
        Log(data);
    });
    on(player.AudioChanged, [this](AudioChangedEventArgs& args) {
        AudioChangedEventData data;
        SetAudio(data, args.Variant, args.Audio);
        Log(data);
    });
    on(player.SubtitleChanged, [this](SubtitleChangedEventArgs& args) {
        SubtitleChangedEventData data;
        SetSubtitle(data, args.Subtitle, args.AreSubtitlesVisible);
        Log(data);
    });
    on(player.BitrateChanged, [this](BitrateChangedEventArgs& args) {
        BitrateChangedEventData data;
        data.MediaBitrateAverage = args.BitrateAverage;
        data.MediaBitratePeak = args.BitratePeak;
        Log(data);
    });
    on(player.VariantPlaylistFetched, [this](VariantPlaylistFetchedEventArgs& args) {
        VariantPlaylistFetchedEventData data;
        data.LocalMedia = context_ && context_->Offline;
        data.PlaylistAverageBandwidth = args.PlaylistAverageBandwidth;
        data.PlaylistBandwidth = args.PlaylistBandwidth;
        data.PlaylistChannels = args.PlaylistChannels;
        data.PlaylistName = args.PlaylistName;
        data.PlaylistLanguage = args.PlaylistLanguage;
        data.MediaSegmentType = args.MediaSegmentType;
        data.PlaylistResolution = args.PlaylistResolution;
        data.ServerRequest = args.ServerData;
        data.FrameRate = args.FrameRate;
        Log(data);
    });
    on(player.MediaSegmentFetched, [this](MediaSegmentFetchedEventArgs& args) {
        // Successes are passed over: 200 or 206 divided by 100 gives 2, while 404 gives 4 and is
        // logged. A download without an answer has no status and is logged too, even a cancelled
        // one.
        const auto status = args.ServerData ? args.ServerData->StatusCode : std::nullopt;
        if (status && *status / 100 == 2)
            return;
        MediaSegmentFetchedEventData data;
        data.LocalMedia = context_ && context_->Offline;
        data.ServerRequest = args.ServerData;
        Log(data);
    });
}

// ---- Samples

void PlaybackTelemetryDispatcher::RecordStreamSample() {
    Guarded("Unable to take a sample of the playback", [this] { TakeSample(); })();
}

void PlaybackTelemetryDispatcher::TakeSample() {
    // Read once, so that the sample and the event below tell of the same moment.
    const PlaybackMetrics metrics = playerAdapter_->GetPlaybackMetrics();
    const auto client = New<StreamSampleClientData>();
    client->PlaybackSessionId = sessionId_;
    client->TimeStamp = Clock::Now();
    client->PlayheadPosition = metrics.CurrentPlayhead;
    // The peak goes before the average, and 0 stands in when there is neither. A peak of 5,242,880
    // gives 5,120.
    client->BitrateKbps =
        metrics.CurrentBitratePeak.value_or(metrics.CurrentBitrateAverage.value_or(0)) / 1024;
    client->InteractionId = context_ ? context_->InteractionId : QString();
    client->ExtraData = extraData_;
    const auto sample = New<StreamSampleTelemetryPayload>();
    sample->Client = client;
    sample->Server = trackingData_;
    telemetryManager_->ReportStreamSample(sample);

    PlaybackSampledEventData data;
    data.MediaPlayhead = metrics.CurrentPlayhead;
    data.CurrentThroughput = metrics.CurrentThroughput;
    data.MediaCurrentBitrateAverage = metrics.CurrentBitrateAverage;
    data.MediaCurrentBitratePeak = metrics.CurrentBitratePeak;
    data.PlayheadProgramDateTime = metrics.PlayheadProgramDateTime;
    data.SeekableRangeEndProgramDateTime = metrics.SeekableRangeEndProgramDateTime;
    data.IsLiveEdge = metrics.IsLiveEdge;
    if (metrics_) {
        // Covers the time since the previous call, so a sample tells of the stretch since the one
        // before; the call in Initialize gives the first its beginning.
        data.CpuAvailable = metrics_->AvailableCpuPercentage();
        data.MemoryAvailable = metrics_->AvailableMemoryMb();
    }
    Log(data);
}

// ---- The end, and what may come after it

// Each step counts, whether or not it leads to another attempt.
bool PlaybackTelemetryDispatcher::TryNextNetwork(const EndedEventArgs& args) {
    const CdnFallbackConfiguration& settings = configuration_.CdnFallback;
    const bool isOfNetwork = args.Cause == PlaybackEndedCause::Error &&
        (args.Error == PlaybackError::ServiceError || args.Error == PlaybackError::Unknown);
    // AdvanceNextUrl moves the playlist on, so it comes last and runs only when the other
    // conditions allow another attempt.
    if (!settings.IsEnabled || !isOfNetwork || hasStartedOrFailed_ || !playlist_->AdvanceNextUrl())
        return false;
    const bool isInTime = settings.DefaultTimeout == 0 || Clock::Elapsed() < fallbackWindowEnd_;
    // With a FallbackLimit of 2, the first two steps return true; the third makes the count 3 and
    // returns false. A step outside the window is not counted.
    return isInTime && ++attempts_ <= settings.FallbackLimit;
}

void PlaybackTelemetryDispatcher::End(EndedEventArgs& args) {
    sampleTimer_.Stop();
    if (TryNextNetwork(args)) {
        // The arguments come by reference, so whoever raised the event can find the playlist here,
        // already moved to its next address.
        args.Playlist = playlist_;
        // Read again after the move, so that samples carry what the playlist now gives.
        trackingData_ = playlist_->GetTrackingData(MediaAnalyticsKey::Telemetry);
        PlaybackReattemptEventData data;
        data.Error = args.Error;
        data.ErrorDetail = args.ErrorDetail;
        data.QoS = playlist_->GetTrackingDataForPrioritizedUrl(MediaAnalyticsKey::QoS);
        playlist_->PopulateCdnFallback(data);
        Log(data);
        // hasStartedOrFailed_ is still false here, so a failure at the new address may lead to the
        // next one.
        return;
    }
    // An error that led to no new attempt bars later ones until Initialize or an end of another
    // kind.
    hasStartedOrFailed_ = args.Cause == PlaybackEndedCause::Error; // after any other end, a reload may follow
    PlaybackEndedEventData data;
    data.Cause = args.Cause;
    data.Playhead = args.PlayheadPosition;
    data.Error = args.Error;
    data.ErrorDetail = args.ErrorDetail;
    playlist_->PopulateCdnFallback(data);
    Log(data);
}

} // namespace Kest::Sdk::Media
