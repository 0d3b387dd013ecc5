#pragma once
// PlaylistFilterService: fetches a master playlist and cuts it down to what this device and this user get:
// the best sound that can be played, no more data than allowed, and the preferred language as the default.

#include "CustomMediaCapabilitiesProvider.h"
#include "Kest/Sdk/Media/MediaItem.h"
#include "Pryx/Media/MediaResource.h"

namespace Pryx::Logic {

class PlaylistFilterService : public Object {
public:
    struct Needs {
        Ref<CustomMediaCapabilitiesProvider> Capabilities;
        Ref<Pryx::Media::IPreferredMediaTrackProvider> Tracks;
        Ref<UserMediaPreferencesStorageService> Preferences;
        Ref<Config::MediaConfiguration> Configuration;
    };

    explicit PlaylistFilterService(Needs needs) : needs_(std::move(needs)) {}

    // Throws DownloadMasterPlaylistFailed- or ParseHlsPlaylistFailedException: after both, another network
    // may be tried.
    Task<Pryx::Media::AdaptiveManifest> FilterHlsPlaylistAsync(
        Ref<Kest::Sdk::Media::Playlist> playlist,
        List<QString> fallbackAudioLanguages,
        CancellationToken cancellation
    );

private:
    void SetDefaultAudioRenditions(
        const Pryx::Media::Hls::HlsPlaylist& playlist, const List<QString>& fallbackLanguages
    ) const;

    Needs needs_;
};

} // namespace Pryx::Logic
