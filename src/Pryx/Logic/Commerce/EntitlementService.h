#pragma once
// IEntitlementService: whether the user may play a title.

#include "Kest/Sdk/Commerce/EntitlementApi.h"

namespace Pryx::Logic {

class IEntitlementService {
public:
    virtual ~IEntitlementService() = default;

    // A refusal is one of the failures in Diagnostics/MediaExceptions.h.
    virtual Task<> VerifyMediaRightsAsync(QString mediaId, CancellationToken cancellation) = 0;
};

class EntitlementService : public Object, public IEntitlementService {
public:
    explicit EntitlementService(Ref<Kest::Sdk::Entitlement::IEntitlementApi> api) : api_(std::move(api)) {}

    Task<> VerifyMediaRightsAsync(QString mediaId, CancellationToken cancellation) override;

private:
    Ref<Kest::Sdk::Entitlement::IEntitlementApi> api_;
};

} // namespace Pryx::Logic
