#pragma once
// A break and its ads, as resources for the media controller.

#include "FreeWheelModels.h"
#include "Pryx/Media/MediaResource.h"

namespace Pryx::Media::Advertising::FreeWheel {

// By itself a placeholder, so that a break without ads is reported too.
struct FreeWheelAdSlot : MediaResource {
    explicit FreeWheelAdSlot(Ref<FWTemporalAdSlot> adSlot) : AdSlot(std::move(adSlot)) {}

    const Ref<FWTemporalAdSlot> AdSlot;
};

// When the rendition has no asset at an http or https address, SourceUri is empty: the ad is passed over.
class FreeWheelAdvertisement final : public FreeWheelAdSlot {
public:
    FreeWheelAdvertisement(
        Ref<FWCreativeRendition> creativeRendition,
        Ref<FWTemporalAdSlot> adSlot,
        Ref<FWAdReference> adReference,
        Ref<FWCreative> creative
    );

    std::optional<TimeSpan> Duration() const { return creative_->Duration; }

    const Ref<FWCreativeRendition> CreativeRendition;
    const Ref<FWAdReference> AdReference;

private:
    Ref<FWCreative> creative_;
};

} // namespace Pryx::Media::Advertising::FreeWheel
