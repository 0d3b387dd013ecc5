#pragma once
// What our own tokens say about themselves. Nothing is verified: that is the service's business.
//     const auto payload = GetJwtPayloadParsed<AccessTokenPayload>(token);

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk {

struct DeviceGrantTokenPayload : RecordOf<DeviceGrantTokenPayload> {
    QString Sub;

    RECORD(FIELD(Sub, "sub"))
};

struct TokenDeviceInfo : RecordOf<TokenDeviceInfo> {
    QString Id;

    RECORD(FIELD(Id, "id"))
};

struct AccessTokenPayloadContext : RecordOf<AccessTokenPayloadContext> {
    Ref<TokenDeviceInfo> SessionInfo;

    RECORD(FIELD(SessionInfo, "device"))
};

struct AccessTokenPayload : RecordOf<AccessTokenPayload> {
    Ref<AccessTokenPayloadContext> Context;

    RECORD(FIELD(Context, "context"))
};

Json JwtPayload(const QString& token); // fails with JsonFailure when it is no token

template <class T>
Ref<T> GetJwtPayloadParsed(const QString& token) {
    const Json payload = JwtPayload(token);
    return payload.IsNull() ? Ref<T>() : FromJson<T>(payload);
}

} // namespace Kest::Sdk
