#pragma once
// What travels between the device's store and the service.

#include "Kest/Sdk/Errors/ErrorReason.h"

namespace Kest::Sdk::Purchase {

ENUM(PurchaseType, AppleIAP, DirectToConsumer)

ENUM(PurchaseActivationStatus, Active, Expired, Failed, Ignored, Unknown)
WIRE(PurchaseActivationStatus, "ACTIVE", "EXPIRED", "FAILED", "IGNORED", "UNKNOWN")

struct PurchaseActivation : RecordOf<PurchaseActivation> {
    List<QString> Products;
    QString Sku;
    PurchaseActivationStatus Status = PurchaseActivationStatus::Unknown;
    Ref<ErrorReason> Reason;

    RECORD(FIELD(Products, "products"), FIELD(Sku, "sku"), FIELD(Status, "status"), FIELD(Reason, "reason"))
};

// With these tickets the store hands out the keys of its customer.
struct StoreAccessTokens : RecordOf<StoreAccessTokens> {
    QString CollectionsAccessToken;
    QString PurchaseAccessToken;

    RECORD(
        FIELD(CollectionsAccessToken, "collectionsAccessToken", Secret),
        FIELD(PurchaseAccessToken, "purchaseAccessToken", Secret)
    )
};

// With these keys the service asks the store what its customer has bought.
struct ReceiptCredentials : RecordOf<ReceiptCredentials> {
    QString CollectionsUserToken;
    QString PurchaseUserToken;

    RECORD(
        FIELD(CollectionsUserToken, "collectionsUserToken", Secret),
        FIELD(PurchaseUserToken, "purchaseUserToken", Secret)
    )
};

// What was bought, as it would be handed to the service.
struct Receipt {
    explicit Receipt(Ref<ReceiptCredentials> credentials) : Credentials(std::move(credentials)) {}

    const Ref<ReceiptCredentials> Credentials;
};

struct TemporaryAccessResponse : RecordOf<TemporaryAccessResponse> {
    ErrorReasons Errors;
    bool TemporaryAccessGranted = false;

    RECORD(FIELD(Errors, "errors"), FIELD(TemporaryAccessGranted, "temporaryAccessGranted"))
};

struct SuccessfulActivationResponse : RecordOf<SuccessfulActivationResponse> {
    List<Ref<PurchaseActivation>> Purchases;
    ErrorReasons Errors;

    RECORD(FIELD(Purchases, "purchases"), FIELD(Errors, "invalid"))
};

} // namespace Kest::Sdk::Purchase
