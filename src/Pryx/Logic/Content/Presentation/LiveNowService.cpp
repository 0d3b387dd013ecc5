#include "LiveNowService.h"

namespace Pryx::Logic {

LiveNowService::LiveNowService(
    Ref<IContentService> contentService, Ref<Config::ContentConfiguration> contentConfiguration
)
    : contentService_(std::move(contentService)),
      content_(std::move(contentConfiguration)) {
    REQUIRE(contentService_, content_);
}

// Without an answer, lists show what they know: nobody waits for long, and no page fails.
Task<Dict<Ref<LiveNowAiring>>> LiveNowService::GetLiveNowAsync(
    CancellationToken cancellation, TimeSpan patience
) {
    if (!content_->IsLiveNowServiceEnabled)
        co_return Dict<Ref<LiveNowAiring>>();
    if (readAt_ && Clock::IsWithin(content_->LiveNowTtl, *readAt_))
        co_return airings_;
    const auto reading = reading_.Join(cancellation, [this](auto) { return ReadAsync(); });
    co_return co_await Try(Wait(reading, cancellation, patience), "Unable to get what is live now", {});
}

Task<Dict<Ref<LiveNowAiring>>> LiveNowService::ReadAsync() {
    airings_ = co_await contentService_->GetLiveNowAsync({});
    readAt_ = Clock::Now();
    co_return airings_;
}

void LiveNowService::MergeContentWithLiveNowData(
    const List<Ref<KavoAsset>>& assets, const Dict<Ref<LiveNowAiring>>& liveNow
) {
    for (const Ref<KavoAsset>& asset : assets) {
        const auto airing = asset.As<Airing>();
        const Ref<LiveNowAiring>* now = airing ? liveNow.Find(airing->AiringId) : nullptr;
        if (!now)
            continue;
        if (const auto& media = (*now)->MediaMetadata; media && airing->MediaMetadata) {
            airing->MediaMetadata->MediaId = media->MediaId;
            airing->MediaMetadata->ProductType = media->ProductType;
            airing->MediaMetadata->State = media->State;
        }
        airing->StartDate = (*now)->StartDate;
        airing->EndDate = (*now)->EndDate;
        airing->EventState = (*now)->EventState;
    }
}

} // namespace Pryx::Logic
