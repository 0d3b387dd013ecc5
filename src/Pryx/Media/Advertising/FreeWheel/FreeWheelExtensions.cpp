/*
 * Does two jobs for a FreeWheel response: it resolves the ads of a slot into playable resources,
 * and it sends the beacons of slots and ads. For a beacon, Select picks the callbacks,
 * TrackAllAsync starts on each of them, and TrackEventAsync collects a callback's addresses and
 * requests them. An ad without a matching callback falls back to its generic ones; a slot does
 * not.
 */
#include "FreeWheelExtensions.h"

#include "Pryx/Core/UriExtensions.h"
#include "Pryx/Media/Advertising/AbsoluteUri.h"
#include "Pryx/Media/Advertising/AdRequest.h"

namespace Pryx::Media::Advertising::FreeWheel {

using System::IHttpClient;
using Callbacks = List<Ref<FWEventCallback>>;
using Predicate = FreeWheelExtensions::Predicate;

// ---- The ads of a break

template <class T>
static Ref<T> FindById(const List<Ref<T>>& items, const QString& id) {
    const auto found = std::ranges::find_if(items, [&](const Ref<T>& item) { return item->Id == id; });
    return found == items.end() ? nullptr : *found;
}

// Keeps the order of SelectedAds. A reference whose ad or creative is not in the response is left
// out, and the rest still play.
List<Ref<FreeWheelAdvertisement>> FreeWheelExtensions::GetAdResources(
    const FWAdResponse& response, const Ref<FWTemporalAdSlot>& slot, const Selector& selector
) {
    REQUIRE(selector);
    auto resources = List<Ref<FreeWheelAdvertisement>>::Empty();
    for (const Ref<FWAdReference>& reference : slot->SelectedAds) {
        const auto ad = FindById(response.Ads, reference->AdId);
        const auto creative = ad ? FindById(ad->Creatives, reference->CreativeId) : nullptr;
        if (!creative)
            continue;
        auto candidates = List<Ref<FWCreativeRendition>>::Empty();
        for (const Ref<FWCreativeRendition>& rendition : creative->CreativeRenditions)
            if (rendition->AdReplicaId == reference->ReplicaId)
                candidates.Add(rendition);
        // The list may be empty, so the selector has to cope with that; when it returns null, the
        // ad is left out.
        if (const auto chosen = selector(candidates))
            resources.Add(New<FreeWheelAdvertisement>(chosen, slot, reference, creative));
    }
    return resources;
}

// ---- Beacons

static QString WithQueryInFront(QString url, const QString& query) {
    if (query.isEmpty())
        return url;
    // With the query "et=i", "ad" becomes "ad?et=i", "ad?x=1" becomes "ad?et=i&x=1", and "ad?"
    // becomes "ad?et=i" without a trailing ampersand.
    const qsizetype mark = url.indexOf(u'?');
    if (mark < 0)
        return url + u'?' + query;
    return url.insert(mark + 1, mark + 1 < url.size() ? query + u'&' : query);
}

// The server wrote the id of the rendition that it expected; it is told the one that was played.
static QUrl WithRenditionId(const QUrl& url, const QString& id) {
    const Core::QueryMap query = Core::ParseQueryString(url);
    Core::QueryMap updated;
    bool hasChanged = false;
    for (const auto& [name, value] : query) {
        // The name is compared without regard to case: with the id 7, "reid=5" and "REID=5" both
        // get the value 7.
        const bool isOtherId = name.compare(u"reid", Qt::CaseInsensitive) == 0 && value != id;
        updated.Add({name, isOtherId ? id : value});
        hasChanged |= isOtherId;
    }
    // Without a change the address is returned as it came, not taken apart and written anew.
    return hasChanged ? Core::UpdateQueryString(url, updated) : url;
}

// Takes its references by value, since it may still run when the caller's own are gone.
static Task<> TrackEventAsync(
    Ref<IHttpClient> http,
    Ref<FWEventCallback> callback,
    Ref<FWCreativeRendition> rendition,
    QString extraQuery
) {
    std::vector<QUrl> urls;
    if (!callback->Url.isEmpty()) {
        // Only the callback's main address gets the extra query and the played rendition's id; the
        // tracking addresses below go out as written. All are converted before the first request,
        // so one that is not http or https fails the callback with nothing sent.
        const QUrl url = ToWebAddress(WithQueryInFront(callback->Url, extraQuery));
        urls.push_back(rendition ? WithRenditionId(url, rendition->Id) : url);
    }
    for (const Ref<FWUrl>& tracking : callback->TrackingUrls)
        if (!tracking->Value.isEmpty())
            urls.push_back(ToWebAddress(tracking->Value));

    std::vector<AnyTask> pings;
    for (const QUrl& url : urls)
        pings.push_back(SendAdRequestAsync(http, url, System::Until::Headers));
    co_await WhenAll(std::move(pings));
}

// Not a coroutine itself: it uses its references only before it returns, and each TrackEventAsync
// has its own copies. A slot passes no rendition, which leaves the ids in its addresses alone.
static Task<> TrackAllAsync(
    const Ref<IHttpClient>& http,
    const Callbacks& callbacks,
    const Ref<FWCreativeRendition>& rendition = {},
    const QString& extraQuery = {}
) {
    std::vector<AnyTask> events;
    for (const Ref<FWEventCallback>& callback : callbacks)
        events.push_back(TrackEventAsync(http, callback, rendition, extraQuery));
    return WhenAll(std::move(events));
}

static Callbacks Select(const Callbacks& callbacks, FWCallbackType type, const Predicate& predicate = {}) {
    Callbacks selected;
    // An empty predicate lets through every callback of the type.
    for (const Ref<FWEventCallback>& callback : callbacks)
        if (callback->Type == type && (!predicate || predicate(*callback)))
            selected.Add(callback);
    return selected;
}

static Predicate Named(const QString& name) {
    return [name](const FWEventCallback& callback) { return callback.Name == name; };
}

static Task<> TrackAdAsync(
    const Ref<IHttpClient>& http,
    const FreeWheelAdvertisement& ad,
    FWCallbackType type,
    const Predicate& predicate,
    const QString& genericQuery
) {
    const Callbacks& all = ad.AdReference->EventCallbacks;
    // The ad's own callbacks exclude the generic ones, so that an event is not counted by both.
    if (const Callbacks own = Select(all, type, predicate); !own.empty())
        return TrackAllAsync(http, own, ad.CreativeRendition);
    // A generic callback serves several events, so genericQuery tells the server which one took
    // place.
    return TrackAllAsync(http, Select(all, FWCallbackType::Generic), ad.CreativeRendition, genericQuery);
}

Task<> FreeWheelExtensions::TrackEventsAsync(
    const Ref<IHttpClient>& http, const FWTemporalAdSlot& slot, FWCallbackType type, const QString& name
) {
    // When no callback of the slot has this type and name, nothing is requested.
    return TrackAllAsync(http, Select(slot.EventCallbacks, type, Named(name)));
}

Task<> FreeWheelExtensions::TrackEventsAsync(
    const Ref<IHttpClient>& http, const FreeWheelAdvertisement& ad, FWCallbackType type, const QString& name
) {
    // For "midPoint" the generic callbacks get "et=i&cn=midPoint" in front of their query. The
    // name is encoded so that it cannot break the query apart.
    return TrackAdAsync(http, ad, type, Named(name), "et=i&cn=" + Core::UrlEncode(name));
}

Task<> FreeWheelExtensions::TrackEventsAsync(
    const Ref<IHttpClient>& http,
    const FreeWheelAdvertisement& ad,
    FWCallbackType type,
    const Predicate& predicate
) {
    // A predicate gives no name to pass on, so generic callbacks get no extra query here.
    return TrackAdAsync(http, ad, type, predicate, {});
}

} // namespace Pryx::Media::Advertising::FreeWheel
