#pragma once
// IPurchaseService: redeems what was bought in the device's store. Access that is only temporary is confirmed
// in the background; one of the two events tells how that ended, unless the next redemption came first.

#include "Kest/Sdk/Commerce/PurchaseApi.h"

namespace Pryx::Logic {

class IPurchaseService {
public:
    using AccessStatus = Kest::Sdk::Purchase::AccessStatus;

    virtual ~IPurchaseService() = default;

    Event<> PurchaseRetrySucceeded;
    Event<Caught> PurchaseRetryFailed;

    virtual bool IsRetrying() const = 0;
    virtual Task<Ref<AccessStatus>> RedeemAsync(CancellationToken cancellation) = 0;
    virtual Task<Ref<AccessStatus>> RestoreAsync(CancellationToken cancellation) = 0;
    virtual void CancelRetryIfActive() = 0;
};

class PurchaseService : public Object, public IPurchaseService {
public:
    explicit PurchaseService(Ref<Kest::Sdk::Purchase::IPurchaseApi> api) : api_(std::move(api)) {}

    bool IsRetrying() const override { return retry_.has_value(); }
    Task<Ref<AccessStatus>> RedeemAsync(CancellationToken cancellation) override;
    Task<Ref<AccessStatus>> RestoreAsync(CancellationToken cancellation) override;
    void CancelRetryIfActive() override;

private:
    Task<> RetryAsync(Ref<AccessStatus> status);

    Ref<Kest::Sdk::Purchase::IPurchaseApi> api_;
    std::optional<CancellationSource> retry_;
};

} // namespace Pryx::Logic
