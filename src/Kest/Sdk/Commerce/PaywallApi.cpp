#include "PaywallApi.h"

#include "Calls.h"
#include "CommerceExceptions.h"

namespace Kest::Sdk::Paywall {

namespace {
void CheckPaywall(PaywallResponse& paywall) {
    for (const Ref<Product>& product : paywall.Products) {
        Expect(product, "skus");
        if (!IsKnown(product->ProductType) || (product->IntroPrice && !IsKnown(product->IntroPrice->Unit)))
            throw ArgumentFailure("skus", "A product is of no known type or period.");
    }
}

const Operation getPaywall{
    .Api = ApiEvents::GetPaywall,
    .Service = ServiceEvents::GetPaywall,
    .Endpoint = "paywall",
    .Answers =
        {
            GivesChecked<PaywallResponse, CheckPaywall>(200),
            FailsPlain<Services::Paywall::GetPaywallBadRequestException>(400),
        },
};

class PaywallApi final : public Object, public IPaywallApi {
public:
    explicit PaywallApi(Ref<ServiceCaller> service) : service_(std::move(service)) {}

    Task<Ref<PaywallResponse>> GetPaywallAsync(
        PaywallContextParameters parameters, CancellationToken cancellation
    ) override {
        const ServiceEndpoint& endpoint = service_->GetEndpoint(getPaywall.Endpoint);
        ServiceRequest request;
        if (!IsBlank(parameters.PurchaseContextId))
            AddToQuery(request, endpoint, "purchaseContextId", parameters.PurchaseContextId);
        if (!IsBlank(parameters.PurchaseContext))
            AddToQuery(request, endpoint, "purchaseContext", parameters.PurchaseContext);
        co_return (co_await service_->CallAsync(getPaywall, request, cancellation)).As<PaywallResponse>();
    }

private:
    Ref<ServiceCaller> service_;
};
} // namespace

Ref<IPaywallApi> MakePaywallApi(Ref<ServiceCaller> service) {
    return New<PaywallApi>(std::move(service));
}

} // namespace Kest::Sdk::Paywall
