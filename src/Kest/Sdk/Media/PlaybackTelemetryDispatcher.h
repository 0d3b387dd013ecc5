#pragma once
// PlaybackTelemetryDispatcher: watches one playback, tells telemetry about it, and decides whether a stream
// that does not begin is tried from the next network.

#include "IPlayerAdapter.h"
#include "Kest/Sdk/Telemetry/ConcurrentTimer.h"
#include "Kest/Sdk/Telemetry/TelemetryManager.h"

namespace Kest::Sdk::Media {

struct PlaybackTelemetryConfiguration {
    TimeSpan StreamSampleInterval{}; // zero: only samples that somebody asks for
    CdnFallbackConfiguration CdnFallback;
};

class PlaybackTelemetryDispatcher : public Object {
public:
    PlaybackTelemetryDispatcher(
        PlaybackTelemetryConfiguration configuration,
        Ref<ITelemetryManager> telemetryManager,
        Ref<IPlatformMetricsProvider> metrics, // may be absent
        Ref<Logger> logger
    );

    void Initialize(
        const Ref<IPlayerAdapter>& playerAdapter,
        const Ref<MediaItem>& mediaItem,
        const Ref<Playlist>& playlist,
        Dict<Json> extraData // of each sample
    );
    void RecordStreamSample();
    void Release();

private:
    template <class Data>
    void Log(Data data) const;
    void TakeSample();
    void End(EndedEventArgs& args);
    bool TryNextNetwork(const EndedEventArgs& args);

    PlaybackTelemetryConfiguration configuration_;
    Ref<ITelemetryManager> telemetryManager_;
    Ref<IPlatformMetricsProvider> metrics_;
    Ref<Logger> logger_;

    // Of one playback
    Ref<IPlayerAdapter> playerAdapter_;
    Ref<PlaybackContext> context_; // without one, telemetry only gets the samples
    Ref<Playlist> playlist_;
    Dict<Json> trackingData_;
    Dict<Json> extraData_;
    QString sessionId_;
    TimeSpan fallbackWindowEnd_{};
    bool hasStartedOrFailed_ = false; // the current source: then no other network is tried
    std::vector<Connection> connections_;
    ConcurrentTimer sampleTimer_;
    Connection ticks_;

    int attempts_ = 0; // at other networks, in the life of this object
};

} // namespace Kest::Sdk::Media
