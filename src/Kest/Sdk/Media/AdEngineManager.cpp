/*
 * Gathers name and value pairs about the device, the title and its playlist, and posts them as one
 * escaped query string. The overload for a media item collects the device entries first, then the
 * targeting, and hands both to the overload for entries, which builds the request and reads the
 * answer. The overload for entries lets failures out, while the one for a media item swallows
 * those of the service, the network and the location.
 */
#include "AdEngineManager.h"

#include "Kest/Sdk/Helpers/EnumerableExtensions.h"

#include <QLocale>

namespace Kest::Sdk::Media {

// An answer of another shape refuses nothing.
static Ref<Object> ReadResult(const QByteArray& body) {
    const auto result = New<UpdateCookieResult>();
    try {
        for (const Json& item : Detail::ParseContents(body))
            result->DataValidationFailures.Add(FromJson<AdEngineDataError>(item));
    } catch (const JsonFailure&) {
        // Items read before the bad one are dropped too, so a caller sees either the whole list or
        // none of it.
        result->DataValidationFailures = {};
    }
    return result;
}

static const Operation setToken{.Endpoint = "setTokenPost", .Answers = {{200, 299, ReadResult}}};

// With a point, whatever the user's language writes.
static QString NumberText(double number) {
    return QString::number(number, 'g', QLocale::FloatingPointShortest);
}

Task<AdEngineManager::Entries> AdEngineManager::GetDeviceAsync(CancellationToken cancellation) const {
    Entries entries{{"sdkver", needs_.Environment->Version()}, {"trk", "s"}};
    if (!IsBlank(needs_.Environment->AdvertisingId))
        entries.push_back({"devId", needs_.Environment->AdvertisingId});
    if (!needs_.Geo)
        co_return entries;
    const auto located = co_await Settle(needs_.Geo->GetGeoLocationAsync(std::move(cancellation)));
    // Without a position the other entries still go out; any failure but this one is thrown again
    // by awaiting Work. The comma parts the two numbers, which is why NumberText must not write
    // one: 47.5 and -122.25 become "47.5,-122.25".
    if (!located.Failed<LocationAcquisitionException>())
        if (const auto place = co_await located.Work)
            entries.push_back({"xny", NumberText(place->Latitude) + u',' + NumberText(place->Longitude)});
    co_return entries;
}

// Sources are appended in turn: configuration, title, preferred playlist, media descriptor. A name
// found in several of them is sent several times, as nothing is merged.
AdEngineManager::Entries AdEngineManager::GetTargeting(const MediaItem& mediaItem) const {
    static const QStringList ours{"partnr", "country", "zip", "usess", "uid", "platform", "device"};
    Entries entries;
    const auto add = [&](const QString& name, const QString& value) {
        entries.push_back({name == "fguid" ? QString("ssess") : name, value});
    };
    const auto addSection = [&](const Dict<Json>& section) {
        for (const auto& [name, value] : section)
            if (!value.IsNull())
                add(name, ValueText(value));
    };
    if (needs_.Configuration->Extras)
        for (const auto& [name, value] : needs_.Configuration->Extras->AdTargeting)
            add(name, value);
    const QString section = InfoOf<MediaAnalyticsKey>().Find(int(MediaAnalyticsKey::AdEngine))->Wire;
    if (const Dict<Json>* ofTitle = mediaItem.Payload->Tracking.Find(section))
        addSection(*ofTitle);
    if (const auto playlist = mediaItem.GetPreferredPlaylist())
        addSection(playlist->GetTrackingDataForPrioritizedUrl(MediaAnalyticsKey::AdEngine));
    // Only the descriptor is barred from these names; the other sources may set them. The test is
    // case-sensitive and sees the name before add renames it, so "fguid" passes and goes out as
    // "ssess".
    for (const auto& [name, value] : mediaItem.MediaDescriptor.AdTargeting)
        if (!ours.contains(name))
            add(name, value);
    return entries;
}

Task<> AdEngineManager::UpdateCookiesAsync(Ref<MediaItem> mediaItem, CancellationToken cancellation) {
    REQUIRE(mediaItem);
    // Checked first, so that a disabled service does not even cause a search for the location.
    if (!needs_.Configuration->IsEnabled)
        co_return;
    Entries entries = co_await GetDeviceAsync(cancellation);
    std::ranges::move(GetTargeting(*mediaItem), std::back_inserter(entries));
    const auto sent = co_await Settle(UpdateCookiesAsync(std::move(entries), std::move(cancellation)));
    const bool isBearable = sent.Failed<Services::ServiceException>() ||
        sent.Failed<Services::NetworkException>() || sent.Failed<LocationAcquisitionException>();
    if (!isBearable)
        co_await sent.Work;
}

Task<Ref<UpdateCookieResult>> AdEngineManager::UpdateCookiesAsync(
    Entries cookieEntries, CancellationToken cancellation
) {
    const QString query = GetEntriesAsUriEscapedQueryString(cookieEntries);
    ServiceRequest request{.Body = query.toUtf8()};
    Json extraData = Json::Object();
    extraData.Add("query", query);
    request.Observer =
        New<MervoServiceObserver>(needs_.Logger, this, ServiceEvents::UpdateCookies, std::move(extraData));
    const auto answer =
        co_await needs_.Caller->SendAsync(setToken, std::move(request), std::move(cancellation));
    co_return answer.As<UpdateCookieResult>();
}

} // namespace Kest::Sdk::Media
