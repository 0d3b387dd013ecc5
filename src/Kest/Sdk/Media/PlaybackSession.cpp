/*
 * Prepares a title for the player and cleans up afterwards. PrepareAsync picks the playlist, sets
 * up the DRM providers and telemetry, and only then gives the player its source. Failures of the
 * providers pass through Tell to the listeners of MediaFailure. Release undoes the player first
 * and telemetry second.
 */
#include "PlaybackSession.h"

#include "MediaExceptions.h"

namespace Kest::Sdk::Media {

static bool HasStitchedAds(const MediaItem& mediaItem) {
    const auto attributes = mediaItem.Attributes();
    // Both must hold: the service names the ad partner, and the application asked for insertion on
    // the server side.
    return attributes && attributes->AdPartner.compare("adengine", Qt::CaseInsensitive) == 0 &&
        mediaItem.MediaDescriptor.AdInsertionStrategy == AdInsertionStrategy::Ssai;
}

Task<Ref<Playlist>> PlaybackSession::PrepareAsync(
    Ref<MediaItem> mediaItem, Dict<Json> extraData, CancellationToken cancellation
) {
    REQUIRE(mediaItem);
    const auto playlist = mediaItem->GetPreferredPlaylist();
    // Tested before anything is set up; StreamUri below would throw InvalidOperation if no network
    // were left.
    if (!playlist || !playlist->HasNetwork())
        throw MediaUnavailableException({}); // the service gave no stream
    // Awaited here so that the cookies are updated before the player gets its source.
    if (HasStitchedAds(*mediaItem))
        co_await needs_.AdEngineManager->UpdateCookiesAsync(mediaItem, cancellation);
    const auto providers = MakeProviders(*mediaItem);
    needs_.Telemetry->Initialize(PlayerAdapter, mediaItem, playlist, std::move(extraData));
    Json event = Json::Object();
    event.Add("streamUrl", playlist->StreamUri().toString());
    co_await RunAsMervoEventAsync(
        needs_.Logger,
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
    // The Tulm provider is always there and always first, even for a title without attributes.
    std::vector<Ref<IDrmProvider>> providers{New<TulmKeyProvider>(needs_.DrmManager, context)};
    if (const auto attributes = mediaItem.Attributes(); attributes && needs_.CreateDrmProviders) {
        const QString endpointKey = attributes->Security ? attributes->Security->DrmEndpointKey : QString();
        for (const auto& provider :
             needs_.CreateDrmProviders(attributes->DrmTypes(), needs_.DrmManager, endpointKey, context))
            providers.push_back(provider);
    }
    // Connected before the player receives the providers, so that an early failure is heard too.
    for (const auto& provider : providers)
        provider->Failure.Connect(this, [this](MediaFailureEventArgs& failure) { Tell(failure); });
    return providers;
}

void PlaybackSession::Tell(MediaFailureEventArgs& failure) {
    LogMervoApiError(needs_.Logger, this, ApiErrorEvents::DrmProviderFailure, failure.Exception);
    MediaFailure.Raise(failure);
}

void PlaybackSession::Release() {
    LogMervoEvent(needs_.Logger, this, MervoKind::Api, ApiEvents::Release);
    // The player stops while telemetry is still attached to it.
    PlayerAdapter->Clean();
    needs_.Telemetry->Release();
}

} // namespace Kest::Sdk::Media
