#pragma once
// IPurchaseApi: makes what was bought in the device's store count for the account.
//     const auto status = co_await session->Purchases->RedeemAsync();
//     if (status->IsTemporary()) co_await status->MakePermanentAsync();

#include "CommerceExceptions.h"
#include "Platform/System/Desktop.h"
#include "PurchaseModels.h"

namespace Kest::Sdk {
class IAccessTokenProvider;
class ServiceCaller;
struct RetryPolicy;
} // namespace Kest::Sdk

namespace Kest::Sdk::Purchase {

// Access is temporary while the service cannot yet confirm the purchase. A status never changes.
class AccessStatus : public Object {
public:
    using Confirmation = std::function<Task<>(CancellationToken)>;

    AccessStatus(List<Ref<PurchaseActivation>> purchases, ErrorReasons invalid)
        : Purchases(std::move(purchases)),
          Invalid(std::move(invalid)) {}
    explicit AccessStatus(Confirmation confirm)
        : Purchases(List<Ref<PurchaseActivation>>::Empty()),
          confirm_(std::move(confirm)) {}

    const List<Ref<PurchaseActivation>> Purchases; // each with its own status: not all need be active
    const ErrorReasons Invalid;                    // why others were not activated

    bool IsTemporary() const { return bool(confirm_); }

    // Fails with PurchaseInvalidException when the service refuses the purchase after all, and with
    // PurchaseRetryFailedException when it still cannot tell.
    Task<> MakePermanentAsync(CancellationToken cancellation = {});

private:
    Confirmation confirm_;
};

class IPurchaseApi {
public:
    virtual ~IPurchaseApi() = default;

    virtual Task<Ref<AccessStatus>> RedeemAsync(CancellationToken cancellation = {}) = 0;  // just bought
    virtual Task<Ref<AccessStatus>> RestoreAsync(CancellationToken cancellation = {}) = 0; // bought earlier
};

Ref<IPurchaseApi> MakePurchaseApi(
    Ref<ServiceCaller> service,
    Ref<IAccessTokenProvider> tokens,
    Ref<System::IStore> store,
    Ref<RetryPolicy> retryPolicy
);

} // namespace Kest::Sdk::Purchase
