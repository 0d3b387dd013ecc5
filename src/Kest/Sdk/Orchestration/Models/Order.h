#pragma once
// Placing an order and asking what became of it.

#include "Token.h"

namespace Kest::Sdk::Orchestration::Models {

ENUM(PurchaseContextInput, PlanSwitch, EarlyAccess)
ENUM(OrderStatus, PaymentOk, TemporaryDefaultAccess, AuthOk, Success, Redirect, Pending)

struct StrongCustomerAuthInput : RecordOf<StrongCustomerAuthInput> {
    QString SessionId;
    QString ReturnUrl;

    RECORD(FIELD(SessionId, "sessionId"), FIELD(ReturnUrl, "returnUrl"))
};

struct AffiliateTrackingInput : RecordOf<AffiliateTrackingInput> {
    QString AffiliateId;
    QString PartnerId;
    QString Source;

    RECORD(FIELD(AffiliateId, "affiliateId"), FIELD(PartnerId, "partnerId"), FIELD(Source, "source"))
};

struct SubmitOrderLineItemInput : RecordOf<SubmitOrderLineItemInput> {
    QString Sku;

    RECORD(FIELD(Sku, "sku"))
};

struct OrderCampaignInput : RecordOf<OrderCampaignInput> {
    QString CampaignCode;
    QString VoucherCode;
    QString RedemptionCode;

    RECORD(
        FIELD(CampaignCode, "campaignCode"),
        FIELD(VoucherCode, "voucherCode"),
        FIELD(RedemptionCode, "redemptionCode")
    )
};

struct SubmitOrderInput : RecordOf<SubmitOrderInput> {
    QString PaymentMethodId;
    QString CardSecurityCode;
    Ref<StrongCustomerAuthInput> StrongCustomerAuth;
    Ref<AffiliateTrackingInput> AffiliateTracking;
    List<Ref<SubmitOrderLineItemInput>> LineItems;
    List<Ref<OrderCampaignInput>> OrderCampaigns;
    Ref<MetadataInput> Metadata;
    QString OfferId;
    std::optional<PurchaseContextInput> PurchaseContext;

    RECORD(
        FIELD(PaymentMethodId, "paymentMethodId"),
        FIELD(CardSecurityCode, "cardSecurityCode", Secret),
        FIELD(StrongCustomerAuth, "strongCustomerAuth"),
        FIELD(AffiliateTracking, "affiliateTracking"),
        FIELD(LineItems, "lineItems"),
        FIELD(OrderCampaigns, "orderCampaigns"),
        FIELD(Metadata, "metadata"),
        FIELD(OfferId, "offerId"),
        FIELD(PurchaseContext, "purchaseContext")
    )
};

struct SubmitOrderResult : RecordOf<SubmitOrderResult> {
    QString OrderGuid;

    RECORD(FIELD(OrderGuid, "orderGuid"))
};

struct OrderStatusResult : RecordOf<OrderStatusResult> {
    OrderStatus Status{};

    RECORD(FIELD(Status, "status"))
};

struct UpdateTaxIdInput : RecordOf<UpdateTaxIdInput> {
    QString TaxId;

    RECORD(FIELD(TaxId, "taxId"))
};

} // namespace Kest::Sdk::Orchestration::Models
