#include "PlaybackSession.h"

#include "MediaExceptions.h"

namespace Kest::Sdk::Media {

PlaybackSession::PlaybackSession(
    Ref<IDrmManager> drmManager,
    Ref<IAdEngineManager> adEngineManager,
    Ref<PlaybackTelemetryDispatcher> telemetry,
    Ref<IPlayerAdapter> playerAdapter,
    CreateDrmProviders createDrmProviders,
    Ref<Logger> logger
)
    : PlayerAdapter(std::move(playerAdapter)),
      drmManager_(std::move(drmManager)),
      adEngineManager_(std::move(adEngineManager)),
      telemetry_(std::move(telemetry)),
      createDrmProviders_(std::move(createDrmProviders)),
      logger_(std::move(logger)) {}

static bool HasStitchedAds(const MediaItem& mediaItem) {
    const auto attributes = mediaItem.Attributes();
    return attributes && attributes->AdPartner.compare("adengine", Qt::CaseInsensitive) == 0 &&
        mediaItem.MediaDescriptor.AdInsertionStrategy == AdInsertionStrategy::Ssai;
}

Task<Ref<Playlist>> PlaybackSession::PrepareAsync(
    Ref<MediaItem> mediaItem, Dict<Json> extraData, CancellationToken cancellation
) {
    REQUIRE(mediaItem);
    const auto playlist = mediaItem->GetPreferredPlaylist();
    if (!playlist || !playlist->HasNetwork())
        throw MediaUnavailableException({}); // the service gave no stream
    if (HasStitchedAds(*mediaItem))
        co_await adEngineManager_->UpdateCookiesAsync(mediaItem, cancellation);
    const auto providers = MakeProviders(*mediaItem);
    telemetry_->Initialize(PlayerAdapter, mediaItem, playlist, std::move(extraData));
    Json event = Json::Object();
    event.Add("streamUrl", playlist->StreamUri().toString());
    co_await RunAsMervoEventAsync(
        logger_,
        this,
        ApiEvents::Prepare,
        [this, playlist, providers, cancellation]() -> Task<> {
            co_await PlayerAdapter->SetSourceAsync(playlist, providers, cancellation);
        },
        std::move(event)
    );
    co_return playlist;
}

std::vector<Ref<IDrmProvider>> PlaybackSession::MakeProviders(const MediaItem& mediaItem) {
    const auto context = mediaItem.PlaybackContext;
    std::vector<Ref<IDrmProvider>> providers{New<TulmKeyProvider>(drmManager_, context)};
    if (const auto attributes = mediaItem.Attributes(); attributes && createDrmProviders_) {
        const QString endpointKey = attributes->Security ? attributes->Security->DrmEndpointKey : QString();
        for (const auto& provider :
             createDrmProviders_(attributes->DrmTypes(), drmManager_, endpointKey, context))
            providers.push_back(provider);
    }
    for (const auto& provider : providers)
        provider->Failure.Connect(this, [this](MediaFailureEventArgs& failure) { Tell(failure); });
    return providers;
}

void PlaybackSession::Tell(MediaFailureEventArgs& failure) {
    LogMervoApiError(logger_, ApiErrorEvents::DrmProviderFailure, failure.Exception);
    MediaFailure.Raise(failure);
}

void PlaybackSession::Release() {
    LogMervoEvent(logger_, MervoKind::Api, ApiEvents::Release);
    PlayerAdapter->Clean();
    telemetry_->Release();
}

} // namespace Kest::Sdk::Media
