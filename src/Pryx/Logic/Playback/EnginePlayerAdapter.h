#pragma once
// EnginePlayerAdapter: the application's player, as the service client sees it. The client hands it streams
// with their keys, and hears how playback goes.

#include "Kest/Sdk/Media/IPlayerAdapter.h"
#include "Pryx/Media/IMediaController.h"

namespace Pryx::Logic {

class EnginePlayerAdapter : public Object, public Kest::Sdk::Media::IPlayerAdapter {
public:
    // The resource lacks only its address.
    EnginePlayerAdapter(Ref<Media::IMediaController> controller, Ref<Media::MediaResource> resource);

    QString VideoPlayerName() const override { return "QuillonPlus player"; }
    QString VideoPlayerVersion() const override;
    Task<> SetSourceAsync(
        Ref<Kest::Sdk::Media::Playlist> playlist,
        std::vector<Ref<Kest::Sdk::Media::IDrmProvider>> drmProviders,
        CancellationToken cancellation
    ) override;
    Kest::Sdk::Media::PlaybackMetrics GetPlaybackMetrics() const override;
    void Clean() override { connections_.clear(); }

private:
    Ref<Media::IMediaController> controller_;
    Ref<Media::MediaResource> resource_;
    Ref<Kest::Sdk::Media::IEncryptionKeyProvider> keys_;
    std::vector<Connection> connections_;
};

} // namespace Pryx::Logic
