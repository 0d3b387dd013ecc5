#include "OrderModels.h"

namespace Kest::Sdk::Commerce {

void SubmitOrderWithPaymentMethodRequest::SetOrder(const PriceOrderResponse& priced) {
    auto items = priced.OrderItems ? List<Ref<LineItem>>::Empty() : List<Ref<LineItem>>();
    for (const Ref<OrderItem>& item : priced.OrderItems) {
        const QString sku = item->Sku->Name;
        if (IsBlank(sku) || std::ranges::any_of(items, [&](const auto& other) { return other->Sku == sku; }))
            throw ArgumentFailure("priceOrderResponse", "Each item needs a product of its own.");
        items.Add(New<LineItem>())->Sku = sku;
    }
    LineItems = items;
    OrderCampaigns = {};
    if (priced.OrderCampaign)
        OrderCampaigns.Add(priced.OrderCampaign);
}

} // namespace Kest::Sdk::Commerce
