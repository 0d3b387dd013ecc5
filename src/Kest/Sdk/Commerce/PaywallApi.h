#pragma once
// IPaywallApi: what is on offer. Nothing is cached.

#include "PaywallModels.h"

namespace Kest::Sdk {
class ServiceCaller;
}

namespace Kest::Sdk::Paywall {

class IPaywallApi {
public:
    virtual ~IPaywallApi() = default;

    virtual Task<Ref<PaywallResponse>> GetPaywallAsync(
        PaywallContextParameters parameters, CancellationToken cancellation
    ) = 0;

    Task<Ref<PaywallResponse>> GetPaywallAsync(CancellationToken cancellation = {}) {
        return GetPaywallAsync({}, std::move(cancellation));
    }
};

Ref<IPaywallApi> MakePaywallApi(Ref<ServiceCaller> service);

} // namespace Kest::Sdk::Paywall
