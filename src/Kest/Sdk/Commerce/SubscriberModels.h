/*
 * Holds an answer about a subscriber as records that pair each member with its JSON key.
 * SubscriberInfo is the root: it lists Subscription records, and each of those refers to a source,
 * a product and a term and, where given, to a cancellation and stacking. A status, state or other
 * enumerated text that is new becomes Other, either through FALLBACK for the whole enumeration or
 * through Fallback on the one member. Which parts must be present is checked in
 * SubscriptionApi.cpp and not here, so a record built by hand can still hold null references.
 */
#pragma once
// Where a subscriber stands, with the terms of each subscription.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk::Subscription::Subscriber {

// clang-format off
ENUM(SubscriberStatus, Other, Active, Grace, Hold, Cancelled, Paused, Churned)
WIRE(SubscriberStatus, "Other", "ACTIVE", "GRACE", "HOLD", "CANCELLED", "PAUSED", "CHURNED")
FALLBACK(SubscriberStatus, Other)

ENUM(SubscriptionState, Other, Active, Grace, Hold, Cancelled, Paused, Churned)
WIRE(SubscriptionState, "Other", "ACTIVE", "GRACE", "HOLD", "CANCELLED", "PAUSED", "CHURNED")
FALLBACK(SubscriptionState, Other)

// Members of these four are absent when the service says nothing, and Other for a text that is new.
ENUM(RiskState, Other, Grace, Hold, Cancelled)
WIRE(RiskState, "Other", "GRACE", "HOLD", "CANCELLED")

ENUM(SubscriberPeriod, Other, Monthly, Annual, MultiAnnual)
WIRE(SubscriberPeriod, "Other", "MONTHLY", "ANNUAL", "MULTI_ANNUAL")

ENUM(CancellationType, Other, VoluntaryCancel, InvoluntaryCancel, AutoCancel, AbuseRevocation, Unknown)
WIRE(CancellationType, "Other", "VOLUNTARY_CANCEL", "INVOLUNTARY_CANCEL", "AUTO_CANCEL", "ABUSE_REVOCATION",
    "UNKNOWN")

ENUM(StackingStatus, Other, DoubleBilled, Discounted, Stacked)
WIRE(StackingStatus, "Other", "DOUBLE_BILLED", "DISCOUNTED", "STACKED")
// clang-format on

struct SubscriptionSource : RecordOf<SubscriptionSource> {
    QString SourceType;
    QString SourceProvider;
    QString SourceRef;
    // Stays plain text, whereas SubscriptionSource in SubscriptionModels.h reads its "subType"
    // into an enumeration; a new value therefore arrives here unchanged instead of as Other.
    QString SubType;

    RECORD(
        FIELD(SourceType, "sourceType"),
        FIELD(SourceProvider, "sourceProvider"),
        FIELD(SourceRef, "sourceRef"),
        FIELD(SubType, "subType")
    )
};

struct ProductEntitlement : RecordOf<ProductEntitlement> {
    qint64 Id = 0;
    QString Name;
    QString Desc;
    QString Partner;

    RECORD(FIELD(Id, "id"), FIELD(Name, "name"), FIELD(Desc, "desc"), FIELD(Partner, "partner"))
};

struct Redeemed : RecordOf<Redeemed> {
    QString CampaignCode;
    QString RedemptionCode;
    QString VoucherCode;

    RECORD(
        FIELD(CampaignCode, "campaignCode"),
        FIELD(RedemptionCode, "redemptionCode"),
        FIELD(VoucherCode, "voucherCode")
    )
};

struct Trial : RecordOf<Trial> {
    QString Duration;

    RECORD(FIELD(Duration, "duration"))
};

struct Product : RecordOf<Product> {
    QString Sku;
    qint64 Id = 0;
    QString Name;
    // CheckTerms refuses an answer in which this list is missing, because it is the one part of a
    // product that must be there. The other lists and references of a product are not checked and
    // can be null.
    List<Ref<ProductEntitlement>> Entitlements;
    List<QString> CategoryCodes;
    // The type is written with its namespace because the member has the same name; unqualified,
    // the name would change its meaning within the struct.
    Ref<Subscriber::Redeemed> Redeemed;
    std::optional<bool> Bundle;
    // Absent and Other differ: no "subscriptionPeriod" leaves this empty, while a text outside the
    // WIRE list gives SubscriberPeriod::Other.
    std::optional<SubscriberPeriod> SubscriptionPeriod;
    std::optional<bool> EarlyAccess;
    Ref<Subscriber::Trial> Trial;

