/*
 * Describes subscriptions as records whose members are bound to JSON keys, with the enumerations
 * and known texts that go with them. A Subscription refers to its products, source and status and,
 * where given, to an offer, a free trial and a cancellation. Missing keys leave the defaults
 * written at the members, so those defaults are part of how an answer is understood. Enumerations
 * with FALLBACK accept new texts, while source types and providers stay plain text with constants
 * to compare against. SubscriptionApi.cpp checks the parts that must be present after reading.
 */
#pragma once
// The subscriptions of an account or a device. SubscriberModels.h has the service's newer view of them.

#include "Kest/Sdk/Account/AccountModels.h"
#include "Kest/Sdk/Errors/ErrorReason.h"

namespace Kest::Sdk::Subscription {

// clang-format off
ENUM(SubscriptionStatusType, Subscribed, Unsubscribed)
WIRE(SubscriptionStatusType, "SUBSCRIBED", "UNSUBSCRIBED")

ENUM(SubscriptionStatusSubType, None, Other, PendingVoluntaryCancel, PendingInvoluntaryCancel, VoluntaryCancel,
    InvoluntaryCancel, Lapsed)
WIRE(SubscriptionStatusSubType, "None", "Other", "PENDING_VOLUNTARY_CANCEL", "PENDING_INVOLUNTARY_CANCEL",
    "VOLUNTARY_CANCEL", "INVOLUNTARY_CANCEL", "LAPSED")
FALLBACK(SubscriptionStatusSubType, Other)

ENUM(CancellationReason, Other, VoluntaryCancel, InvoluntaryCancel, UnknownCancel, AbuseRevocation, PlanSwitched)
WIRE(CancellationReason, "Other", "VOLUNTARY_CANCEL", "INVOLUNTARY_CANCEL", "UNKNOWN_CANCEL", "ABUSE_REVOCATION",
    "PLAN_SWITCHED")
FALLBACK(CancellationReason, Other)

ENUM(CancellationStatus, None, Other, Grace, BillingHold)
WIRE(CancellationStatus, "None", "Other", "GRACE", "BILLING_HOLD")
FALLBACK(CancellationStatus, Other)

ENUM(SubscriptionFreeTrialStatus, Unknown, Active, Inactive)
WIRE(SubscriptionFreeTrialStatus, "UNKNOWN", "ACTIVE", "INACTIVE")
FALLBACK(SubscriptionFreeTrialStatus, Unknown)

// The last three are ordinary payments, which count as None.
ENUM(SubscriptionSourceSubType, None, Other, GiftSubscription, GiftCard, Paid, PromoRedemption, Compensation,
    Temporary, Initial = 0, Recurring = 0, PlanSwitched = 0)
WIRE(SubscriptionSourceSubType, "None", "Other", "GIFT_SUB", "GIFT_CARD", "PAID", "PROMO_REDEMPTION", "COMP",
    "TEMP", "INITIAL", "RECURRING", "PLAN_SWITCHED")
FALLBACK(SubscriptionSourceSubType, Other)

ENUM(ExpirationType, Unknown, Expiration, NoExpiration)
WIRE(ExpirationType, "UNKNOWN", "EXPIRY", "NO_EXPIRY")

ENUM(SubscriptionType, KestIdentity, Bearer, ExternalIdentity)
WIRE(SubscriptionType, "KEST_IDENTITY", "BEARER", "EXTERNAL_IDENTITY")

ENUM(ProductStatus, Unknown, Available, Unavailable)
WIRE(ProductStatus, "UNKNOWN", "AVAILABLE", "UNAVAILABLE")

ENUM(BundleStatus, Bundle, NotBundle, Unknown)
// clang-format on

using ProductError = ErrorReason; // "product.unavailable", "product.unknown"

struct ProductRule : RecordOf<ProductRule> {
    QString Id;
    QString Description;

    RECORD(FIELD(Id, "id"), FIELD(Description, "description"))
};

struct ProductEntitlement : RecordOf<ProductEntitlement> {
    qint64 Id = 0;
    QString Description;
    // Both Name and Description are unchecked and can be null; the key of the latter is the short
    // "desc", while ProductRule uses "description".
    QString Name;
    QString Partner;

