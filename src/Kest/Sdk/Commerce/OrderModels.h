#pragma once
// Prices and orders.

#include "PaywallModels.h"

namespace Kest::Sdk::Commerce {

// ---- Prices

struct OrderCampaign : RecordOf<OrderCampaign> {
    QString CampaignCode;
    QString VoucherCode;
    QString RedemptionCode;

    OrderCampaign() = default;
    OrderCampaign(QString campaignCode, QString voucherCode)
        : CampaignCode(std::move(campaignCode)),
          VoucherCode(std::move(voucherCode)),
          RedemptionCode("") {}
    explicit OrderCampaign(QString redemptionCode)
        : CampaignCode(""),
          VoucherCode(""),
          RedemptionCode(std::move(redemptionCode)) {}
    explicit OrderCampaign(const Paywall::Campaign& campaign)
        : OrderCampaign(campaign.CampaignCode, campaign.VoucherCode) {}

    RECORD(
        FIELD(CampaignCode, "campaignCode", OmitNull),
        FIELD(VoucherCode, "voucherCode", OmitNull),
        FIELD(RedemptionCode, "redemptionCode", OmitNull)
    )
};

struct PriceOrderRequestAddress : RecordOf<PriceOrderRequestAddress> {
    QString ZipCode;
    QString City;
    QString State;
    QString Country;

    RECORD(FIELD(ZipCode, "zipCode"), FIELD(City, "city"), FIELD(State, "state"), FIELD(Country, "country"))
};

struct PriceOrderRequest : RecordOf<PriceOrderRequest> {
    QString OfferId;
    List<QString> ProductIdentifiers;
    int IdentifierType = 0;
    Ref<Commerce::OrderCampaign> OrderCampaign; // two of its codes are sent
    Ref<Commerce::PriceOrderRequestAddress> PriceOrderRequestAddress;

    RECORD(
        FIELD(OfferId, "offerId", OmitNull),
        FIELD(ProductIdentifiers, "productIdentifiers"),
        FIELD(IdentifierType, "identifierType"),
        LOCAL(OrderCampaign),
        FIELD(PriceOrderRequestAddress, "address", OmitNull)
    )
};

struct Sku : RecordOf<Sku> {
    QString Name;
    QString BillingType;
    QString Currency;
    QString ProductType;
    List<QString> Categories;
    QString ProductDescription;
    QString CurrencyCode;

    RECORD(
        FIELD(Name, "name"),
        FIELD(BillingType, "billingType"),
        FIELD(Currency, "currency"),
        FIELD(ProductType, "productType"),
        FIELD(Categories, "categories"),
        FIELD(ProductDescription, "productDescription"),
        FIELD(CurrencyCode, "currencyCode")
    )
};

struct Price : RecordOf<Price> {
    double DiscountAmount = 0;
    double SubtotalAmount = 0;
    double TaxAmount = 0;
    double TotalAmount = 0;

    RECORD(
        FIELD(DiscountAmount, "discountAmount"),
        FIELD(SubtotalAmount, "subtotalAmount"),
        FIELD(TaxAmount, "taxAmount"),
        FIELD(TotalAmount, "totalAmount")
    )
};

// Sku and Price are never absent.
struct OrderItem : RecordOf<OrderItem> {
    Ref<Commerce::Sku> Sku;
    Ref<Commerce::Price> Price;
    int SubscriptionPeriod = 0;
    QString SubscriptionTimeUnit;

    RECORD(
        FIELD(Sku, "sku"),
        FIELD(Price, "price"),
        FIELD(SubscriptionPeriod, "subscriptionPeriod"),
        FIELD(SubscriptionTimeUnit, "subscriptionTimeUnit")
    )
};

struct PriceOrderResponse : RecordOf<PriceOrderResponse> {
    double OrderSubTotal = 0;
    double OrderTaxAmount = 0;
    double OrderTotalAmount = 0;
    double OrderDiscountAmount = 0;
    List<Ref<OrderItem>> OrderItems;
    int AdjustmentTimeLength = 0;
    QString AdjustmentTimeUnit;
    bool PaymentRequired = false;
    Ref<Commerce::OrderCampaign> OrderCampaign; // that of the request
    QString Region;                             // which has answered

