#pragma once

#include "ContentAssetContainer.h"
#include "Pryx/Logic/Content/Api/ContentService.h"

namespace Pryx::Logic {

// Live airings, to be merged into the titles that are on now.
class ILiveNowService {
public:
    virtual ~ILiveNowService() = default;
    virtual Task<Dict<Ref<LiveNowAiring>>> GetLiveNowAsync(
        CancellationToken cancellation, TimeSpan patience = 2s
    ) = 0;
    virtual void MergeContentWithLiveNowData(
        const List<Ref<KavoAsset>>& assets, const Dict<Ref<LiveNowAiring>>& liveNow
    ) = 0;
    void UpdateAiring(const Ref<Airing>& airing, const Dict<Ref<LiveNowAiring>>& liveNow) {
        MergeContentWithLiveNowData({airing}, liveNow);
    }
};

} // namespace Pryx::Logic
