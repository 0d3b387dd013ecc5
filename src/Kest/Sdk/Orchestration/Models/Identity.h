#pragma once
// The e-mail log-in behind an account.

#include "Payment.h"
#include "Subscriber.h"

namespace Kest::Sdk::Orchestration::Models {

struct IdentityBlocks : RecordOf<IdentityBlocks> {
    QString Expiry;
    QString Reason;

    RECORD(FIELD(Expiry, "expiry"), FIELD(Reason, "reason"))
};

struct Email : RecordOf<Email> {
    std::optional<bool> AllowsOtherInformation;
    std::optional<bool> AllowsSpecialOffers;
    std::optional<bool> AllowsUpdates;
    std::optional<bool> DoubleOptInRequired;
    std::optional<bool> DoubleOptedIn;

    RECORD(
        FIELD(AllowsOtherInformation, "allowsOtherInformation", OmitNull),
        FIELD(AllowsSpecialOffers, "allowsSpecialOffers", OmitNull),
        FIELD(AllowsUpdates, "allowsUpdates", OmitNull),
        FIELD(DoubleOptInRequired, "doubleOptInRequired", OmitNull),
        FIELD(DoubleOptedIn, "doubleOptedIn", OmitNull)
    )
};

struct CommunicationSettings : RecordOf<CommunicationSettings> {
    Ref<Email> Email;

    RECORD(FIELD(Email, "email"))
};

struct QuillonPlus : RecordOf<QuillonPlus> {
    Ref<CommunicationSettings> CommunicationSettings;

    RECORD(FIELD(CommunicationSettings, "communicationSettings"))
};

struct TolvexPlus : RecordOf<TolvexPlus> {
    Ref<CommunicationSettings> CommunicationSettings;

    RECORD(FIELD(CommunicationSettings, "communicationSettings"))
};

struct MarketingPreferences : RecordOf<MarketingPreferences> {
    Ref<QuillonPlus> QuillonPlus;
    Ref<TolvexPlus> TolvexPlus;

    RECORD(FIELD(QuillonPlus, "quillonPlus"), FIELD(TolvexPlus, "tolvexPlus"))
};

struct IdentityAttributes : RecordOf<IdentityAttributes> {
    List<Ref<IdentityBlocks>> Blocks;
    QString CreatedAt;
    QString DateOfBirth;
    std::optional<bool> EmailVerified;
    QString LastSecurityFlaggedAt;
    List<QString> LegalAssertions;
    Ref<MarketingPreferences> MarketingPreferences;
    std::optional<bool> SecurityFlagged;
    QString Korid;
    QString TrustedDeviceId;

    RECORD(
        FIELD(Blocks, "blocks"),
        FIELD(CreatedAt, "createdAt"),
        FIELD(DateOfBirth, "dateOfBirth"),
        FIELD(EmailVerified, "emailVerified", OmitNull),
        FIELD(LastSecurityFlaggedAt, "lastSecurityFlaggedAt"),
        FIELD(LegalAssertions, "legalAssertions"),
        FIELD(MarketingPreferences, "marketingPreferences"),
        FIELD(SecurityFlagged, "securityFlagged", OmitNull),
        FIELD(Korid, "korid"),
        FIELD(TrustedDeviceId, "trustedDeviceId")
    )
};

struct IdentityMarketingPreferences : RecordOf<IdentityMarketingPreferences> {
    bool EligibleForOnboarding = false;
    bool IsOnboarded = false;

    RECORD(
        FIELD(EligibleForOnboarding, "eligibleForOnboarding", SkipNull),
        FIELD(IsOnboarded, "isOnboarded", SkipNull)
    )
};

struct IdentityFlows : RecordOf<IdentityFlows> {
    Ref<IdentityMarketingPreferences> MarketingPreferences;

    RECORD(FIELD(MarketingPreferences, "marketingPreferences"))
};

struct Identity : RecordOf<Identity> {
    Ref<IdentityAttributes> Attributes;
    Ref<PaymentMethod> DefaultPaymentMethod;
    QString Email;
    Ref<IdentityFlows> Flows;
    QString Id;
    Ref<Subscriber> Subscriber;

    RECORD(
        FIELD(Attributes, "attributes"),
        FIELD(DefaultPaymentMethod, "defaultPaymentMethod"),
        FIELD(Email, "email"),
        FIELD(Flows, "flows"),
        FIELD(Id, "id"),
        FIELD(Subscriber, "subscriber")
    )
};

} // namespace Kest::Sdk::Orchestration::Models
