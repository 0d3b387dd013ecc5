#pragma once
// The account's own records of its subscriptions. Dates are the service's text.

#include "Payment.h"

namespace Kest::Sdk::Orchestration::Models {

struct FreeTrial : RecordOf<FreeTrial> {
    QString EndDate;
    QString Status;

    RECORD(FIELD(EndDate, "endDate"), FIELD(Status, "status"))
};

struct Offer : RecordOf<Offer> {
    QString CampaignCode;
    QString SessionId;
    QString VoucherCode;
    QString ZipCode;

    RECORD(
        FIELD(CampaignCode, "campaignCode"),
        FIELD(SessionId, "sessionId"),
        FIELD(VoucherCode, "voucherCode"),
        FIELD(ZipCode, "zipCode")
    )
};

struct ProductError : RecordOf<ProductError> {
    QString Code;
    QString Description;

    RECORD(FIELD(Code, "code"), FIELD(Description, "description"))
};

struct Invoice : RecordOf<Invoice> {
    QString ActualExecutionDate;
    QString Currency;
    std::optional<Decimal> DiscountAmount;
    QString ExpectedExecutionDate;
    QString InvoiceStatus;
    QString InvoiceStatusMessage;
    QString OriginalExpectedExecutionDate;
    Ref<PaymentMethod> PaymentMethod;
    std::optional<Decimal> SubTotalAmount;
    std::optional<Decimal> TaxAmount;
    std::optional<Decimal> TotalAmount;
    std::optional<Decimal> UnitPrice;

    RECORD(
        FIELD(ActualExecutionDate, "actualExecutionDate"),
        FIELD(Currency, "currency"),
        FIELD(DiscountAmount, "discountAmount", OmitNull),
        FIELD(ExpectedExecutionDate, "expectedExecutionDate"),
        FIELD(InvoiceStatus, "invoiceStatus"),
        FIELD(InvoiceStatusMessage, "invoiceStatusMessage"),
        FIELD(OriginalExpectedExecutionDate, "originalExpectedExecutionDate"),
        FIELD(PaymentMethod, "paymentMethod"),
        FIELD(SubTotalAmount, "subTotalAmount", OmitNull),
        FIELD(TaxAmount, "taxAmount", OmitNull),
        FIELD(TotalAmount, "totalAmount", OmitNull),
        FIELD(UnitPrice, "unitPrice", OmitNull)
    )
};

struct OrderDetail : RecordOf<OrderDetail> {
    QString BillingFrequency;
    QString Guid;
    bool HasScheduledInvoice = false;
    Ref<Invoice> LatestTransactedInvoice;
    QString ProductId;
    Ref<Invoice> ScheduledInvoice;
    QString SeasonalRenew;

    RECORD(
        FIELD(BillingFrequency, "billingFrequency"),
        FIELD(Guid, "guid"),
        FIELD(HasScheduledInvoice, "hasScheduledInvoice"),
        FIELD(LatestTransactedInvoice, "latestTransactedInvoice"),
        FIELD(ProductId, "productId"),
        FIELD(ScheduledInvoice, "scheduledInvoice"),
        FIELD(SeasonalRenew, "seasonalRenew")
    )
};

struct ProductEntitlements : RecordOf<ProductEntitlements> {
    QString Desc;
    qint64 Id = 0;
    QString Name;
    QString Partner;

    RECORD(FIELD(Desc, "desc"), FIELD(Id, "id"), FIELD(Name, "name"), FIELD(Partner, "partner"))
};

struct Product : RecordOf<Product> {
    List<QString> CategoryCodes;
    Ref<ProductError> Error;
    std::optional<qint64> Id;
    QString Name;
    Ref<OrderDetail> OrderDetails;
    QString Partner;
    List<Ref<ProductEntitlements>> ProductEntitlements;
    QString Sku;
    QString Status;

    RECORD(
        FIELD(CategoryCodes, "categoryCodes"),
        FIELD(Error, "error"),
        FIELD(Id, "id", OmitNull),
        FIELD(Name, "name"),
        FIELD(OrderDetails, "orderDetails"),
        FIELD(Partner, "partner"),
        FIELD(ProductEntitlements, "productEntitlements"),
        FIELD(Sku, "sku"),
        FIELD(Status, "status")
    )
};

struct Rule : RecordOf<Rule> {
    QString Description;
    QString Id;

    RECORD(FIELD(Description, "description"), FIELD(Id, "id"))
};

struct Source : RecordOf<Source> {
    QString Provider;
    QString Ref;
    QString SubType;
    QString Type;

    RECORD(FIELD(Provider, "provider"), FIELD(Ref, "ref"), FIELD(SubType, "subType"), FIELD(Type, "type"))
};

struct Status : RecordOf<Status> {
    QString SubType;
    QString Type;

    RECORD(FIELD(SubType, "subType"), FIELD(Type, "type"))
};

struct ProductSubscription : RecordOf<ProductSubscription> {
    std::optional<bool> Bundle;
    QString ExpirationDate;
    QString ExpiryType;
    QString ExternalIdentity;
    Ref<FreeTrial> FreeTrial;
    QString Id;
    bool IsActive = false;
    QString LastSyncDate;
    QString NextRenewalDate;
    Ref<Offer> Offer;
    List<Ref<Product>> Products;
    QString PurchaseDate;
    Ref<Rule> Rule;
    Ref<Source> Source;
    QString StartDate;
    Ref<Status> Status;
    QString Type;

    RECORD(
        FIELD(Bundle, "bundle", OmitNull),
        FIELD(ExpirationDate, "expirationDate"),
        FIELD(ExpiryType, "expiryType"),
        FIELD(ExternalIdentity, "externalIdentity"),
        FIELD(FreeTrial, "freeTrial"),
        FIELD(Id, "id"),
        FIELD(IsActive, "isActive"),
        FIELD(LastSyncDate, "lastSyncDate"),
        FIELD(NextRenewalDate, "nextRenewalDate"),
        FIELD(Offer, "offer"),
        FIELD(Products, "products"),
        FIELD(PurchaseDate, "purchaseDate"),
        FIELD(Rule, "rule"),
        FIELD(Source, "source"),
        FIELD(StartDate, "startDate"),
        FIELD(Status, "status"),
        FIELD(Type, "type")
    )
};

} // namespace Kest::Sdk::Orchestration::Models