    RECORD(FIELD(Id, "id"), FIELD(Description, "desc"), FIELD(Name, "name"), FIELD(Partner, "partner"))
};

struct Product : RecordOf<Product> {
    qint64 Id = 0;
    QString Sku;
    // Null for a product without an error, so test it before reading the code.
    Ref<ProductError> Error;
    QString Name;
    QString Partner;
    // Starts as an empty list and not as null, because CheckSubscription does not ask for
    // entitlements: a product read from {} can still be walked by a loop.
    List<Ref<ProductEntitlement>> Entitlements = List<Ref<ProductEntitlement>>::Empty();
    Ref<ProductRule> Rule;
    // Unknown when the answer has no status. There is no FALLBACK for ProductStatus, so a new text
    // is not turned into Unknown.
    ProductStatus Status = ProductStatus::Unknown;
    List<QString> CategoryCodes;

    RECORD(
        FIELD(Id, "id"),
        FIELD(Sku, "sku"),
        FIELD(Error, "error"),
        FIELD(Name, "name"),
        FIELD(Partner, "partner"),
        FIELD(Entitlements, "productEntitlements", SkipNull),
        FIELD(Rule, "rule"),
        FIELD(Status, "status"),
        FIELD(CategoryCodes, "categoryCodes")
    )
};

struct SubscriptionSource : RecordOf<SubscriptionSource> {
    QString Provider;
    QString Reference;
    // None covers a missing subtype as well as ordinary payments. "RECURRING" has the value 0 and
    // so compares equal to None, "GIFT_SUB" gives GiftSubscription, and a new text gives Other.
    SubscriptionSourceSubType SubType = SubscriptionSourceSubType::None;
    // Text and not an enumeration, so a type that is new is kept as it came;
    // SubscriptionSourceTypeKnownValues has the familiar ones.
    QString SourceType;

    RECORD(
        FIELD(Provider, "provider"),
        FIELD(Reference, "ref"),
        FIELD(SubType, "subType"),
        FIELD(SourceType, "type")
    )
};

struct SubscriptionOffer : RecordOf<SubscriptionOffer> {
    QString CampaignCode;
    QString VoucherCode;

    RECORD(FIELD(CampaignCode, "campaignCode"), FIELD(VoucherCode, "voucherCode"))
};

struct SubscriptionFreeTrial : RecordOf<SubscriptionFreeTrial> {
    // Unknown for a missing status and, through FALLBACK, for a new one, so neither passes for an
    // active or an ended trial.
    SubscriptionFreeTrialStatus Status = SubscriptionFreeTrialStatus::Unknown;
    std::optional<DateTime> EndDate;

    RECORD(FIELD(Status, "status"), FIELD(EndDate, "endDate"))
};

struct SubscriptionStatus : RecordOf<SubscriptionStatus> {
    // An answer with "status": {} reads as Subscribed. This enumeration has no FALLBACK, so
    // "type": "NEW" makes the whole answer fail and does not pass for either of the two values.
    SubscriptionStatusType StatusType = SubscriptionStatusType::Subscribed;
    SubscriptionStatusSubType SubType = SubscriptionStatusSubType::None;

    RECORD(FIELD(StatusType, "type"), FIELD(SubType, "subType"))
};

struct SubscriptionCancellation : RecordOf<SubscriptionCancellation> {
    // Other is both the default and the fallback, so it does not show whether the service gave a
    // reason; Status below does keep None for missing and Other for new.
    CancellationReason Reason = CancellationReason::Other;
    CancellationStatus Status = CancellationStatus::None;

    RECORD(FIELD(Reason, "reason"), FIELD(Status, "status"))
};

// Products, Source and Status are never absent.
struct Subscription : RecordOf<Subscription> {
    QString Id;
    // Null when the subscription is not bound to an account; IsBoundToAccount relies on null and
    // not on emptiness.
    QString AccountId;
    QString DeviceId;
    QString ExternalIdentity;
    bool IsActive = false;
    // CheckSubscription refuses a missing list and null entries but lets an empty list through, so
    // test the size before taking the first product.
    List<Ref<Product>> Products;
    Ref<SubscriptionSource> Source;
    Ref<SubscriptionStatus> Status;
    // The empty braces give the value 0, the first enumerator, so an answer without "type" reads
    // as KestIdentity. The name starts from Sdk because inside this struct Subscription means the
    // struct and not the namespace.
    Sdk::Subscription::SubscriptionType SubscriptionType = {};
    Sdk::Subscription::ExpirationType ExpirationType = {};
    std::optional<DateTime> StartDate;
    std::optional<DateTime> PurchaseDate;
    std::optional<DateTime> NextRenewalDate;
    std::optional<DateTime> ExpirationDate;
    std::optional<DateTime> LastSyncDate;
    // Three states in one member: absent, true and false. Bundle() turns them into a BundleStatus.
    std::optional<bool> IsBundle;
    std::optional<bool> EarlyAccess;
    // Offer, FreeTrial and SubscriptionCancellation are not among the checked parts and can be
    // null.
    Ref<SubscriptionOffer> Offer;
    Ref<SubscriptionFreeTrial> FreeTrial;
    Ref<Sdk::Subscription::SubscriptionCancellation> SubscriptionCancellation;
    QString PaymentProvider;

