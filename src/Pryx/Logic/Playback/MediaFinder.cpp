#include "MediaFinder.h"

#include "Pryx/Core/TextExtensions.h"

namespace Pryx::Logic {

namespace {
bool HasProgramBundle(const VideoNavigation& wanted) {
    const bool isLiveEvent = !wanted.IsLinear && wanted.ProductType == MediaProductType::Live;
    return !wanted.EncodedFamilyId.isEmpty() && (wanted.IsReplay || isLiveEvent);
}

// A broadcast that was chosen in the player is named by its own id, which of an airing is not its content id.
bool IsNamed(const KavoMedia& broadcast, const QString& id) {
    return Core::AreEqualIgnoringCase(broadcast.ContentId, id) ||
        Core::AreEqualIgnoringCase(broadcast.Id(), id);
}

template <class Media>
FoundMedia ChooseBroadcast(
    const VideoNavigation& wanted, const Ref<Media>& usual, const List<Ref<Media>>& broadcasts
) {
    FoundMedia found{usual};
    if (usual && !broadcasts.empty())
        found.Broadcasts.Add(usual);
    for (const Ref<Media>& broadcast : broadcasts)
        if (!usual || broadcast->Id() != usual->Id())
            found.Broadcasts.Add(broadcast);
    const auto chosen =
        std::ranges::find_if(broadcasts, [&](const Ref<Media>& each) { return IsNamed(*each, wanted.Id); });
    if (usual && wanted.OverrideDefaultBroadcastPrioritization && chosen != broadcasts.end())
        found.Media = *chosen;
    return found;
}

FoundMedia ChooseBroadcast(const VideoNavigation& wanted, const KavoProgramBundle& bundle) {
    if (wanted.ProductType == MediaProductType::Vod)
        return ChooseBroadcast(wanted, bundle.Video, bundle.Videos);
    if (wanted.ProductType != MediaProductType::Live)
        return {};
    FoundMedia found = ChooseBroadcast(wanted, bundle.Airing, bundle.Airings);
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
            found = ChooseBroadcast(*wanted, *bundle);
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
