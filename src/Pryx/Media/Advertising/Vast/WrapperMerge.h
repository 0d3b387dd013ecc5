#pragma once

#include "VastModels.h"

namespace Pryx::Media::Advertising::Vast {

// A copy of the ad with what the wrapper adds. The ad itself stays as it is: fallback ads serve again, and so
// does a wrapper's companion, once for each ad of a pod.
Ref<Ad> MergeWrappedAd(const Ad& wrapper, const Ad& ad);

} // namespace Pryx::Media::Advertising::Vast