    // The first condition asks whether there is a value and the second what it is: absent gives
    // Unknown, true gives Bundle and false gives NotBundle.
    BundleStatus Bundle() const {
        return !IsBundle ? BundleStatus::Unknown : *IsBundle ? BundleStatus::Bundle : BundleStatus::NotBundle;
    }
    // Tests for null, so a device id that is empty but not null still counts as bound.
    bool IsBoundToDevice() const { return !DeviceId.isNull(); }
    bool IsBoundToAccount() const { return !AccountId.isNull(); }
    // The null test has to come first: Qt treats a null QString and an empty one as equal, so
    // without it an unbound subscription would match an account whose id is empty.
    bool IsBoundToAccount(const Account::Account& account) const {
        return IsBoundToAccount() && AccountId == account.AccountId;
    }

    // The keys are the service's and do not follow the member names: SubscriptionType is "type",
    // IsBundle is "bundle", and ExpirationType is "expiryType" although ExpirationDate is
    // "expirationDate". A member can be renamed freely, its key cannot.
    RECORD(
        FIELD(Id, "id"),
        FIELD(AccountId, "accountId"),
        FIELD(DeviceId, "deviceId"),
        FIELD(ExternalIdentity, "externalIdentity"),
        FIELD(IsActive, "isActive"),
        FIELD(Products, "products"),
        FIELD(Source, "source"),
        FIELD(Status, "status"),
        FIELD(SubscriptionType, "type"),
        FIELD(ExpirationType, "expiryType"),
        FIELD(StartDate, "startDate"),
        FIELD(PurchaseDate, "purchaseDate"),
        FIELD(NextRenewalDate, "nextRenewalDate"),
        FIELD(ExpirationDate, "expirationDate"),
        FIELD(LastSyncDate, "lastSyncDate"),
        FIELD(IsBundle, "bundle"),
        FIELD(EarlyAccess, "earlyAccess"),
        FIELD(Offer, "offer"),
        FIELD(FreeTrial, "freeTrial"),
        FIELD(SubscriptionCancellation, "cancellation"),
        FIELD(PaymentProvider, "paymentProvider")
    )
};

namespace SubscriptionSourceTypeKnownValues {
// Constants and not an ENUM, since the source type is kept as text and may hold a value that is
// not listed.
inline constexpr char DirectToConsumer[] = "D2C";
inline constexpr char InAppPurchase[] = "IAP";
inline constexpr char External[] = "EXT";
inline constexpr char CustomerServiceTool[] = "CST";
inline constexpr char Operations[] = "OPS";
inline constexpr char MVPD[] = "MVPD";
} // namespace SubscriptionSourceTypeKnownValues

namespace SubscriptionSourceProviderKnownValues {
inline constexpr char Kesttech[] = "KESTTECH";
inline constexpr char Apple[] = "APPLE";
inline constexpr char Google[] = "GOOGLE";
inline constexpr char Amazon[] = "AMAZON";
inline constexpr char Samsung[] = "SAMSUNG";
inline constexpr char Roku[] = "ROKU";
inline constexpr char Varneo[] = "VARNEO";
inline constexpr char Verizon[] = "VERIZON";
inline constexpr char NoPayment[] = "NO_PAYMENT";
inline constexpr char Canal[] = "CANAL";
inline constexpr char Free[] = "FREE";
inline constexpr char Bouygues[] = "BOUYGUES";
inline constexpr char SkyUK[] = "SKYUK";
// The text has one letter fewer than the constant's name. Compare with the constant, as the name
// in capitals would not match.
inline constexpr char Moviestar[] = "MOVISTAR";
inline constexpr char TelecomItalia[] = "TIM";
inline constexpr char Orange[] = "ORANGE";
inline constexpr char DeutscheTelekom[] = "DETELEKOM";
inline constexpr char Sfr[] = "SFR";
inline constexpr char O2[] = "O2";
} // namespace SubscriptionSourceProviderKnownValues

namespace SubscriptionPaymentPeriodKnownValues {
inline constexpr char Year[] = "YEAR";
inline constexpr char Month[] = "MONTH";
inline constexpr char Day[] = "DAY";
inline constexpr char Season[] = "SEASON";
} // namespace SubscriptionPaymentPeriodKnownValues

} // namespace Kest::Sdk::Subscription
