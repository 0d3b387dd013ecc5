#pragma once
// MediaManager: asks the media service for titles, master playlists and thumbnails, and tells telemetry how
// that went.

#include "Kest/Sdk/Net/ServiceCaller.h"
#include "MediaItem.h"

namespace Kest::Sdk::Media {

class MediaManager : public Object {
public:
    struct Needs {
        Ref<ServiceCaller> Caller;
        Ref<HttpStack> Http;
        Ref<MediaSelection> Selection;
        Ref<IPlatformMetricsProvider> Metrics; // may be absent
        Ref<Sdk::Logger> Logger;
    };
    explicit MediaManager(Needs needs) : needs_(std::move(needs)) {}

    // Its failures are those of the service layer. Without a context, telemetry does not hear of it.
    Task<Ref<MediaItem>> GetMediaItemAsync(
        MediaDescriptor descriptor,
        Ref<PlaybackContext> context,
        PlaylistType preferred,
        CancellationToken cancellation
    );
    Task<Ref<BifThumbnailSet>> GetBifThumbnailSetAsync(
        Ref<MediaThumbnailLink> link, ThumbnailResolution resolution, CancellationToken cancellation
    );
    Task<List<Ref<BifThumbnailSet>>> GetBifThumbnailsAsync( // without a resolution, whatever there is
        Ref<MediaThumbnailLink> link,
        std::optional<ThumbnailResolution> resolution,
        CancellationToken cancellation
    );
    Task<QByteArray> GetBifThumbnailAsync(Ref<Presentation> presentation, CancellationToken cancellation);

private:
    Task<Ref<MediaPayload>> GetPayloadAsync(
        MediaDescriptor descriptor,
        MediaSelection::Scenario scenario,
        QString playbackSessionId,
        Ref<MervoServiceObserver> observer,
        CancellationToken cancellation
    );
    Task<FetchResult> FetchMasterPlaylistAsync(
        QUrl url, PlaylistType type, Ref<PlaybackContext> context, CancellationToken cancellation
    );

    const Needs needs_;
};

} // namespace Kest::Sdk::Media
