/*
 * Joins the chosen rendition, its slot, reference and creative into one resource that the
 * controller can play.
 */
#include "FreeWheelAdvertisement.h"

#include "Pryx/Media/Advertising/AbsoluteUri.h"

namespace Pryx::Media::Advertising::FreeWheel {

FreeWheelAdvertisement::FreeWheelAdvertisement(
    Ref<FWCreativeRendition> creativeRendition,
    Ref<FWTemporalAdSlot> adSlot,
    Ref<FWAdReference> adReference,
    Ref<FWCreative> creative
)
    : FreeWheelAdSlot(std::move(adSlot)),
      CreativeRendition(std::move(creativeRendition)),
      AdReference(std::move(adReference)),
      creative_(std::move(creative)) {
    // Reads the member, as the parameter has been moved from. An unusable address gives an empty
    // one and no exception, so it spoils only this ad.
    if (CreativeRendition->Asset)
        SourceUri = TryToWebAddress(CreativeRendition->Asset->Url);
}

} // namespace Pryx::Media::Advertising::FreeWheel
