#pragma once
// ICorventService: the separate identity service, as far as the application uses it. It has the legal texts
// and takes marketing consents. ICorventSignIn has the rest.
//     corvent->SetCountryCode(co_await account->GetRegistrationLocationAsync(cancellation));
//     auto disclosures = co_await corvent->GetDisclosuresAsync(cancellation);

#include "CorventExceptions.h"
#include "Models/Guest.h"

namespace Pryx::Core::Authentication::Corvent {

class ICorventService {
public:
    virtual ~ICorventService() = default;

    virtual QString LanguagePreference() const = 0;
    virtual void SetLanguagePreference(const QString& language) = 0;
    virtual QString CountryCode() const = 0;
    virtual void SetCountryCode(const QString& country) = 0;

    // For that language and that country. The first is asked once for each pair.
    virtual Task<Ref<SiteConfigData>> GetConfigurationSiteAsync(CancellationToken cancellation = {}) = 0;
    virtual Task<List<Ref<LegalSiteDisclosure>>> GetDisclosuresAsync(CancellationToken cancellation = {}) = 0;
    virtual Task<QString> GetDisclosureDocumentTextAsync(
        QString documentCode, CancellationToken cancellation = {}
    ) = 0;
    virtual Task<Ref<Broadcasts>> UpdateMarketingAsync(
        QString email,
        List<Ref<MarketingStatus>> marketing,
        List<QString> legalAssertions,
        CancellationToken cancellation = {}
    ) = 0;

    virtual void ForgetUser() = 0; // on this device, without telling the service
};

} // namespace Pryx::Core::Authentication::Corvent

namespace Pryx {
namespace Corvent = Core::Authentication::Corvent;
}
