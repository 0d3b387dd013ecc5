#include "MediaFinder.h"

#include "Pryx/Core/TextExtensions.h"

namespace Pryx::Logic {

namespace {
bool HasProgramBundle(const VideoNavigation& wanted) {
    const bool isLiveEvent = !wanted.IsLinear && wanted.ProductType == MediaProductType::Live;
    return !wanted.EncodedFamilyId.isEmpty() && (wanted.IsReplay || isLiveEvent);
}

// A feed that was chosen in the player is named by its own id, which of an airing is not its content id.
bool IsNamed(const KavoMedia& feed, const QString& id) {
    return Core::AreEqualIgnoringCase(feed.ContentId, id) || Core::AreEqualIgnoringCase(feed.Id(), id);
}

template <class Feed>
FoundMedia ChooseFeed(const VideoNavigation& wanted, const Ref<Feed>& usual, const List<Ref<Feed>>& feeds) {
    FoundMedia found{usual};
    if (usual && !feeds.empty())
        found.Broadcasts.Add(usual);
    for (const Ref<Feed>& feed : feeds)
        if (!usual || feed->Id() != usual->Id())
            found.Broadcasts.Add(feed);
    const auto chosen =
        std::ranges::find_if(feeds, [&](const Ref<Feed>& each) { return IsNamed(*each, wanted.Id); });
    if (usual && wanted.OverrideDefaultBroadcastPrioritization && chosen != feeds.end())
        found.Media = *chosen;
    return found;
}

FoundMedia ChooseFeed(const VideoNavigation& wanted, const KavoProgramBundle& bundle) {
    if (wanted.ProductType == MediaProductType::Vod)
        return ChooseFeed(wanted, bundle.Video, bundle.Videos);
    if (wanted.ProductType != MediaProductType::Live)
        return {};
    FoundMedia found = ChooseFeed(wanted, bundle.Airing, bundle.Airings);
    if (wanted.IsLinear)
        found.Media = nullptr;
    return found;
}
} // namespace

Task<FoundMedia> MediaFinder::GetMediaAsync(Ref<VideoNavigation> wanted, CancellationToken cancellation) {
    FoundMedia found;
    if (HasProgramBundle(*wanted))
        if (const auto bundle =
                co_await content_->GetKavoProgramBundleAsync(wanted->EncodedFamilyId, cancellation))
            found = ChooseFeed(*wanted, *bundle);
    if (!found.Media)
        found.Media = co_await LoadAsync(wanted, cancellation);
    if (!found.Media && (found.Media = FindCached(wanted->Id)))
        Alert(
            QString("Unable to get media information for Id %1. Falling back to cached item.").arg(wanted->Id)
        );
    co_return found;
}

Task<Ref<KavoMedia>> MediaFinder::LoadAsync(Ref<VideoNavigation> wanted, CancellationToken cancellation) {
    if (wanted->ProductType != MediaProductType::Live)
        co_return co_await content_->GetKavoVideoAsync(wanted->Id, cancellation);
    const auto airing = co_await content_->GetAiringAsync(wanted->KavoContentId, cancellation);
    const auto cached = FindCached(wanted->Id).As<Airing>();
    if (airing && cached) // its links are those of what is live now
        airing->ReplacePlaybackUrls(MemberOf(cached->MediaMetadata, &MediaMetadata::PlaybackUrls));
    co_return airing;
}

Ref<KavoMedia> MediaFinder::FindCached(const QString& id) const {
    return cache_->Get(id).Value.As<KavoMedia>();
}

} // namespace Pryx::Logic
