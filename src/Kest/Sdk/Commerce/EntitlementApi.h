#pragma once
// IEntitlementApi: whether the user may play a title.

#include "CommerceExceptions.h"

namespace Kest::Sdk {
class ServiceCaller;
}

namespace Kest::Sdk::Entitlement {

class IEntitlementApi {
public:
    virtual ~IEntitlementApi() = default;

    // Throws EntitlementFailureException for a refusal, and MediaUnavailableException for a channel with
    // nothing on.
    virtual Task<> VerifyMediaRightsAsync(QString mediaId, CancellationToken cancellation = {}) = 0;
};

Ref<IEntitlementApi> MakeEntitlementApi(Ref<ServiceCaller> service);

} // namespace Kest::Sdk::Entitlement
