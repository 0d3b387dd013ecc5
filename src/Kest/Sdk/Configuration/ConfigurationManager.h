#pragma once
// ConfigurationManager: gets the configuration document from the service, or from the cache when the service
// cannot be reached.

#include "BootstrapConfiguration.h"
#include "Kest/Sdk/Net/ServiceCaller.h"
#include "Kest/Sdk/Storage/Cache.h"
#include "SdkSessionConfiguration.h"

namespace Kest::Sdk {

class ConfigurationManager : public Object {
public:
    struct Needs {
        ConfigDomains Domains;
        Ref<HttpStack> Http;
        Ref<ICache> Cache; // without one, each document is fetched anew
        Ref<Sdk::Logger> Logger;
        Ref<EnvironmentInfo> Environment;
    };
    explicit ConfigurationManager(Needs needs);

    // A document that the service does not have is not taken from the cache either.
    Task<Ref<SdkSessionConfiguration>> GetConfigurationAsync(
        BootstrapConfiguration bootstrap, CancellationToken cancellation = {}
    );
    Task<> TryClearConfigurationCacheAsync(
        BootstrapConfiguration bootstrap, CancellationToken cancellation = {}
    );
    QString GetCacheKey(const BootstrapConfiguration& bootstrap) const;

private:
    using Document = Ref<SdkSessionConfiguration>;

    ServiceRequest RequestFor(const BootstrapConfiguration& bootstrap) const;
    Task<Document> DownloadAsync(BootstrapConfiguration bootstrap, CancellationToken cancellation);
    Task<Document> ReadCachedAsync(BootstrapConfiguration bootstrap, CancellationToken cancellation);
    void Apply(SdkSessionConfiguration& document, const BootstrapConfiguration& bootstrap) const;

    const Needs needs_;
    Ref<ServiceCaller> service_;
};

} // namespace Kest::Sdk
