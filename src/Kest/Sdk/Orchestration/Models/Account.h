#pragma once
// Accounts. Both brands have the same members.

#include "Payment.h"
#include "Profile.h"
#include "Subscription.h"

namespace Kest::Sdk::Orchestration::Models {

struct AccountIdentity : RecordOf<AccountIdentity> {
    QString IdentityId;
    QString ProviderId;

    RECORD(FIELD(IdentityId, "identityId"), FIELD(ProviderId, "providerId"))
};

struct AccountBlocks : RecordOf<AccountBlocks> {
    QString Expiry;
    QString Reason;

    RECORD(FIELD(Expiry, "expiry"), FIELD(Reason, "reason"))
};

struct DataElements : RecordOf<DataElements> {
    QString Name;
    QString Value;

    RECORD(FIELD(Name, "name"), FIELD(Value, "value"))
};

struct Purposes : RecordOf<Purposes> {
    QString ConsentDate;
    QString FirstTransactionDate;
    QString Id;
    QString LastTransactionCollectionPointId;
    std::optional<int> LastTransactionCollectionPointVersion;
    QString LastTransactionDate;
    QString Name;
    QString Status;
    std::optional<int> TotalTransactionCount;
    std::optional<int> Version;

    RECORD(
        FIELD(ConsentDate, "consentDate"),
        FIELD(FirstTransactionDate, "firstTransactionDate"),
        FIELD(Id, "id"),
        FIELD(LastTransactionCollectionPointId, "lastTransactionCollectionPointId"),
        FIELD(LastTransactionCollectionPointVersion, "lastTransactionCollectionPointVersion", OmitNull),
        FIELD(LastTransactionDate, "lastTransactionDate"),
        FIELD(Name, "name"),
        FIELD(Status, "status"),
        FIELD(TotalTransactionCount, "totalTransactionCount", OmitNull),
        FIELD(Version, "version", OmitNull)
    )
};

struct ConsentPreferences : RecordOf<ConsentPreferences> {
    List<Ref<DataElements>> DataElements;
    QString Id;
    QString Identifier;
    List<Ref<Purposes>> Purposes;

    RECORD(
        FIELD(DataElements, "dataElements"),
        FIELD(Id, "id"),
        FIELD(Identifier, "identifier"),
        FIELD(Purposes, "purposes")
    )
};

struct Manual : RecordOf<Manual> {
    QString Country;

    RECORD(FIELD(Country, "country"))
};

struct Purchase : RecordOf<Purchase> {
    QString Country;
    QString Source;

    RECORD(FIELD(Country, "country"), FIELD(Source, "source"))
};

struct GeoIp : RecordOf<GeoIp> {
    QString Country;

    RECORD(FIELD(Country, "country"))
};

struct Registration : RecordOf<Registration> {
    Ref<GeoIp> GeoIp;

    RECORD(FIELD(GeoIp, "geoIp"))
};

struct Locations : RecordOf<Locations> {
    Ref<Manual> Manual;
    Ref<Purchase> Purchase;
    Ref<Registration> Registration;

    RECORD(FIELD(Manual, "manual"), FIELD(Purchase, "purchase"), FIELD(Registration, "registration"))
};

struct AccountAttributes : RecordOf<AccountAttributes> {
    List<Ref<AccountBlocks>> Blocks;
    Ref<ConsentPreferences> ConsentPreferences;
    QString PryxIdentityCreatedAt;
    QString Email;
    std::optional<bool> EmailVerified;
    std::optional<bool> FirstProfileLumraOnboarded;
    QString LastSecurityFlaggedAt;
    Ref<Locations> Locations;
    QString PinEntryExpiresAt;
    std::optional<bool> SecurityFlagged;
    List<QString> Tags;
    QString TaxId;
    std::optional<bool> UserVerified;

    RECORD(
        FIELD(Blocks, "blocks"),
        FIELD(ConsentPreferences, "consentPreferences"),
        FIELD(PryxIdentityCreatedAt, "pryxIdentityCreatedAt"),
        FIELD(Email, "email"),
        FIELD(EmailVerified, "emailVerified", OmitNull),
        FIELD(FirstProfileLumraOnboarded, "firstProfileLumraOnboarded", OmitNull),
        FIELD(LastSecurityFlaggedAt, "lastSecurityFlaggedAt"),
        FIELD(Locations, "locations"),
        FIELD(PinEntryExpiresAt, "pinEntryExpiresAt"),
        FIELD(SecurityFlagged, "securityFlagged", OmitNull),
        FIELD(Tags, "tags"),
        FIELD(TaxId, "taxId"),
        FIELD(UserVerified, "userVerified", OmitNull)
    )
};

struct AccountParentalControls : RecordOf<AccountParentalControls> {
    std::optional<bool> IsProfileCreationProtected;

    RECORD(FIELD(IsProfileCreationProtected, "isProfileCreationProtected", OmitNull))
};

struct AccountLumra : RecordOf<AccountLumra> {
    bool IsOnboarded = false; // to the second brand

    RECORD(FIELD(IsOnboarded, "isOnboarded"))
};

struct AccountFlows : RecordOf<AccountFlows> {
    Ref<AccountLumra> Lumra;

    RECORD(FIELD(Lumra, "lumra"))
};

struct Account : RecordOf<Account> {
    Ref<Profile> ActiveProfile;
    QString Id;
    List<Ref<AccountIdentity>> Identities;
    List<Ref<Profile>> Profiles;
    Ref<AccountAttributes> Attributes;
    List<Ref<ProductSubscription>> Subscriptions;
    Ref<PaymentMethod> DefaultPaymentMethod;
    QString TaxId;
    Ref<AccountParentalControls> ParentalControls;
    Ref<AccountFlows> Flows;

    RECORD(
        FIELD(ActiveProfile, "activeProfile"),
        FIELD(Id, "id"),
        FIELD(Identities, "identities"),
        FIELD(Profiles, "profiles"),
        FIELD(Attributes, "attributes"),
        FIELD(Subscriptions, "subscriptions"),
        FIELD(DefaultPaymentMethod, "defaultPaymentMethod"),
        FIELD(TaxId, "taxId"),
        FIELD(ParentalControls, "parentalControls"),
        FIELD(Flows, "flows")
    )
};

using QuillonAccount = Account;
using LumraAccount = Account;

} // namespace Kest::Sdk::Orchestration::Models