    RECORD(
        FIELD(Sku, "sku"),
        FIELD(Id, "id"),
        FIELD(Name, "name"),
        FIELD(Entitlements, "entitlements"),
        FIELD(CategoryCodes, "categoryCodes"),
        FIELD(Redeemed, "redeemed"),
        FIELD(Bundle, "bundle"),
        FIELD(SubscriptionPeriod, "subscriptionPeriod", Fallback(SubscriberPeriod::Other)),
        FIELD(EarlyAccess, "earlyAccess"),
        FIELD(Trial, "trial")
    )
};

struct Term : RecordOf<Term> {
    // Each date is optional, so test it before use; CheckTerms asks for the Term itself but for
    // none of its members.
    std::optional<DateTime> PurchasedDate;
    std::optional<DateTime> StartDate;
    std::optional<DateTime> ExpiryDate;
    std::optional<DateTime> NextRenewalDate;
    std::optional<DateTime> PausedDate;
    std::optional<DateTime> ChurnedDate;
    std::optional<bool> IsFreeTrial;

    RECORD(
        FIELD(PurchasedDate, "purchasedDate"),
        FIELD(StartDate, "startDate"),
        FIELD(ExpiryDate, "expiryDate"),
        FIELD(NextRenewalDate, "nextRenewalDate"),
        FIELD(PausedDate, "pausedDate"),
        FIELD(ChurnedDate, "churnedDate"),
        FIELD(IsFreeTrial, "isFreeTrial")
    )
};

struct Cancellation : RecordOf<Cancellation> {
    std::optional<Subscriber::CancellationType> CancellationType;

    RECORD(FIELD(CancellationType, "type", Fallback(Subscriber::CancellationType::Other)))
};

struct Stacking : RecordOf<Stacking> {
    // Empty when the service gives no status, unlike PreviouslyStacked below, where a missing
    // value and false look the same.
    std::optional<StackingStatus> Status;
    List<QString> OverlappingSubscriptionProviders;
    bool PreviouslyStacked = false;
    QString PreviouslyStackedByProvider;

    RECORD(
        FIELD(Status, "status", Fallback(StackingStatus::Other)),
        FIELD(OverlappingSubscriptionProviders, "overlappingSubscriptionProviders"),
        FIELD(PreviouslyStacked, "previouslyStacked"),
        FIELD(PreviouslyStackedByProvider, "previouslyStackedByProvider")
    )
};

// Source, Product and Term are never absent.
struct Subscription : RecordOf<Subscription> {
    QString Id;
    QString GroupId;
    // Other stands both for a state that the answer leaves out and, through FALLBACK, for one that
    // is new, so the two cannot be told apart here.
    SubscriptionState State = SubscriptionState::Other;
    QString Partner;
    QString PaymentProvider;
    bool IsEntitled = false;
    Ref<SubscriptionSource> Source;
    Ref<Subscriber::Product> Product;
    Ref<Subscriber::Term> Term;
    // Cancellation and Stacking are not covered by CheckTerms and are null when the answer lacks
    // them, so test them before use.
    Ref<Subscriber::Cancellation> Cancellation;
    Ref<Subscriber::Stacking> Stacking;

    RECORD(
        FIELD(Id, "id"),
        FIELD(GroupId, "groupId"),
        FIELD(State, "state"),
        FIELD(Partner, "partner"),
        FIELD(PaymentProvider, "paymentProvider"),
        FIELD(IsEntitled, "isEntitled"),
        FIELD(Source, "source"),
        FIELD(Product, "product"),
        FIELD(Term, "term"),
        FIELD(Cancellation, "cancellation"),
        FIELD(Stacking, "stacking")
    )
};

struct SubscriberInfo : RecordOf<SubscriberInfo> {
    Subscriber::SubscriberStatus SubscriberStatus = Subscriber::SubscriberStatus::Other;
    // Empty when the service reports no risk. A new text such as "NEW" gives RiskState::Other, so
    // a value being present does not mean that it is one of the named risks.
    std::optional<RiskState> SubscriptionAtRisk;
    bool OverlappingSubscription = false;
    bool DoubleBilled = false;
    List<QString> DoubleBilledProviders;
    // CheckSubscriber refuses an answer without this list or with a null entry in it; an empty
    // list passes.
    List<Ref<Subscription>> Subscriptions;

    RECORD(
        FIELD(SubscriberStatus, "subscriberStatus"),
        FIELD(SubscriptionAtRisk, "subscriptionAtRisk", Fallback(RiskState::Other)),
        FIELD(OverlappingSubscription, "overlappingSubscription"),
        FIELD(DoubleBilled, "doubleBilled"),
        FIELD(DoubleBilledProviders, "doubleBilledProviders"),
        FIELD(Subscriptions, "subscriptions")
    )
};

} // namespace Kest::Sdk::Subscription::Subscriber
