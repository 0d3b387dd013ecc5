#pragma once
// AdModelFactory: reads VAST 2 and 3, and the wrappers of VAST 1. It follows wrappers one after the other,
// and merges what they declare into the ads that they lead to.

#include "VastModels.h"

namespace Pryx::Media::Advertising::Vast {

FAILURE(TooManyWrappersFailure, Failure, "The ad's wrappers do not come to an end.")
FAILURE(WrappersTooLargeFailure, Failure, "The ad's wrappers add too much to their ads.")

using WrapperDelegate = std::function<Task<QByteArray>(QUrl uri, CancellationToken cancellation)>;

struct AdModelFactory {
    static constexpr int MaxChainLength = 10; // of wrappers, when the caller names no depth
    static constexpr int MaxWrappers = 100;   // of one read, whatever the depth

    static inline Ref<AdPod> FallbackAdPod; // for wrappers that lead to no ad and ask for it

    // Without allowMultipleAds, ads with a sequence number are left out. A wrapper that fails (also for a
    // limit above, or an address that is not http or https) gives no ad; only in VAST 1 it fails the read.
    // So does, in any version, a wrapper whose beacons times its ads would exhaust the memory.
    static Task<Ref<AdDocumentPayload>> LoadAsync(
        QByteArray document,
        std::optional<int> maxRedirectDepth,
        bool allowMultipleAds,
        WrapperDelegate wrapperDelegate,
        CancellationToken cancellation = {}
    );

    static Ref<CreativeCompanions> CreateCompanionsFromVast(const QByteArray& companionAds);
    static Ref<ICreative> FindMatchingCreative(const ICreative& creative, const Ad& searchAd); // by its kind
};

} // namespace Pryx::Media::Advertising::Vast
