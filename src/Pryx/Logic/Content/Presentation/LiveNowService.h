#pragma once
// LiveNowService: what is on now. Lists are minutes old when they are shown, airings change by the minute.

#include "ContentAssetContainerFactory.h"

namespace Pryx::Logic {

class LiveNowService : public Object, public ILiveNowService {
public:
    LiveNowService(
        Ref<IContentService> contentService, Ref<Config::ContentConfiguration> contentConfiguration
    );

    Task<Dict<Ref<LiveNowAiring>>> GetLiveNowAsync(CancellationToken cancellation, TimeSpan patience = 2s)
        override;
    void MergeContentWithLiveNowData(
        const List<Ref<KavoAsset>>& assets, const Dict<Ref<LiveNowAiring>>& liveNow
    ) override;

private:
    Task<Dict<Ref<LiveNowAiring>>> ReadAsync();

    Ref<IContentService> contentService_;
    Ref<Config::ContentConfiguration> content_;
    SharedRun<Dict<Ref<LiveNowAiring>>> reading_; // to its end, also when its callers have given up
    Dict<Ref<LiveNowAiring>> airings_;
    std::optional<DateTime> readAt_;
};

} // namespace Pryx::Logic
