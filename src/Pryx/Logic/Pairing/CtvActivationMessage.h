#pragma once
// The messages between this device and a companion that signs it in. docs/pairing.md shows their order.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

ENUM(
    CtvActivationMessageType,
    Unknown,
    Pair,
    LoginRequest,
    LoginGranted,
    LoginDeclined,
    LoginFailed,
    LoginSuccess,
    Ping,
    Pong
)
WIRE(
    CtvActivationMessageType,
    "unknown",
    "pair",
    "login.request",
    "login.granted",
    "login.declined",
    "login.failed",
    "login.success",
    "ping",
    "pong"
)
FALLBACK(CtvActivationMessageType, Unknown)

struct CtvActivationPayload : RecordOf<CtvActivationPayload> {
    QString AppId;
    Dict<QString> Context = Dict<QString>::Empty();
    QString DeviceName;
    QString MessageId;
    CtvActivationMessageType Type = CtvActivationMessageType::Unknown;
    QString PeerId; // of the sender, for this pairing

    QString Argument(const QString& key) const { // null when it is not there
        const QString* value = Context.Find(key);
        return value ? *value : QString();
    }

    RECORD(
        FIELD(AppId, "appId"),
        FIELD(Context, "context", Secret),
        FIELD(DeviceName, "deviceName"),
        FIELD(MessageId, "messageId"),
        FIELD(Type, "messageType"),
        FIELD(PeerId, "peerId")
    )
};

// As it is broadcast: neither encrypted nor verified.
struct CtvActivationMessage : RecordOf<CtvActivationMessage> {
    int Version = 1;
    QString Signature;
    Ref<CtvActivationPayload> Payload = New<CtvActivationPayload>();

    RECORD(FIELD(Version, "version"), FIELD(Signature, "signature"), FIELD(Payload, "payload"))
};

// As it travels over TCP. Both texts are Base64.
struct CtvActivationSecureMessage : RecordOf<CtvActivationSecureMessage> {
    int Version = 1;
    QString Signature; // of the payload's JSON
    QString Payload;   // that JSON, encrypted

    RECORD(FIELD(Version, "version"), FIELD(Signature, "signature"), FIELD(Payload, "payload"))
};

} // namespace Pryx::Logic
