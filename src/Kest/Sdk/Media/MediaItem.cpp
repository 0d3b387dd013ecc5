/*
 * Turns a payload into playlists and keeps track of which network each one is using. The MediaItem
 * constructor builds up to two playlists from the stream, and GetPreferredPlaylist chooses between
 * them. In a Playlist everything hangs on index_: the address, the tracking data and the fallback
 * figures are read from it, and AdvanceNextUrl moves it forward only. Loading goes through the
 * callback given at construction.
 */
#include "MediaItem.h"

#include "Kest/Sdk/Errors/ApiExceptions.h"

namespace Kest::Sdk::Media {

// Gives one entry for each name, in the same order. The match is exact, so "playready" in small
// letters becomes Other, as does a name not known here.
std::vector<DrmType> PlaybackAttributes::DrmTypes() const {
    std::vector<DrmType> types;
    for (const QString& name : Drms)
        types.push_back(
            name == "TULM"            ? DrmType::Tulm
                : name == "PLAYREADY" ? DrmType::PlayReady
                                      : DrmType::Other
        );
    return types;
}

// Each context draws a new random identifier, so one playback must keep the same context
// throughout or its events no longer join up.
PlaybackContext::PlaybackContext(bool offline, QString interactionId)
    : PlaybackSessionId(QUuid::createUuid().toString(QUuid::WithoutBraces)),
      Offline(offline),
      InteractionId(std::move(interactionId)) {}

// ---- Networks

Playlist::Playlist(
    Media::PlaylistType type, List<Ref<PrioritizedUrl>> urls, TrackingInfo tracking, FetchMaster fetch
)
    : PlaylistType(type),
      urls_(urls.begin(), urls.end()),
      tracking_(std::move(tracking)),
      fetch_(std::move(fetch)) {
    // Stable, so networks of equal priority stay in the service's order: priorities 2, 1, 1 put
    // the second first, then the third, then the first. index_ counts through this order, so it
    // must not change afterwards.
    std::ranges::stable_sort(urls_, {}, [](const Ref<PrioritizedUrl>& url) { return url->Priority; });
}

// Throws once index_ has reached the end, which includes a playlist with no networks. StreamUri
// and both tracking methods come through here, so ask HasNetwork first.
const PrioritizedUrl& Playlist::Current() const {
    if (index_ >= urls_.size())
        throw InvalidOperation("No network is left for this stream.");
    return *urls_[index_];
}

bool Playlist::AdvanceNextUrl() {
    // The limit keeps index_ equal to the number of failed networks however often this is called.
    // With two networks it goes 0, 1 (true), 2 (false), and then stays at 2.
    index_ = std::min(index_ + 1, urls_.size());
    return index_ < urls_.size();
}

// Tries the present network only. To try another, the caller has to call AdvanceNextUrl and then
// fetch again.
Task<FetchResult> Playlist::FetchMasterPlaylistAsync(CancellationToken cancellation) const {
    if (!fetch_)
        throw InvalidOperation("This playlist is for the player to load.");
    try {
        co_return co_await fetch_(*this, cancellation);
    } catch (const Services::NetworkException&) {
        throw NetworkConnectionException(Caught::Current());
    }
}

// ---- Analytics

static Dict<Json> SectionOf(const TrackingInfo& tracking, MediaAnalyticsKey key) {
    // Sections are filed under the wire name, such as "qos". The result of Find is used unchecked,
    // so each key needs its entry in WIRE.
    const Dict<Json>* section = tracking.Find(InfoOf<MediaAnalyticsKey>().Find(int(key))->Wire);
    return section && *section ? *section : Dict<Json>::Empty();
}

// The first of the two names with a non-null value decides; the second is not tried even if that
// value is not text.
static QString CdnName(const Dict<Json>& section) {
    for (const char* name : {"cdnVendor", "cdnName"})
        if (const Json* value = section.Find(name); value && !value->IsNull())
            return value->IsText() ? value->ToText() : QString("");
    return "";
}

// Networks without a name still take a place, so that position i here is position i in urls_,
// which First relies on.
List<QString> Playlist::CdnNames(MediaAnalyticsKey key) const {
    auto names = List<QString>::Empty();
    for (const Ref<PrioritizedUrl>& url : urls_)
        names.Add(CdnName(SectionOf(url->Tracking, key)));
    return names;
}

// The limit matters when no network is left: with two names and index_ at 2, the caller asks for
// three and gets two.
List<QString> Playlist::First(const List<QString>& names, std::size_t count) {
    return List<QString>(std::vector(names.begin(), names.begin() + std::min(count, names.size())));
}

Dict<Json> Playlist::GetTrackingDataForPrioritizedUrl(MediaAnalyticsKey key) const {
    return SectionOf(Current().Tracking, key);
}

static QString Joined(const List<QString>& names) {
    return names.empty() ? QString("NONE") : QStringList(names.begin(), names.end()).join(u':');
}

// Needs a network in use, since the lookup of its data throws when none is left.
Dict<Json> Playlist::GetTrackingData(MediaAnalyticsKey key) const {
    Dict<Json> data = SectionOf(tracking_, key);
    for (const auto& [name, value] : GetTrackingDataForPrioritizedUrl(key)) // replaces what the title says
        data[name] = value;
    if (key == MediaAnalyticsKey::Conviva) {
        const List<QString> names = CdnNames(key);
        // With networks a, b, c and index_ at 1: listed 3, requested "a:b", failed "a", attempts
        // 1, fallback "true". Before any failure, failed is "NONE" and fallback "false".
        data["cdnFallbackListedCount"] = int(urls_.size());
        data["cdnFallbackRequested"] = Joined(First(names, index_ + 1));
        data["cdnFallbackFailedCdns"] = Joined(First(names, index_));
        data["cdnFallbackFailedAttempts"] = int(index_);
        data["cdnFallback"] = index_ > 0 ? "true" : "false";
    }
    return data;
}

// ---- The item

MediaItem::MediaItem(
    Ref<MediaPayload> payload,
    Media::MediaDescriptor descriptor,
    Ref<Media::PlaybackContext> context,
    PlaylistType preferred,
    const Playlist::FetchMaster& fetch
)
    : Payload(std::move(payload)),
      MediaDescriptor(std::move(descriptor)),
      PlaybackContext(std::move(context)),
      PreferredPlaylistType(preferred) {
    // Looks at the member, because the parameter has already been moved from.
    Require("payload", Payload);
    const Ref<MediaStream> stream = Payload->Stream;
    if (!stream)
        return;
    const auto make = [&](PlaylistType type, const List<Ref<PrioritizedUrl>>& urls) {
        // A list the service left out gives a null playlist, which GetPreferredPlaylist passes
        // over.
        if (!urls)
            return Ref<Playlist>();
        const auto playlist = New<Playlist>(type, urls, Payload->Tracking, fetch);
        playlist->Variants = Variants();
        playlist->AudioTracks = AudioTracks();
        playlist->SubtitleTracks = SubtitleTracks();
        return playlist;
    };
    complete_ = make(PlaylistType::Complete, stream->Complete);
    slide_ = make(PlaylistType::Slide, stream->Slide);
}

List<Ref<PlaybackVariant>> MediaItem::Variants() const {
    return Payload->Stream ? Payload->Stream->Variants : List<Ref<PlaybackVariant>>();
}

List<Ref<PlaybackAudioTrack>> MediaItem::AudioTracks() const {
    const auto renditions = Payload->Stream ? Payload->Stream->Renditions : nullptr;
    return renditions ? renditions->Audio : List<Ref<PlaybackAudioTrack>>();
}

List<Ref<PlaybackSubtitleTrack>> MediaItem::SubtitleTracks() const {
    const auto renditions = Payload->Stream ? Payload->Stream->Renditions : nullptr;
    return renditions ? renditions->Subtitles : List<Ref<PlaybackSubtitleTrack>>();
}

// The preference is only a wish: if Slide is wanted and only Complete exists, Complete is
// returned. Callers that care must read the playlist's own PlaylistType.
Ref<Playlist> MediaItem::GetPreferredPlaylist() const {
    const bool wantsSlide = PreferredPlaylistType == PlaylistType::Slide;
    const Ref<Playlist>& first = wantsSlide ? slide_ : complete_;
    return first ? first : wantsSlide ? complete_ : slide_;
}

} // namespace Kest::Sdk::Media
