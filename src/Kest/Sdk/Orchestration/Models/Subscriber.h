#pragma once
// The subscriptions of an identity.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk::Orchestration::Models {

ENUM(SubscriberStatus, Active, Grace, Hold, Cancelled, Paused, Churned)
ENUM(SubscriptionAtRisk, Grace, Hold, Cancelled)
ENUM(SubscriptionPaymentProvider, Comcast)
ENUM(SubscriptionState, Active, Grace, Hold, Cancelled, Paused, Churned)
ENUM(SubscriptionCancellationType, VoluntaryCancel, InvoluntaryCancel, AutoCancel, AbuseRevocation, Unknown)
ENUM(BundleType, Veyl, Quarl)
ENUM(SubscriptionPeriod, Monthly, Annual, MultiAnnual)
ENUM(SubscriptionType, GiftSub, GiftCard, Paid, PromoRedemption, Comp, Temp, Initial, Recurring, PlanSwitched)
ENUM(SubscriptionStackingStatus, DoubleBilled, Discounted, Stacked)

struct SubscriptionCancellation : RecordOf<SubscriptionCancellation> {
    std::optional<SubscriptionCancellationType> Type;

    RECORD(FIELD(Type, "type"))
};

struct ProductEntitlement : RecordOf<ProductEntitlement> {
    QString Desc;
    qint64 Id = 0;
    QString Name;
    QString Partner;

    RECORD(FIELD(Desc, "desc"), FIELD(Id, "id"), FIELD(Name, "name"), FIELD(Partner, "partner"))
};

struct ProductRedeemed : RecordOf<ProductRedeemed> {
    QString CampaignCode;
    QString RedemptionCode;
    QString VoucherCode;

    RECORD(
        FIELD(CampaignCode, "campaignCode"),
        FIELD(RedemptionCode, "redemptionCode"),
        FIELD(VoucherCode, "voucherCode")
    )
};

struct ProductTrial : RecordOf<ProductTrial> {
    QString Duration;

    RECORD(FIELD(Duration, "duration"))
};

struct SubscriptionProduct : RecordOf<SubscriptionProduct> {
    std::optional<bool> Bundle;
    std::optional<BundleType> BundleType;
    List<QString> CategoryCodes;
    std::optional<bool> EarlyAccess;
    List<Ref<ProductEntitlement>> Entitlements;
    qint64 Id = 0;
    QString Name;
    QString OfferId;
    QString PromotionId;
    Ref<ProductRedeemed> Redeemed;
    QString Sku;
    std::optional<SubscriptionPeriod> SubscriptionPeriod;
    Ref<ProductTrial> Trial;

    RECORD(
        FIELD(Bundle, "bundle", OmitNull),
        FIELD(BundleType, "bundleType"),
        FIELD(CategoryCodes, "categoryCodes"),
        FIELD(EarlyAccess, "earlyAccess", OmitNull),
        FIELD(Entitlements, "entitlements"),
        FIELD(Id, "id"),
        FIELD(Name, "name"),
        FIELD(OfferId, "offerId"),
        FIELD(PromotionId, "promotionId"),
        FIELD(Redeemed, "redeemed"),
        FIELD(Sku, "sku"),
        FIELD(SubscriptionPeriod, "subscriptionPeriod"),
        FIELD(Trial, "trial")
    )
};

struct SubscriptionSource : RecordOf<SubscriptionSource> {
    QString SourceProvider;
    QString SourceRef;
    QString SourceType;
    std::optional<SubscriptionType> SubType;

    RECORD(
        FIELD(SourceProvider, "sourceProvider"),
        FIELD(SourceRef, "sourceRef"),
        FIELD(SourceType, "sourceType"),
        FIELD(SubType, "subType")
    )
};

struct SubscriptionStacking : RecordOf<SubscriptionStacking> {
    List<QString> OverlappingSubscriptionProviders;
    bool PreviouslyStacked = false;
    QString PreviouslyStackedByProvider;
    std::optional<SubscriptionStackingStatus> Status;

    RECORD(
        FIELD(OverlappingSubscriptionProviders, "overlappingSubscriptionProviders"),
        FIELD(PreviouslyStacked, "previouslyStacked"),
        FIELD(PreviouslyStackedByProvider, "previouslyStackedByProvider"),
        FIELD(Status, "status")
    )
};

struct SubscriptionTerm : RecordOf<SubscriptionTerm> {
    std::optional<DateTime> ChurnedDate;
    std::optional<DateTime> ExpiryDate;
    std::optional<bool> IsFreeTrial;
    std::optional<DateTime> NextRenewalDate;
    std::optional<DateTime> PausedDate;
    std::optional<DateTime> PurchaseDate;
    std::optional<DateTime> StartDate;

    RECORD(
        FIELD(ChurnedDate, "churnedDate", OmitNull),
        FIELD(ExpiryDate, "expiryDate", OmitNull),
        FIELD(IsFreeTrial, "isFreeTrial", OmitNull),
        FIELD(NextRenewalDate, "nextRenewalDate", OmitNull),
        FIELD(PausedDate, "pausedDate", OmitNull),
        FIELD(PurchaseDate, "purchaseDate", OmitNull),
        FIELD(StartDate, "startDate", OmitNull)
    )
};

struct SubscriberSubscription : RecordOf<SubscriberSubscription> {
    Ref<SubscriptionCancellation> Cancellation;
    QString GroupId;
    QString Id;
    bool IsEntitled = false;
    QString Partner;
    std::optional<SubscriptionPaymentProvider> PaymentProvider;
    Ref<SubscriptionProduct> Product;
    Ref<SubscriptionSource> Source;
    Ref<SubscriptionStacking> Stacking;
    SubscriptionState State{};
    Ref<SubscriptionTerm> Term;

    RECORD(
        FIELD(Cancellation, "cancellation"),
        FIELD(GroupId, "groupId"),
        FIELD(Id, "id"),
        FIELD(IsEntitled, "isEntitled"),
        FIELD(Partner, "partner"),
        FIELD(PaymentProvider, "paymentProvider"),
        FIELD(Product, "product"),
        FIELD(Source, "source"),
        FIELD(Stacking, "stacking"),
        FIELD(State, "state"),
        FIELD(Term, "term")
    )
};

struct Subscriber : RecordOf<Subscriber> {
    bool DoubleBilled = false;
    List<QString> DoubleBilledProviders;
    bool OverlappingSubscription = false;
    SubscriberStatus SubscriberStatus{};
    std::optional<SubscriptionAtRisk> SubscriptionAtRisk;
    List<Ref<SubscriberSubscription>> Subscriptions;

    RECORD(
        FIELD(DoubleBilled, "doubleBilled"),
        FIELD(DoubleBilledProviders, "doubleBilledProviders"),
        FIELD(OverlappingSubscription, "overlappingSubscription"),
        FIELD(SubscriberStatus, "subscriberStatus"),
        FIELD(SubscriptionAtRisk, "subscriptionAtRisk"),
        FIELD(Subscriptions, "subscriptions")
    )
};

} // namespace Kest::Sdk::Orchestration::Models
