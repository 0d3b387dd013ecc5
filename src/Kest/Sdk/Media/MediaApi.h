#pragma once
// MediaApi: titles for the player, as the application asks for them.
//     const auto context = media->InitializePlaybackContext({.Intent = PlaybackIntent::UserAction});
//     const auto item = co_await media->FetchAsync({.PlaybackUrl = url}, context);

#include "MediaManager.h"
#include "Platform/System/Folder.h"
#include "PlaybackSession.h"

namespace Kest::Sdk::Media {

struct PlaybackSelection { // why a playback begins
    PlaybackIntent Intent = PlaybackIntent::UserAction;
    bool IsPreBuffer = false;
    Dict<Json> AdditionalData;
    QString InteractionId;
    Ref<Sdk::ExperimentsDetails> ExperimentsDetails;
};

class IMediaApi {
public:
    virtual ~IMediaApi() = default;

    virtual Ref<PlaybackContext> InitializePlaybackContext(PlaybackSelection selection) = 0;

    // Throws LoginRequired-, ExpiredAuthorization-, MediaNotAllowed- or MediaUnavailableException, and what
    // every call may. Without a context, telemetry does not hear of it.
    virtual Task<Ref<MediaItem>> FetchAsync(
        MediaDescriptor descriptor,
        Ref<PlaybackContext> context = {},
        PlaylistType preferred = PlaylistType::Complete,
        CancellationToken cancellation = {}
    ) = 0;

    // Without settings for other networks, those of the configuration count.
    virtual Ref<PlaybackSession> CreatePlaybackSession(
        Ref<IPlayerAdapter> playerAdapter, Ref<CdnFallbackConfiguration> cdnFallback = {}
    ) = 0;

    // Throws ThumbnailsNotAvailable- or MediaNotAllowedException.
    virtual Task<Ref<BifThumbnailSet>> GetBifThumbnailSetAsync(
        Ref<MediaItem> mediaItem, ThumbnailResolution resolution, CancellationToken cancellation = {}
    ) = 0;
    virtual Task<QByteArray> DownloadBifThumbnailAsync( // one BIF file
        Ref<Presentation> presentation,
        CancellationToken cancellation = {}
    ) = 0;

    virtual Task<QString> DerivePlaybackScenarioAsync(
        MediaDescriptor descriptor, CancellationToken cancellation = {}
    ) = 0;
    virtual Task<> DispatchEventsAsync(CancellationToken cancellation = {}) = 0; // quality of service, now
};

// Into a new file of the folder, "thumbnail.bif" or the next free name, which it returns. After a failure the
// file stays, empty.
Task<QString> DownloadBifThumbnailFileAsync(
    Ref<IMediaApi> mediaApi,
    Ref<Presentation> presentation,
    Ref<System::IFolder> folder,
    CancellationToken cancellation = {}
);

class MediaApi : public Object, public IMediaApi {
public:
    struct Needs {
        Ref<MediaManager> Manager;
        Ref<MediaSelection> Selection;
        Ref<MediaManagerExtrasConfiguration> Configuration;
        Ref<IDrmManager> DrmManager;
        Ref<IAdEngineManager> AdEngineManager;
        Ref<ITelemetryManager> TelemetryManager;
        Ref<IPlatformMetricsProvider> Metrics; // may be absent
        CreateDrmProviders CreateDrmProviders; // likewise
        Ref<Sdk::Logger> Logger;
    };

    explicit MediaApi(Needs needs) : needs_(std::move(needs)) {}

    Ref<PlaybackContext> InitializePlaybackContext(PlaybackSelection selection) override;
    Task<Ref<MediaItem>> FetchAsync(
        MediaDescriptor descriptor,
        Ref<PlaybackContext> context,
        PlaylistType preferred,
        CancellationToken cancellation
    ) override;
    Ref<PlaybackSession> CreatePlaybackSession(
        Ref<IPlayerAdapter> playerAdapter, Ref<CdnFallbackConfiguration> cdnFallback
    ) override;
    Task<Ref<BifThumbnailSet>> GetBifThumbnailSetAsync(
        Ref<MediaItem> mediaItem, ThumbnailResolution resolution, CancellationToken cancellation
    ) override;
    Task<QByteArray> DownloadBifThumbnailAsync(Ref<Presentation> presentation, CancellationToken cancellation)
        override;
    Task<QString> DerivePlaybackScenarioAsync(MediaDescriptor descriptor, CancellationToken cancellation)
        override;
    Task<> DispatchEventsAsync(CancellationToken cancellation) override;

private:
    template <class T>
    Task<T> RunAsync(const Operation& operation, Json extraData, std::function<Task<T>()> work);

    Needs needs_;
};

} // namespace Kest::Sdk::Media