    RECORD(
        FIELD(OrderSubTotal, "orderSubTotal"),
        FIELD(OrderTaxAmount, "orderTaxAmount"),
        FIELD(OrderTotalAmount, "orderTotalAmount"),
        FIELD(OrderDiscountAmount, "orderDiscountAmount"),
        FIELD(OrderItems, "orderItems"),
        FIELD(AdjustmentTimeLength, "adjustmentTimeLength"),
        FIELD(AdjustmentTimeUnit, "adjustmentTimeUnit"),
        FIELD(PaymentRequired, "paymentRequired"),
        LOCAL(OrderCampaign),
        LOCAL(Region)
    )
};

struct ZipLocation : RecordOf<ZipLocation> {
    QString City;
    QString State;
    QString Country;

    RECORD(FIELD(City, "city"), FIELD(State, "state"), FIELD(Country, "country"))
};

// ---- Orders

struct LineItem : RecordOf<LineItem> {
    QString Sku;

    RECORD(FIELD(Sku, "sku"))
};

struct StrongCustomerAuth : RecordOf<StrongCustomerAuth> {
    QString SessionId;
    QString ReturnUrl;

    RECORD(FIELD(SessionId, "sessionId"), FIELD(ReturnUrl, "returnUrl"))
};

struct OfferAttributes : RecordOf<OfferAttributes> {
    QString PurchaseContext;

    RECORD(FIELD(PurchaseContext, "purchaseContext"))
};

struct AffiliateTracking : RecordOf<AffiliateTracking> {
    QString AffiliateId;
    QString PartnerId;
    QString Source;

    RECORD(FIELD(AffiliateId, "affiliateId"), FIELD(PartnerId, "partnerId"), FIELD(Source, "source"))
};

struct SubmitOrderWithPaymentMethodRequest : RecordOf<SubmitOrderWithPaymentMethodRequest> {
    Ref<Commerce::AffiliateTracking> AffiliateTracking; // the partner who led the user here; never set yet
    List<Ref<LineItem>> LineItems;
    List<Ref<OrderCampaign>> OrderCampaigns;
    QString PaymentMethodId;
    Ref<StrongCustomerAuth> Sca;
    QString OfferId;
    QString PromotionId;
    Ref<OfferAttributes> Attributes;

    // Orders what was priced, with its campaign. Fails when a product is there twice or has no name.
    void SetOrder(const PriceOrderResponse& priced);

    RECORD(
        FIELD(AffiliateTracking, "affiliateTracking", OmitNull),
        FIELD(LineItems, "lineItems"),
        FIELD(OrderCampaigns, "orderCampaigns"),
        FIELD(PaymentMethodId, "paymentMethodId"),
        FIELD(Sca, "sca", OmitNull),
        FIELD(OfferId, "offerId", OmitNull),
        FIELD(PromotionId, "promotionId", OmitNull),
        FIELD(Attributes, "attributes", OmitNull)
    )
};

struct SubmitOrderWithCardPaymentMethodRequest
    : RecordOf<SubmitOrderWithCardPaymentMethodRequest, SubmitOrderWithPaymentMethodRequest> {
    QString CardSecurityCode;

    RECORD(FIELD(CardSecurityCode, "cardSecurityCode", Secret))
};

struct ResumeAccountRequest : RecordOf<ResumeAccountRequest> {
    QString PaymentMethodId;
    List<QString> Subscriptions;
    QString CardSecurityCode;
    Ref<StrongCustomerAuth> Sca;

    RECORD(
        FIELD(PaymentMethodId, "paymentMethodId"),
        FIELD(Subscriptions, "subscriptions"),
        FIELD(CardSecurityCode, "cardSecurityCode", Secret),
        FIELD(Sca, "sca")
    )
};

ENUM(OrderStatus, PaymentOk, TDA, AuthOk, Success, Redirect)
WIRE(OrderStatus, "PAYMENT_OK", "TDA", "AUTH_OK", "SUCCESS", "REDIRECT")

struct StrongCustomerAuthRequirements : RecordOf<StrongCustomerAuthRequirements> {
    QString SessionId;
    QString ChallengeToken;

    RECORD(FIELD(SessionId, "sessionId"), FIELD(ChallengeToken, "challengeToken", Secret))
};

struct QueryOrderResponse : RecordOf<QueryOrderResponse> {
    QString Guid;
    std::optional<Commerce::OrderStatus> OrderStatus; // never absent in an answer
    Ref<StrongCustomerAuthRequirements> StrongCustomerAuth;

    RECORD(FIELD(Guid, "guid"), FIELD(OrderStatus, "orderStatus"), FIELD(StrongCustomerAuth, "sca"))
};

} // namespace Kest::Sdk::Commerce
