#pragma once
// Payment methods. Answers always fill the common PaymentMethod, whatever its kind.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk::Orchestration::Models {

ENUM(PaymentMethodUsage, Multi_use, Single_use)
WIRE(PaymentMethodUsage, "multi_use", "single_use")

struct PaymentMethod : RecordOf<PaymentMethod> {
    QString Partner;
    QString PaymentMethodId;
    QString Type;
    QString WalletId;

    RECORD(
        FIELD(Partner, "partner"),
        FIELD(PaymentMethodId, "paymentMethodId"),
        FIELD(Type, "type"),
        FIELD(WalletId, "walletId")
    )
};

struct BillingAddress : RecordOf<BillingAddress> {
    QString City;
    QString Country;
    QString Line1;
    QString Line2;
    QString PostalCode;
    QString State;

    RECORD(
        FIELD(City, "city"),
        FIELD(Country, "country"),
        FIELD(Line1, "line1"),
        FIELD(Line2, "line2"),
        FIELD(PostalCode, "postalCode"),
        FIELD(State, "state")
    )
};

struct Metadata : RecordOf<Metadata> {
    bool IsTest = false;

    RECORD(FIELD(IsTest, "isTest"))
};

struct PaymentCard : RecordOf<PaymentCard, PaymentMethod> {
    QString AlternateName;
    Ref<BillingAddress> BillingAddress;
    QString Brand;
    QString CardType;
    QString Country;
    int ExpiryMonth = 0;
    int ExpiryYear = 0;
    QString FirstSix;
    QString IdentityId;
    bool IsCorporate = false;
    bool IsDefault = false;
    std::optional<bool> IsShared;
    QString Issuer;
    QString LastFour;
    Ref<Metadata> Metadata;
    QString OwnerFullName;
    QString SchemeTransactionIdentifier;
    PaymentMethodUsage Usage{};

    RECORD(
        FIELD(AlternateName, "alternateName"),
        FIELD(BillingAddress, "billingAddress"),
        FIELD(Brand, "brand"),
        FIELD(CardType, "cardType"),
        FIELD(Country, "country"),
        FIELD(ExpiryMonth, "expiryMonth"),
        FIELD(ExpiryYear, "expiryYear"),
        FIELD(FirstSix, "firstSix"),
        FIELD(IdentityId, "identityId"),
        FIELD(IsCorporate, "isCorporate"),
        FIELD(IsDefault, "isDefault"),
        FIELD(IsShared, "isShared", OmitNull),
        FIELD(Issuer, "issuer"),
        FIELD(LastFour, "lastFour"),
        FIELD(Metadata, "metadata"),
        FIELD(OwnerFullName, "ownerFullName"),
        FIELD(SchemeTransactionIdentifier, "schemeTransactionIdentifier"),
        FIELD(Usage, "usage")
    )
};

struct PayerName : RecordOf<PayerName> {
    QString FirstName;
    QString LastName;
    QString MiddleName;
    QString Suffix;

    RECORD(
        FIELD(FirstName, "firstName"),
        FIELD(LastName, "lastName"),
        FIELD(MiddleName, "middleName"),
        FIELD(Suffix, "suffix")
    )
};

struct PayerInfo : RecordOf<PayerInfo> {
    QString Payer;
    QString PayerCountry;
    QString PayerId;
    Ref<PayerName> PayerName;

    RECORD(
        FIELD(Payer, "payer"),
        FIELD(PayerCountry, "payerCountry"),
        FIELD(PayerId, "payerId"),
        FIELD(PayerName, "payerName")
    )
};

struct PayPalExpress : RecordOf<PayPalExpress, PaymentMethod> {
    Ref<BillingAddress> BillingAddress;
    QString IdentityId;
    bool IsDefault = false;
    std::optional<bool> IsShared;
    Ref<Metadata> Metadata;
    Ref<PayerInfo> PayerInfo;
    PaymentMethodUsage Usage{};

