#include "Site.h"

namespace Pryx::Core::Authentication::Corvent {

List<Ref<LegalSiteDisclosure>> SiteConfigData::AdultDisclosures() const {
    return Legal && Legal->Adult ? Legal->Adult->Disclosures : List<Ref<LegalSiteDisclosure>>();
}

List<Ref<MarketingEntityConfig>> SiteConfigData::AdultMarketingEntities() const {
    return Marketing && Marketing->Adult ? Marketing->Adult->Entities : List<Ref<MarketingEntityConfig>>();
}

QString SiteConfigData::AdultCountry() const {
    const bool isKnown = Compliance && Compliance->AgeBands && Compliance->AgeBands->Adult;
    return isKnown ? Compliance->AgeBands->Adult->Country : QString();
}

} // namespace Pryx::Core::Authentication::Corvent
