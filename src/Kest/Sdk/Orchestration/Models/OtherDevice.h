#pragma once
// Signing in another device by the code it shows, and authorising another party.

#include "Token.h"

namespace Kest::Sdk::Orchestration::Models {

ENUM(LinkTo, Profile, Account, Identity)
ENUM(OffDeviceRedemptionFlow, Register, Login)

struct RequestLicensePlateInput : RecordOf<RequestLicensePlateInput> {
    Ref<MetadataInput> Metadata;

    RECORD(FIELD(Metadata, "metadata"))
};

struct RequestLicensePlateResult : RecordOf<RequestLicensePlateResult> {
    DateTime ExpirationTime;
    int ExpiresInSeconds = 0;
    QString LicensePlate; // the code

    RECORD(
        FIELD(ExpirationTime, "expirationTime"),
        FIELD(ExpiresInSeconds, "expiresInSeconds"),
        FIELD(LicensePlate, "licensePlate", Secret)
    )
};

struct ExchangeLicensePlateForOffDeviceGrantInput : RecordOf<ExchangeLicensePlateForOffDeviceGrantInput> {
    QString LicensePlate;

    RECORD(FIELD(LicensePlate, "licensePlate", Secret))
};

struct ExchangeLicensePlateForOffDeviceGrantResult : RecordOf<ExchangeLicensePlateForOffDeviceGrantResult> {
    QString OffDeviceGrant;

    RECORD(FIELD(OffDeviceGrant, "offDeviceGrant", Secret))
};

struct RedeemOffDeviceGrantInput : RecordOf<RedeemOffDeviceGrantInput> {
    QString OffDeviceGrant;
    QString RefreshToken;
    QString ActionGrant;
    std::optional<OffDeviceRedemptionFlow> OffDeviceRedemptionFlow;

    RECORD(
        FIELD(OffDeviceGrant, "offDeviceGrant", Secret),
        FIELD(RefreshToken, "refreshToken", Secret),
        FIELD(ActionGrant, "actionGrant", Secret),
        FIELD(OffDeviceRedemptionFlow, "offDeviceRedemptionFlow")
    )
};

struct RequestConnectedDeviceDetailsInput : RecordOf<RequestConnectedDeviceDetailsInput> {
    QString OffDeviceGrant;

    RECORD(FIELD(OffDeviceGrant, "offDeviceGrant", Secret))
};

struct OsDeviceIdResult : RecordOf<OsDeviceIdResult> {
    QString Identifier;
    QString Type;

    RECORD(FIELD(Identifier, "identifier"), FIELD(Type, "type"))
};

struct RequestConnectedDeviceDetailsResult : RecordOf<RequestConnectedDeviceDetailsResult> {
    List<QString> ClientIP;
    QString ConnectedDeviceID;
    List<Ref<OsDeviceIdResult>> ConnectedDeviceOSDeviceIDs;
    QString DeviceProfile;

    RECORD(
        FIELD(ClientIP, "clientIP"),
        FIELD(ConnectedDeviceID, "connectedDeviceID"),
        FIELD(ConnectedDeviceOSDeviceIDs, "connectedDeviceOSDeviceIDs"),
        FIELD(DeviceProfile, "deviceProfile")
    )
};

struct ThirdPartyAuthorizationInput : RecordOf<ThirdPartyAuthorizationInput> {
    QString ClientId;
    QString RedirectUri;
    std::optional<LinkTo> LinkTo;
    Ref<MetadataInput> Metadata;

    RECORD(
        FIELD(ClientId, "clientId"),
        FIELD(RedirectUri, "redirectUri"),
        FIELD(LinkTo, "linkTo"),
        FIELD(Metadata, "metadata")
    )
};

struct ThirdPartyAuthorizationResult : RecordOf<ThirdPartyAuthorizationResult> {
    QString AuthorizationCode;

    RECORD(FIELD(AuthorizationCode, "authorizationCode", Secret))
};

} // namespace Kest::Sdk::Orchestration::Models
