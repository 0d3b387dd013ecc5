/*
 * Answers the application's requests for playback contexts, media items, sessions and thumbnails:
 * it checks the arguments, fills in telemetry and hands the work to the objects in needs_. The
 * calls that fetch or download go through RunAsync, which ties the work to an event and to the
 * error cases of its operation. A context from InitializePlaybackContext goes into FetchAsync, and
 * the media item from there carries the link that GetBifThumbnailSetAsync needs. The free function
 * at the end saves a thumbnail file and reaches the service only through IMediaApi.
 */
#include "MediaApi.h"

#include "MediaExceptions.h"

namespace Kest::Sdk::Media {

// These are initialized at program start. The case lists live in static variables inside their
// functions, so they exist by the time they are asked for, whichever source file is initialized
// first.
static const Operation fetch{.Api = ApiEvents::Fetch, .Cases = PayloadErrorCases()};
static const Operation getThumbnailSet{.Api = ApiEvents::GetBifThumbnailSet, .Cases = ThumbnailErrorCases()};
static const Operation getThumbnail{.Api = ApiEvents::GetBifThumbnail, .Cases = ThumbnailErrorCases()};

template <class T>
Task<T> MediaApi::RunAsync(const Operation& operation, Json extraData, std::function<Task<T>()> work) {
    // The lambda keeps a reference to the operation while the task may still be running. That
    // works because the operations above live as long as the program; one on a caller's stack
    // could be gone too early. The work itself is moved in.
    return RunAsMervoEventAsync(
        needs_.Logger,
        this,
        operation.Api,
        [&operation, work = std::move(work)]() -> Task<T> {
            return ServiceCaller::TranslateAsync(operation, work());
        },
        std::move(extraData)
    );
}

// ---- Playback

Ref<PlaybackContext> MediaApi::InitializePlaybackContext(PlaybackSelection selection) {
    const auto context = New<PlaybackContext>(false, selection.InteractionId);
    PlaybackSelectedEventData event;
    event.PlaybackSessionId = context->PlaybackSessionId;
    event.MediaPreBuffer = selection.IsPreBuffer;
    event.LocalMedia = context->Offline;
    event.PlaybackIntent = selection.Intent;
    event.ExperimentsDetails = selection.ExperimentsDetails;
    // Without a metrics provider both values stay as the event was created.
    if (needs_.Metrics) {
        event.CpuAvailable = needs_.Metrics->AvailableCpuPercentage();
        event.MemoryAvailable = needs_.Metrics->AvailableMemoryMb();
    }
    event.AdditionalData = selection.AdditionalData;
    LogQosEvent(needs_.Logger, this, event);
    return context;
}

Task<Ref<MediaItem>> MediaApi::FetchAsync(
    MediaDescriptor descriptor,
    Ref<PlaybackContext> context,
    PlaylistType preferred,
    CancellationToken cancellation
) {
    // Thrown ahead of RunAsync, so a null address neither becomes a fetch event nor passes through
    // the error cases.
    if (descriptor.PlaybackUrl.isNull())
        throw ArgumentFailure("mediaDescriptor", "PlaybackUrl cannot be null.");
    Json data = Json::Object();
    data.Add("playbackUrl", descriptor.PlaybackUrl);
    data.Add("playbackScenario", descriptor.PlaybackScenarioOverride);
    // The lambda owns copies of the arguments and of the manager reference, so the work does not
    // reach back into this object.
    co_return co_await RunAsync<Ref<MediaItem>>(fetch, std::move(data), [=, manager = needs_.Manager] {
        return manager->GetMediaItemAsync(descriptor, context, preferred, cancellation);
    });
}

Ref<PlaybackSession> MediaApi::CreatePlaybackSession(
    Ref<IPlayerAdapter> playerAdapter, Ref<CdnFallbackConfiguration> cdnFallback
) {
    REQUIRE(playerAdapter);
    LogMervoEvent(needs_.Logger, this, MervoKind::Api, ApiEvents::CreatePlaybackSession);
    const auto& settings = *needs_.Configuration;
    PlaybackTelemetryConfiguration telemetry;
    // The configuration counts this interval in whole seconds. Without the section, the telemetry
    // default stays.
    if (settings.PlaybackSession)
        telemetry.StreamSampleInterval = std::chrono::seconds(settings.PlaybackSession->StreamSampleInterval);
    // The caller's settings replace those of the configuration as a whole; the two are not merged.
    // If neither exists, the telemetry default stays.
    if (const auto fallback = cdnFallback ? cdnFallback : settings.CdnFallback)
        telemetry.CdnFallback = *fallback;
    const auto dispatcher = New<PlaybackTelemetryDispatcher>(
        std::move(telemetry), needs_.TelemetryManager, needs_.Metrics, needs_.Logger
    );
    return New<PlaybackSession>(PlaybackSession::Needs{
        .PlayerAdapter = playerAdapter,
        .DrmManager = needs_.DrmManager,
        .AdEngineManager = needs_.AdEngineManager,
        .Telemetry = dispatcher,
        .CreateDrmProviders = needs_.CreateDrmProviders,
        .Logger = needs_.Logger,
    });
}

Task<QString> MediaApi::DerivePlaybackScenarioAsync(
    MediaDescriptor descriptor, CancellationToken cancellation
) {
    // Hands on the selection's task as it is: no event is logged here and no error case applies.
    return needs_.Selection->DerivePlaybackScenarioAsync(std::move(descriptor), std::move(cancellation));
}

Task<> MediaApi::DispatchEventsAsync(CancellationToken cancellation) {
    return needs_.TelemetryManager->ForceQoSDispatchAsync(std::move(cancellation));
}

// ---- Thumbnails

Task<Ref<BifThumbnailSet>> MediaApi::GetBifThumbnailSetAsync(
    Ref<MediaItem> mediaItem, ThumbnailResolution resolution, CancellationToken cancellation
) {
    REQUIRE(mediaItem);
    const auto links = mediaItem->Payload->Thumbnails;
    // A payload without thumbnails and one without a BIF link end alike, in the same exception
    // that ThumbnailErrorCases makes of the service's own answer.
    const Ref<MediaThumbnailLink> link = links ? links->Bif : nullptr;
    if (!link)
        throw ThumbnailsNotAvailableException();
    if (resolution == ThumbnailResolution::None)
        throw ArgumentFailure("resolution", "Thumbnails have a resolution.");
    Json data = Json::Object();
    data.Add("data.thumbnailUrl", link->Url);
    data.Add("data.thumbnailResolution", InfoOf<ThumbnailResolution>().Find(int(resolution))->Wire);
    co_return co_await RunAsync<Ref<BifThumbnailSet>>(
        getThumbnailSet,
        std::move(data),
        [=, manager = needs_.Manager] {
            return manager->GetBifThumbnailSetAsync(link, resolution, cancellation);
        }
    );
}

Task<QByteArray> MediaApi::DownloadBifThumbnailAsync(
    Ref<Presentation> presentation, CancellationToken cancellation
) {
    REQUIRE(presentation);
    if (presentation->Paths.empty())
        throw ArgumentFailure("presentation", "There is no address of this file.");
    Json data = Json::Object();
    // Only the first address goes into the event, hence the check for an empty list; the manager
    // gets the whole presentation.
    data.Add("data.bifUrl", presentation->Paths[0]);
    co_return co_await RunAsync<QByteArray>(getThumbnail, std::move(data), [=, manager = needs_.Manager] {
        return manager->GetBifThumbnailAsync(presentation, cancellation);
    });
}

static Task<QString> ReserveThumbnailFileAsync(Ref<System::IFolder> folder, CancellationToken cancellation) {
    // One lock serves all folders. It is held from the listing until the empty file is written;
    // otherwise two downloads could both find the same name free.
    static const AsyncLock naming; // downloads side by side have a file each
    const auto held = co_await naming.Enter(cancellation);
    const QStringList taken = co_await folder->ListAsync();
    // Counting starts at 2: if "thumbnail.bif" and "thumbnail (2).bif" are taken, the result is
    // "thumbnail (3).bif".
    QString name = "thumbnail.bif";
    for (int i = 2; taken.contains(name); ++i)
        name = QStringLiteral("thumbnail (%1).bif").arg(i);
    co_await folder->WriteAsync(name, {}, cancellation);
    co_return name;
}

Task<QString> DownloadBifThumbnailFileAsync(
    Ref<IMediaApi> mediaApi,
    Ref<Presentation> presentation,
    Ref<System::IFolder> folder,
    CancellationToken cancellation
) {
    // Checked before a name is reserved, so that a null presentation leaves no empty file behind.
    REQUIRE(presentation);
    const QString name = co_await ReserveThumbnailFileAsync(folder, cancellation);
    const QByteArray bif = co_await mediaApi->DownloadBifThumbnailAsync(presentation, cancellation);
    // Overwrites the placeholder. The naming lock is long released, so downloads themselves can
    // overlap.
    co_await folder->WriteAsync(name, bif, cancellation);
    co_return name;
}

} // namespace Kest::Sdk::Media
