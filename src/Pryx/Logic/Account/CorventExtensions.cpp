#include "CorventExtensions.h"

#include "Pryx/Logic/Strings/SdkErrorsStrings.h"
#include "Pryx/Logic/Strings/StringServices.h"

namespace Pryx::Logic {

using namespace Corvent;

namespace {
void Add(PpuAssertions& assertions, const MarketingSite& site) {
    for (const auto& entity : site.Entities) {
        const auto assertion = assertions.MarketingAssertions.Add(New<PpuMarketingAssertion>());
        assertion->IsChecked = entity->IsChecked;
        assertion->Code = entity->Code;
        assertion->Text = entity->Text;
        assertion->TextId = entity->TextId;
    }
}

void Add(PpuAssertions& assertions, const LegalSite& site) {
    for (const auto& disclosure : site.Disclosures) {
        if (!disclosure->Content)
            continue;
        for (const auto& link : disclosure->Content->Links) {
            const auto assertion = assertions.LegalAssertions.Add(New<PpuLegalAssertion>());
            assertion->DocumentCode = link->DocumentCode;
            assertion->Title = link->Label;
            assertion->DisclosureCode = disclosure->DisclosureCode;
        }
    }
}

template <class Site>
void AddOrAlert(PpuAssertions& assertions, const Ref<Site>& site, const char* type) {
    if (site)
        Add(assertions, *site);
    else
        Alert(QString("Error Data is not of type %1").arg(type));
}

Ref<PpuAssertions> UnlessEmpty(const Ref<PpuAssertions>& assertions) {
    const bool isEmpty = !assertions->ShouldShowPpuSecurity && assertions->MarketingAssertions.empty() &&
        assertions->LegalAssertions.empty();
    return isEmpty ? nullptr : assertions;
}
} // namespace

QString GetErrorMessage(const Ref<CorventServiceError>& error) {
    if (error && error->Content && !error->Content->Text.isEmpty())
        return error->Content->Text;
    const auto& texts = StringServices::Current().SdkErrors;
    const QString generic = texts ? texts->generic() : QString();
    return generic.isEmpty() ? "Unknown error occurred." : generic;
}

Ref<PpuAssertions> GetPpuAssertions(const Ref<VannicError>& error) {
    if (!error)
        return {};
    const auto assertions = New<PpuAssertions>();
    assertions->ShouldShowPpuSecurity = bool(error->Find(ErrorCodeType::PPU_SECURITY));
    if (const auto marketing = error->Find(ErrorCodeType::PPU_MARKETING))
        AddOrAlert(*assertions, marketing->Data.Marketing, "MarketingSite");
    if (const auto legal = error->Find(ErrorCodeType::PPU_LEGAL))
        AddOrAlert(*assertions, legal->Data.Legal, "LegalSite");
    return UnlessEmpty(assertions);
}

Ref<PpuAssertions> GetPpuAssertions(const SiteConfigData& site) {
    Require("entities, disclosures", site.AdultMarketingEntities(), site.AdultDisclosures());
    const auto assertions = New<PpuAssertions>();
    Add(*assertions, *site.Marketing->Adult);
    Add(*assertions, *site.Legal->Adult);
    return UnlessEmpty(assertions);
}

} // namespace Pryx::Logic
