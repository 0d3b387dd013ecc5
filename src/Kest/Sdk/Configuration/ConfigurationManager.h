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
    // Without a cache, each document is fetched anew.
    ConfigurationManager(
        ConfigDomains domains,
        Ref<HttpStack> http,
        Ref<ICache> cache,
        Ref<Logger> logger,
        Ref<EnvironmentInfo> environment
    );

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

    ConfigDomains domains_;
    Ref<ICache> cache_;
    Ref<Logger> logger_;
    Ref<EnvironmentInfo> environment_;
    Ref<ServiceCaller> service_;
};

} // namespace Kest::Sdk
