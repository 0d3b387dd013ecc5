#pragma once
// Tokens and grants exchanged for one another.

#include "Session.h"

namespace Kest::Sdk::Orchestration::Models {

struct RefreshTokenInput : RecordOf<RefreshTokenInput> {
    QString RefreshToken;

    RECORD(FIELD(RefreshToken, "refreshToken", Secret))
};

struct RefreshTokenResult : RecordOf<RefreshTokenResult> {
    Ref<Session> ActiveSession;

    RECORD(FIELD(ActiveSession, "activeSession"))
};

struct ExchangeDeviceGrantForAccessTokenInput : RecordOf<ExchangeDeviceGrantForAccessTokenInput> {
    QString DeviceGrant;

    RECORD(FIELD(DeviceGrant, "deviceGrant", Secret))
};

struct ExchangeAccountDelegationRefreshTokenInput : RecordOf<ExchangeAccountDelegationRefreshTokenInput> {
    QString AccountDelegationRefreshToken;
    QString DeviceRefreshToken;

    RECORD(
        FIELD(AccountDelegationRefreshToken, "accountDelegationRefreshToken", Secret),
        FIELD(DeviceRefreshToken, "deviceRefreshToken", Secret)
    )
};

struct ExchangeAccountDelegationRefreshTokenResult : RecordOf<ExchangeAccountDelegationRefreshTokenResult> {
    Ref<Session> ActiveSession;

    RECORD(FIELD(ActiveSession, "activeSession"))
};

} // namespace Kest::Sdk::Orchestration::Models
