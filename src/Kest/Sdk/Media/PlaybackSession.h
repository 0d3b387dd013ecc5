#pragma once
// PlaybackSession: one player's use of the service client. It hands over streams with their keys and watches
// what becomes of them.
//     const auto session = media->CreatePlaybackSession(adapter);
//     co_await session->PrepareAsync(co_await media->FetchAsync(descriptor, context), {}, cancellation);

#include "AdEngineManager.h"
#include "PlaybackTelemetryDispatcher.h"

namespace Kest::Sdk::Media {

// The providers for the protection systems of a stream; AES keys need none.
using CreateDrmProviders = std::function<std::vector<Ref<IDrmProvider>>(
    const std::vector<DrmType>& types,
    const Ref<IDrmManager>& manager,
    const QString& endpointKey,
    const Ref<PlaybackContext>& context
)>;

class PlaybackSession : public Object {
public:
    PlaybackSession(
        Ref<IDrmManager> drmManager,
        Ref<IAdEngineManager> adEngineManager,
        Ref<PlaybackTelemetryDispatcher> telemetry,
        Ref<IPlayerAdapter> playerAdapter,
        CreateDrmProviders createDrmProviders, // may be absent
        Ref<Logger> logger
    );

    const Ref<IPlayerAdapter> PlayerAdapter;

    // Ends when the player has taken the stream. Each sample of the playback carries the extra data.
    Task<Ref<Playlist>> PrepareAsync(
        Ref<MediaItem> mediaItem, Dict<Json> extraData = {}, CancellationToken cancellation = {}
    );
    void CollectStreamSample() { telemetry_->RecordStreamSample(); }
    void Release();

    Event<MediaFailureEventArgs> MediaFailure; // of keys and licences

private:
    std::vector<Ref<IDrmProvider>> MakeProviders(const MediaItem& mediaItem);
    void Tell(MediaFailureEventArgs& failure);

    Ref<IDrmManager> drmManager_;
    Ref<IAdEngineManager> adEngineManager_;
    Ref<PlaybackTelemetryDispatcher> telemetry_;
    CreateDrmProviders createDrmProviders_;
    Ref<Logger> logger_;
};

} // namespace Kest::Sdk::Media
