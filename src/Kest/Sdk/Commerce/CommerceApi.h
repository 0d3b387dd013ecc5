#pragma once
// ICommerceApi: prices, orders and payment methods. An order is priced, submitted and then validated; only
// the last step says whether it was paid. No order is ever sent a second time.

#include "OrderModels.h"
#include "PaymentModels.h"

namespace Kest::Sdk {
class ServiceCaller;
struct CommerceManagerConfiguration;
} // namespace Kest::Sdk

namespace Kest::Sdk::Commerce {

class ICommerceApi {
public:
    virtual ~ICommerceApi() = default;

    virtual Task<Ref<PriceOrderResponse>> PriceOrderAsync(
        Ref<PriceOrderRequest> request, CancellationToken cancellation = {}
    ) = 0;
    virtual Task<List<Ref<ZipLocation>>> GetLocationCandidatesAsync(
        QString zipCode, CancellationToken cancellation = {}
    ) = 0;

    // Both give the order's identifier. The first also takes a SubmitOrderWithCardPaymentMethodRequest.
    virtual Task<QString> SubmitOrderWithPaymentMethodAsync(
        Ref<SubmitOrderWithPaymentMethodRequest> request, CancellationToken cancellation = {}
    ) = 0;
    virtual Task<QString> ResumeAccountAsync(
        Ref<ResumeAccountRequest> request, CancellationToken cancellation = {}
    ) = 0;

    // Asks until the service has a status, else fails with OrderTimeoutException.
    virtual Task<Ref<QueryOrderResponse>> ValidateOrderAsync(
        QString orderId, CancellationToken cancellation = {}
    ) = 0;

    // Gives the method's identifier. The card goes to the region in which the order was priced.
    virtual Task<QString> CreatePaymentMethodAsync(
        Ref<PaymentMethodInformation> paymentMethodInformation,
        Ref<PriceOrderResponse> priceOrderResponse,
        CancellationToken cancellation = {}
    ) = 0;

    // A card is a CardPaymentMethod.
    virtual Task<Ref<PaymentMethod>> GetDefaultPaymentMethodAsync(CancellationToken cancellation = {}) = 0;
    virtual Task<Ref<CardPaymentMethod>> GetPaymentCardAsync(
        QString paymentMethodId, CancellationToken cancellation = {}
    ) = 0;
};

Ref<ICommerceApi> MakeCommerceApi(
    Ref<ServiceCaller> service, Ref<CommerceManagerConfiguration> configuration
);

} // namespace Kest::Sdk::Commerce
