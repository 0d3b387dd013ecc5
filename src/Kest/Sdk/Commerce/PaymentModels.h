#pragma once
// The payment methods that an account has stored.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk::Commerce {

ENUM(PaymentMethodType, PaymentCard, Other)
FALLBACK(PaymentMethodType, Other)

ENUM(PaymentCardType, Debit, Credit)
WIRE(PaymentCardType, "DEBIT", "CREDIT")

struct BillingAddress : RecordOf<BillingAddress> {
    QString City;
    QString Country;
    QString Line1;
    QString Line2;
    QString Line3;
    QString PostalCode;
    QString State;

    RECORD(
        FIELD(City, "city", OmitNull),
        FIELD(Country, "country"),
        FIELD(Line1, "line1", OmitNull),
        FIELD(Line2, "line2", OmitNull),
        FIELD(Line3, "line3", OmitNull),
        FIELD(PostalCode, "postalCode", OmitNull),
        FIELD(State, "state", OmitNull)
    )
};

// A card that is to be stored.
struct PaymentMethodInformation : RecordOf<PaymentMethodInformation> {
    QString CreditCardNumber; // travels beside the rest
    QString AlternateName;
    int ExpiryMonth = 0;
    int ExpiryYear = 0;
    QString OwnerFullName;
    bool IsDefault = true;
    Ref<Commerce::BillingAddress> BillingAddress;
    bool IsReusable = false;
    bool IsShared = false;

    RECORD(
        LOCAL(CreditCardNumber),
        FIELD(AlternateName, "alternateName"),
        FIELD(ExpiryMonth, "expiryMonth"),
        FIELD(ExpiryYear, "expiryYear"),
        FIELD(OwnerFullName, "ownerFullName"),
        FIELD(IsDefault, "isDefault"),
        FIELD(BillingAddress, "billingAddress"),
        LOCAL(IsReusable),
        FIELD(IsShared, "isShared")
    )
};

struct PaymentMethod : RecordOf<PaymentMethod> {
    Ref<Commerce::BillingAddress> BillingAddress; // may be absent
    bool IsDefault = false;
    QString PaymentMethodId;
    QString WalletId;
    PaymentMethodType Type = PaymentMethodType::Other;
    bool IsShared = false;

    RECORD(
        FIELD(BillingAddress, "billingAddress"),
        FIELD(IsDefault, "isDefault"),
        FIELD(PaymentMethodId, "paymentMethodId"),
        FIELD(WalletId, "walletId"),
        FIELD(Type, "type"),
        FIELD(IsShared, "isShared")
    )
};

struct CardPaymentMethod : RecordOf<CardPaymentMethod, PaymentMethod> {
    QString AlternateName;
    QString FirstSix;
    QString LastFour;
    QString Brand;
    PaymentCardType CardType = PaymentCardType::Debit;
    QString Country;
    int ExpiryMonth = 0;
    int ExpiryYear = 0;
    bool IsCorporate = false;
    QString Issuer;
    QString OwnerFullName;

    RECORD(
        FIELD(AlternateName, "alternateName"),
        FIELD(FirstSix, "firstSix", Secret),
        FIELD(LastFour, "lastFour", Secret),
        FIELD(Brand, "brand"),
        FIELD(CardType, "cardType"),
        FIELD(Country, "country"),
        FIELD(ExpiryMonth, "expiryMonth"),
        FIELD(ExpiryYear, "expiryYear"),
        FIELD(IsCorporate, "isCorporate"),
        FIELD(Issuer, "issuer"),
        FIELD(OwnerFullName, "ownerFullName")
    )
};

} // namespace Kest::Sdk::Commerce
