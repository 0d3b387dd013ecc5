#include "TokenHealHelpers.h"

#include "JwtHelpers.h"

namespace Kest::Sdk {

bool Detail::BelongsElsewhere(const QString& accessToken, const QString& grantAssertion) {
    const QString here = GetJwtPayloadParsed<DeviceGrantTokenPayload>(grantAssertion)->Sub;
    const QString there = GetJwtPayloadParsed<AccessTokenPayload>(accessToken)->Context->SessionInfo->Id;
    if (IsBlank(here) || IsBlank(there))
        throw JsonFailure("The token names no device.");
    return here != there;
}

} // namespace Kest::Sdk
