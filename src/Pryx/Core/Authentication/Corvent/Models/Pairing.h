#pragma once
// Logging in with a code that is confirmed on another device. The outcome arrives at Velisk, a messaging
// service of its own.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Core::Authentication::Corvent {

struct InputPairing : RecordOf<InputPairing> {
    int TtlSeconds = 0;
    Dict<Json> Content;

    RECORD(FIELD(TtlSeconds, "ttl"), FIELD(Content, "content"))
};

struct DeviceEmailLogin : RecordOf<DeviceEmailLogin> {
    QString EmailAddress;
    QString DeviceName;
    QString DeviceLocation;
    Dict<Json> Content;

    RECORD(
        FIELD(EmailAddress, "emailAddress"),
        FIELD(DeviceName, "deviceName"),
        FIELD(DeviceLocation, "deviceLocation"),
        FIELD(Content, "content")
    )
};

struct CreateLicensePlateResult : RecordOf<CreateLicensePlateResult> {
    QString VeliskHost;
    int VeliskProfileId = 0;
    QString VeliskTopic;
    QString PairingCode;
    QString PairingSessionId;

    RECORD(
        FIELD(VeliskHost, "veliskHost"),
        FIELD(VeliskProfileId, "veliskProfileId"),
        FIELD(VeliskTopic, "veliskTopic", Secret),
        FIELD(PairingCode, "pairingCode", Secret),
        FIELD(PairingSessionId, "pairingSessionId", Secret)
    )
};

struct VeliskLoginRequest : RecordOf<VeliskLoginRequest> {
    QString MessageId;

    RECORD(FIELD(MessageId, "mid", OmitNull))
};

struct VeliskLoginMessage : RecordOf<VeliskLoginMessage> {
    QString TopicId;
    QString Operation; // "P" publishes, "M" announces maintenance
    QString MessageId;
    QString Payload; // a VeliskToken as JSON text

    RECORD(
        FIELD(TopicId, "tc", Secret),
        FIELD(Operation, "op"),
        FIELD(MessageId, "mid"),
        FIELD(Payload, "pl", Secret)
    )
};

struct VeliskLoginResponse : RecordOf<VeliskLoginResponse> {
    List<Ref<VeliskLoginMessage>> Messages;

    RECORD(FIELD(Messages, "messages"))
};

// Either a token or the reason why there is none.
struct VeliskToken : RecordOf<VeliskToken> {
    QString ErrorMessage;
    QString RefreshToken;
    int RefreshTtl = 0;
    QString Raze;

    RECORD(
        FIELD(ErrorMessage, "message"),
        FIELD(RefreshToken, "refresh_token", Secret),
        FIELD(RefreshTtl, "refresh_ttl"),
        FIELD(Raze, "raze")
    )
};

} // namespace Pryx::Core::Authentication::Corvent