    RECORD(
        FIELD(BillingAddress, "billingAddress"),
        FIELD(IdentityId, "identityId"),
        FIELD(IsDefault, "isDefault"),
        FIELD(IsShared, "isShared", OmitNull),
        FIELD(Metadata, "metadata"),
        FIELD(PayerInfo, "payerInfo"),
        FIELD(Usage, "usage")
    )
};

struct CountryOnlyBillingAddress : RecordOf<CountryOnlyBillingAddress> {
    QString Country;

    RECORD(FIELD(Country, "country"))
};

struct IDealPayment : RecordOf<IDealPayment, PaymentMethod> {
    QString BankName;
    Ref<CountryOnlyBillingAddress> BillingAddress;
    bool IsDefault = false;
    std::optional<bool> IsShared;
    Ref<Metadata> Metadata;
    QString OrderCode;
    QString ShopperBankCode;
    PaymentMethodUsage Usage{};

    RECORD(
        FIELD(BankName, "bankName"),
        FIELD(BillingAddress, "billingAddress"),
        FIELD(IsDefault, "isDefault"),
        FIELD(IsShared, "isShared", OmitNull),
        FIELD(Metadata, "metadata"),
        FIELD(OrderCode, "orderCode"),
        FIELD(ShopperBankCode, "shopperBankCode"),
        FIELD(Usage, "usage")
    )
};

struct QuillonRewards : RecordOf<QuillonRewards, PaymentMethod> {
    QString Country;
    QString Issuer;
    QString MaskedCard;
    Ref<Metadata> Metadata;

    RECORD(
        FIELD(Country, "country"),
        FIELD(Issuer, "issuer"),
        FIELD(MaskedCard, "maskedCard"),
        FIELD(Metadata, "metadata")
    )
};

struct KlarnaPayment : RecordOf<KlarnaPayment, PaymentMethod> {
    Ref<CountryOnlyBillingAddress> BillingAddress;
    QString CustomerToken;
    QString Fingerprint;
    bool IsDefault = false;
    std::optional<bool> IsShared;
    QString OrderCode;
    QString PaymentCountry;
    PaymentMethodUsage Usage{};

    RECORD(
        FIELD(BillingAddress, "billingAddress"),
        FIELD(CustomerToken, "customerToken", Secret),
        FIELD(Fingerprint, "fingerprint"),
        FIELD(IsDefault, "isDefault"),
        FIELD(IsShared, "isShared", OmitNull),
        FIELD(OrderCode, "orderCode"),
        FIELD(PaymentCountry, "paymentCountry"),
        FIELD(Usage, "usage")
    )
};

struct MercadoPagoPayerInfo : RecordOf<MercadoPagoPayerInfo> {
    QString Payer;
    QString PayerCountry;
    QString PayerId;
    Ref<PayerName> PayerName;

    RECORD(
        FIELD(Payer, "payer"),
        FIELD(PayerCountry, "payerCountry"),
        FIELD(PayerId, "payerId"),
        FIELD(PayerName, "payerName")
    )
};

struct MercadoPagoPayment : RecordOf<MercadoPagoPayment, PaymentMethod> {
    Ref<BillingAddress> BillingAddress;
    QString IdentityId;
    bool IsDefault = false;
    std::optional<bool> IsShared;
    Ref<MercadoPagoPayerInfo> MercadoPagoPayerInfo;
    Ref<Metadata> Metadata;
    QString OrderCode;
    PaymentMethodUsage Usage{};

    RECORD(
        FIELD(BillingAddress, "billingAddress"),
        FIELD(IdentityId, "identityId"),
        FIELD(IsDefault, "isDefault"),
        FIELD(IsShared, "isShared", OmitNull),
        FIELD(MercadoPagoPayerInfo, "mercadoPagoPayerInfo"),
        FIELD(Metadata, "metadata"),
        FIELD(OrderCode, "orderCode"),
        FIELD(Usage, "usage")
    )
};

} // namespace Kest::Sdk::Orchestration::Models
