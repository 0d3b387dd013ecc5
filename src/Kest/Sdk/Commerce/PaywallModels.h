#pragma once
// What an account may buy, and where it stands.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk::Paywall {

// clang-format off
ENUM(ProductType, IAP, D2C)

ENUM(TimeUnit, Day, Week, Month, Year)
WIRE(TimeUnit, "day", "week", "month", "year")

ENUM(AccountEntitlementContext, Other, Anonymous, AccountNeverEntitled, AccountExpiredEntitlement,
    AccountActiveEntitlement, AccountOnBillingHold)
WIRE(AccountEntitlementContext, "Other", "anonymous", "account_never_entitled", "account_expired_entitlement",
    "account_active_entitlement", "account_on_billing_hold")
FALLBACK(AccountEntitlementContext, Other)

ENUM(PaywallReason, Other, ComingSoon, PlatformUnavailable, PurchaseAllowed, Purchased, Blockout, Expired)
WIRE(PaywallReason, "Other", "comingSoon", "platformUnavailable", "purchaseAllowed", "purchased", "blockout",
    "expired")
FALLBACK(PaywallReason, Other)
// clang-format on

struct Campaign : RecordOf<Campaign> {
    QString CampaignCode;
    QString VoucherCode;

    RECORD(FIELD(CampaignCode, "campaignCode"), FIELD(VoucherCode, "voucherCode"))
};

struct IntroPrice : RecordOf<IntroPrice> {
    int Length = 0;
    TimeUnit Unit = TimeUnit::Day;
    double Price = 0;

    RECORD(FIELD(Length, "length"), FIELD(Unit, "unit"), FIELD(Price, "price"))
};

struct PaywallSubscription : RecordOf<PaywallSubscription> {
    QString SourceType;
    QString SourceProvider;
    QString PaymentPeriod;

    RECORD(
        FIELD(SourceType, "sourceType"),
        FIELD(SourceProvider, "sourceProvider"),
        FIELD(PaymentPeriod, "subscriptionPeriod")
    )
};

struct Product : RecordOf<Product> {
    Paywall::ProductType ProductType = Paywall::ProductType::IAP;
    QString Name;
    QString Sku;
    List<QString> Entitlements;
    List<QString> Groups;
    Ref<Paywall::Campaign> Campaign;
    Ref<Paywall::IntroPrice> IntroPrice;
    Ref<PaywallSubscription> Subscription;
    QString OfferId;

    RECORD(
        FIELD(ProductType, "productType"),
        FIELD(Name, "name"),
        FIELD(Sku, "sku"),
        FIELD(Entitlements, "entitlements"),
        FIELD(Groups, "groups"),
        FIELD(Campaign, "campaign"),
        FIELD(IntroPrice, "introPrice"),
        FIELD(Subscription, "subscription"),
        FIELD(OfferId, "offerId")
    )
};

// A legal document that a buyer is shown.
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

struct PaywallResponse : RecordOf<PaywallResponse> {
    List<Ref<Product>> Products;
    QString PaywallHash; // names the variant of its texts
    Paywall::AccountEntitlementContext AccountEntitlementContext = Paywall::AccountEntitlementContext::Other;
    List<Ref<Assertion>> Assertions;
    PaywallReason Reason = PaywallReason::Other;

    RECORD(
        FIELD(Products, "skus"),
        FIELD(PaywallHash, "paywallHash"),
        FIELD(AccountEntitlementContext, "context"),
        FIELD(Assertions, "assertions"),
        FIELD(Reason, "reason")
    )
};

// From where in the application the paywall is asked for.
struct PaywallContextParameters {
    QString PurchaseContextId;
    QString PurchaseContext;
};

namespace PurchaseContextKnownValues {
inline constexpr char PlanPicker[] = "planPicker";
inline constexpr char EarlyAccessPlanPicker[] = "earlyAccessPlanPicker";
inline constexpr char AccountDetails[] = "accountDetails";
inline constexpr char EarlyAccess[] = "earlyAccess";
} // namespace PurchaseContextKnownValues

} // namespace Kest::Sdk::Paywall
