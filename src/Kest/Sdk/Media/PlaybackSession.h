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
    struct Needs {
        Ref<IPlayerAdapter> PlayerAdapter;
        Ref<IDrmManager> DrmManager;
        Ref<IAdEngineManager> AdEngineManager;
        Ref<PlaybackTelemetryDispatcher> Telemetry;
        Media::CreateDrmProviders CreateDrmProviders; // may be absent
        Ref<Sdk::Logger> Logger;
    };
    explicit PlaybackSession(Needs needs) : PlayerAdapter(needs.PlayerAdapter), needs_(std::move(needs)) {}

    const Ref<IPlayerAdapter> PlayerAdapter;

    // Ends when the player has taken the stream. Each sample of the playback carries the extra data.
    Task<Ref<Playlist>> PrepareAsync(
        Ref<MediaItem> mediaItem, Dict<Json> extraData = {}, CancellationToken cancellation = {}
    );
    void CollectStreamSample() { needs_.Telemetry->RecordStreamSample(); }
    void Release();

    Event<MediaFailureEventArgs> MediaFailure; // of keys and licences

private:
    std::vector<Ref<IDrmProvider>> MakeProviders(const MediaItem& mediaItem);
    void Tell(MediaFailureEventArgs& failure);

    const Needs needs_;
};

} // namespace Kest::Sdk::Media
