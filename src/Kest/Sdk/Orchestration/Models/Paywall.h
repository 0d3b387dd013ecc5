#pragma once
// What is on offer to somebody who is not entitled.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk::Orchestration::Models {

ENUM(
    PurchaseContext,
    PlanSwitch,
    AppleDirectBillingEarlyAccess,
    PlanPicker,
    EarlyAccessPlanPicker,
    AccountDetails,
    EarlyAccess
)
ENUM(PaywallReason, Blockout, ComingSoon, Expired, Other, PlatformUnavailable, PurchaseAllowed, Purchased)

// A legal document that goes with the purchase.
struct Assertion : RecordOf<Assertion> {
    QString DocumentCode;
    bool RequiresActiveConsent = false;
    bool RequiresActiveReview = false;

    RECORD(
        FIELD(DocumentCode, "documentCode"),
        FIELD(RequiresActiveConsent, "requiresActiveConsent"),
        FIELD(RequiresActiveReview, "requiresActiveReview")
    )
};

struct PaywallCurrentSubscription : RecordOf<PaywallCurrentSubscription> {
    bool PartnerPurchaseSupport = false;
    QString SourceProvider;
    QString SourceType;
    QString SubscriptionId;

    RECORD(
        FIELD(PartnerPurchaseSupport, "partnerPurchaseSupport"),
        FIELD(SourceProvider, "sourceProvider"),
        FIELD(SourceType, "sourceType"),
        FIELD(SubscriptionId, "subscriptionId")
    )
};

struct Campaign : RecordOf<Campaign> {
    QString CampaignCode;
    QString VoucherCode;

    RECORD(FIELD(CampaignCode, "campaignCode"), FIELD(VoucherCode, "voucherCode"))
};

struct IntroPrice : RecordOf<IntroPrice> {
    int Length = 0;
    double Price = 0;
    QString Unit;

    RECORD(FIELD(Length, "length"), FIELD(Price, "price"), FIELD(Unit, "unit"))
};

struct Price : RecordOf<Price> {
    Decimal DiscountAmount{"0"};
    Decimal SubtotalAmount{"0"};
    Decimal TaxAmount{"0"};
    Decimal TotalAmount{"0"};

    RECORD(
        FIELD(DiscountAmount, "discountAmount"),
        FIELD(SubtotalAmount, "subtotalAmount"),
        FIELD(TaxAmount, "taxAmount"),
        FIELD(TotalAmount, "totalAmount")
    )
};

struct Sku : RecordOf<Sku> {
    QString BillingType;
    List<QString> Categories;
    QString Currency;
    QString CurrencyCode;
    QString ProductType;

    RECORD(
        FIELD(BillingType, "billingType"),
        FIELD(Categories, "categories"),
        FIELD(Currency, "currency"),
        FIELD(CurrencyCode, "currencyCode"),
        FIELD(ProductType, "productType")
    )
};

struct OrderItems : RecordOf<OrderItems> {
    Ref<Price> Price;
    Ref<Sku> Sku;
    std::optional<int> SubscriptionPeriod;
    QString SubscriptionTimeUnit;

    RECORD(
        FIELD(Price, "price"),
        FIELD(Sku, "sku"),
        FIELD(SubscriptionPeriod, "subscriptionPeriod", OmitNull),
        FIELD(SubscriptionTimeUnit, "subscriptionTimeUnit")
    )
};

struct PriceOrder : RecordOf<PriceOrder> {
    std::optional<int> AdjustmentTimeLength;
    QString AdjustmentTimeUnit;
    QString OfferId;
    Decimal OrderDiscountAmount{"0"};
    List<Ref<OrderItems>> OrderItems;
    Decimal OrderSubTotal{"0"};
    Decimal OrderTaxAmount{"0"};
    Decimal OrderTotalAmount{"0"};
    std::optional<bool> PaymentRequired;

    RECORD(
        FIELD(AdjustmentTimeLength, "adjustmentTimeLength", OmitNull),
        FIELD(AdjustmentTimeUnit, "adjustmentTimeUnit"),
        FIELD(OfferId, "offerId"),
        FIELD(OrderDiscountAmount, "orderDiscountAmount"),
        FIELD(OrderItems, "orderItems"),
        FIELD(OrderSubTotal, "orderSubTotal"),
        FIELD(OrderTaxAmount, "orderTaxAmount"),
        FIELD(OrderTotalAmount, "orderTotalAmount"),
        FIELD(PaymentRequired, "paymentRequired", OmitNull)
    )
};

struct PaywallProductSubscription : RecordOf<PaywallProductSubscription> {
    QString SourceProvider;
    QString SourceType;
    QString SubscriptionPeriod;

    RECORD(
        FIELD(SourceProvider, "sourceProvider"),
        FIELD(SourceType, "sourceType"),
        FIELD(SubscriptionPeriod, "subscriptionPeriod")
    )
};

struct PaywallProduct : RecordOf<PaywallProduct> {
    Ref<Campaign> Campaign;
    List<QString> Entitlements;
    List<QString> Groups;
    Ref<IntroPrice> IntroPrice;
    QString Name;
    QString OfferId;
    Ref<PriceOrder> OrderPrice;
    QString PaywallEvent;
    QString ProductType;
    QString Sku;
    Ref<PaywallProductSubscription> Subscription;
    QString SubscriptionId;

    RECORD(
        FIELD(Campaign, "campaign"),
        FIELD(Entitlements, "entitlements"),
        FIELD(Groups, "groups"),
        FIELD(IntroPrice, "introPrice"),
        FIELD(Name, "name"),
        FIELD(OfferId, "offerId"),
        FIELD(OrderPrice, "orderPrice"),
        FIELD(PaywallEvent, "paywallEvent"),
        FIELD(ProductType, "productType"),
        FIELD(Sku, "sku"),
        FIELD(Subscription, "subscription"),
        FIELD(SubscriptionId, "subscriptionId")
    )
};

struct Paywall : RecordOf<Paywall> {
    List<Ref<Assertion>> Assertions;
    QString Context;
    Ref<PaywallCurrentSubscription> CurrentSubscription;
    QString PaywallHash;
    std::optional<PaywallReason> Reason;
    List<Ref<PaywallProduct>> Skus;

    RECORD(
        FIELD(Assertions, "assertions"),
        FIELD(Context, "context"),
        FIELD(CurrentSubscription, "currentSubscription"),
        FIELD(PaywallHash, "paywallHash"),
        FIELD(Reason, "reason"),
        FIELD(Skus, "skus")
    )
};

} // namespace Kest::Sdk::Orchestration::Models
