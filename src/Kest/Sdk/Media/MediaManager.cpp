/*
 * Sends the requests for titles, master playlists and thumbnails, and reports playbacks to
 * telemetry. GetMediaItemAsync chooses a scenario, gets the payload and wraps it in a MediaItem,
 * whose playlists carry a callback leading back to FetchMasterPlaylistAsync here. Both of these
 * log their event before passing a failed request on, so telemetry hears of failures as well.
 * Thumbnails take two steps: first the sets that a link offers, then the bytes of one
 * presentation.
 */
#include "MediaManager.h"

#include "MediaExceptions.h"

namespace Kest::Sdk::Media {

using namespace Services::Media;

// The operation has no events of its own: GetMediaItemAsync logs them for playbacks only.
static Operation PayloadFrom(const char* endpoint) {
    // The second name of the optional header must equal the key that GetPayloadAsync fills in
    // InHeaders, or the value does not find its header.
    return {
        .Endpoint = endpoint,
        .OptionalHeaders = {{"X-Kesttech-Playback-Experience-Context", "qcPlaybackExperienceContext"}},
        .Answers =
            {
                Gives<MediaPayload>(200, 299),
                Fails<MediaPayloadBadRequestException>(400),
                EdgeOr<MediaPayloadUnauthorizedException>(401),
                EdgeOr<MediaPayloadForbiddenException>(403),
                Fails<MediaPayloadNotFoundException>(404),
            },
    };
}

// The two differ only in their endpoint; GetPayloadAsync takes the first for legacy scenarios and
// the second for those that send a body.
static const Operation getPayload = PayloadFrom("mediaPayload");
static const Operation postForPayload = PayloadFrom("postMediaPayload");

static const Operation getThumbnails{
    .Service = ServiceEvents::GetBifThumbnails,
    .Endpoint = "bifThumbnails",
    .Token = TokenUse::ForServices,
    .Answers =
        {
            Gives<ThumbnailManifest>(200, 299),
            EdgeOr<GetBifThumbnailSetForbiddenException>(403),
            Fails<GetBifThumbnailSetNotFoundException>(404),
        },
};
// The answer is declared with Succeeds and not with Gives, as the body is a raw file that
// GetBifThumbnailAsync returns unparsed.
static const Operation downloadThumbnail{
    .Service = ServiceEvents::DownloadBifThumbnail,
    .Endpoint = "bifThumbnail",
    .Token = TokenUse::None,
    .IsDirect = true,
    .LimitedUntil = System::Until::Headers, // the file is large, and shares the connection with the film
    .Answers = {Succeeds(200, 299), EdgeOr<DownloadBifThumbnailSetForbiddenException>(403)},
};

// ---- Titles

Task<Ref<MediaPayload>> MediaManager::GetPayloadAsync(
    MediaDescriptor descriptor,
    MediaSelection::Scenario scenario,
    QString playbackSessionId,
    Ref<MervoServiceObserver> observer,
    CancellationToken cancellation
) {
    ServiceRequest request;
    request.Href = descriptor.PlaybackUrl;
    request.InAddress["scenario"] = scenario.Name;
    request.InHeaders["qcPlaybackExperienceContext"] =
        descriptor.MediaPreferences.QcPlaybackExperienceContext;
    // Empty when there is no playback context.
    request.Observer = observer;
    // Only the newer scenarios describe the playback in a body. This test and the choice of
    // operation below must agree, so that the body goes out with the POST endpoint.
    if (!scenario.IsLegacy) {
        const auto selection = co_await needs_.Selection->DerivePlaybackSelectionAttributesAsync(
            descriptor, playbackSessionId, cancellation
        );
        request.Body = ToJson(*selection).Write();
    }
    const Operation& operation = scenario.IsLegacy ? getPayload : postForPayload;
    const auto answer = co_await needs_.Caller->SendAsync(operation, std::move(request), cancellation);
    // The type must be the one that the operation's Gives names.
    co_return answer.As<MediaPayload>();
}

// What the service wants to have back with the quality of service: about the title, then about the network.
static void AddTracking(MediaPayloadFetchedEventData& event, const MediaItem& item) {
    const QString name = InfoOf<MediaAnalyticsKey>().Find(int(MediaAnalyticsKey::QoS))->Wire;
    const Dict<Json>* ofTitle = item.Payload->Tracking.Find(name);
    // The title's section is the base: without it, the network's data is not reported either.
    if (!ofTitle)
        return;
    event.QoS = *ofTitle;
    // HasNetwork has to be asked first, because the lookup throws when no network is left.
    if (const auto playlist = item.GetPreferredPlaylist(); playlist && playlist->HasNetwork())
        for (const auto& [key, value] : playlist->GetTrackingDataForPrioritizedUrl(MediaAnalyticsKey::QoS))
            event.QoS[key] = value;
}

Task<Ref<MediaItem>> MediaManager::GetMediaItemAsync(
    MediaDescriptor descriptor,
    Ref<PlaybackContext> context,
    PlaylistType preferred,
    CancellationToken cancellation
) {
    // Runs before any event is begun, so a failure here reaches the caller without being logged.
    const auto scenario = co_await needs_.Selection->ChooseScenarioAsync(descriptor, cancellation);
    // The playlists keep copies of this callback and may use it long after this method has ended,
    // so it holds its own references to the manager and the context. It reads StreamUri at each
    // call, and so follows the playlist to its next network.
    const Playlist::FetchMaster fetch = [manager = Ref<MediaManager>(this),
                                         context](const Playlist& playlist, CancellationToken token) {
        return manager->FetchMasterPlaylistAsync(playlist.StreamUri(), playlist.PlaylistType, context, token);
    };
    if (!context) {
        const auto payload = co_await GetPayloadAsync(descriptor, scenario, {}, {}, cancellation);
        co_return New<MediaItem>(payload, descriptor, context, preferred, fetch);
    }

    const char* name =
        scenario.IsLegacy ? ServiceEvents::GetMediaPayload : ServiceEvents::PostForMediaPayload;
    // Collects what the service layer learns about the request, for the event below.
    const auto observer = New<MervoServiceObserver>(needs_.Logger, this, name);
    // Settle holds a failure back instead of throwing it, so that the event can be filled in and
    // logged first.
    const auto fetched = co_await Settle(
        GetPayloadAsync(descriptor, scenario, context->PlaybackSessionId, observer, cancellation)
    );
    MediaPayloadFetchedEventData event;
    event.PlaybackSessionId = context->PlaybackSessionId;
    event.LocalMedia = context->Offline;
    event.PlaybackUrl = descriptor.PlaybackUrl;
    event.PlaybackScenario = scenario.Name;
    // The collector can be unset, and then the event goes without server data.
    if (observer->ServerDataCollector)
        event.ServerRequest = GetServerRequest(*observer->ServerDataCollector);
    if (fetched.Failure) {
        event.Error = GetMediaFetchError(fetched.Failure);
        LogQosEvent(needs_.Logger, this, event);
        // Throw does not return; everything below can count on a payload.
        fetched.Failure.Throw();
    }
    const auto item = New<MediaItem>(co_await fetched.Work, descriptor, context, preferred, fetch);
    if (const auto stream = item->Payload->Stream) {
        // Goes through JSON so that telemetry gets the service's own field names. The two keys
        // must match those in MediaStream's RECORD.
        const Json json = ToJson(*stream);
        event.Attributes = json[u"attributes"];
        event.Variants = json[u"variants"];
    }
    // Has to wait for the item, because the network's part comes from its preferred playlist.
    AddTracking(event, *item);
    LogQosEvent(needs_.Logger, this, event);
    co_return item;
}

Task<FetchResult> MediaManager::FetchMasterPlaylistAsync(
    QUrl url, PlaylistType type, Ref<PlaybackContext> context, CancellationToken cancellation
) {
    const auto collector = New<HttpServerDataCollector>(needs_.Metrics);
    // Settled and not awaited directly, so that the event below is logged for a failed request
    // too.
    const auto fetched =
        co_await Settle(needs_.Http->RequestAsync({.Url = url}, {}, collector, cancellation));
    if (context) {
        MasterPlaylistFetchedEventData event;
        event.PlaybackSessionId = context->PlaybackSessionId;
        event.LocalMedia = context->Offline;
        // A complete playlist counts as Event, a moving window as Sliding.
        event.PlaylistLiveType =
            type == PlaylistType::Slide ? PlaylistLiveType::Sliding : PlaylistLiveType::Event;
        event.ServerRequest = GetServerRequest(*collector);
        LogQosEvent(needs_.Logger, this, event);
    }
    // A failure held back by Settle is thrown here, after the event has been logged.
    const auto response = co_await fetched.Work;
    // Whole-number division leaves the class of the status: 503 gives 5 and 404 gives 4. The
    // server's own errors must be sorted out first, since the next test would catch them as well.
    if (response->Status / 100 == 5)
        throw Services::ServerErrorException();
    if (response->Status / 100 != 2) // the body of such an answer is no playlist
        throw Services::ServiceRequestException();
    // Returns the address that answered, which may differ from the requested one after a redirect.
    // The body is read only now, so trouble while reading it is not in the event.
    co_return FetchResult{response->Url, co_await response->Body(cancellation)};
}

// ---- Thumbnails

Task<Ref<BifThumbnailSet>> MediaManager::GetBifThumbnailSetAsync(
    Ref<MediaThumbnailLink> link, ThumbnailResolution resolution, CancellationToken cancellation
) {
    // The service does the filtering by resolution; the first set it returns is taken without
    // comparing.
    const auto sets = co_await GetBifThumbnailsAsync(link, resolution, cancellation);
    if (sets.empty())
        throw InvalidOperation("There are no thumbnails of this resolution.");
    co_return sets[0];
}

Task<List<Ref<BifThumbnailSet>>> MediaManager::GetBifThumbnailsAsync(
    Ref<MediaThumbnailLink> link,
    std::optional<ThumbnailResolution> resolution,
    CancellationToken cancellation
) {
    ServiceRequest request;
    request.Href = link->Url;
    // Joined with "&", so the link must already have a query: "?id=1" becomes
    // "?id=1&resolution=MED" for Medium.
    if (resolution)
        request.Href += "&resolution=" + InfoOf<ThumbnailResolution>().Find(int(*resolution))->Wire;
    request.Method = link->Method;
    request.SpareHeaders = link->Headers;
    const auto answer = co_await needs_.Caller->SendAsync(getThumbnails, std::move(request), cancellation);
    co_return answer.As<ThumbnailManifest>()->BifThumbnailSets;
}

Task<QByteArray> MediaManager::GetBifThumbnailAsync(
    Ref<Presentation> presentation, CancellationToken cancellation
) {
    ServiceRequest request;
    // Paths must hold at least one entry.
    request.Href = presentation->Paths[0];
    co_return (co_await needs_.Caller->SendAsync(downloadThumbnail, std::move(request), cancellation)).Body;
}

} // namespace Kest::Sdk::Media
