#pragma once
// Healing: a stored access token that was issued for another device, for instance because its files were
// copied, is exchanged for one of this device.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk {

ENUM(HealTokenResult, Success, Failed, NotNecessary)

namespace Detail {
// Whether the token belongs to another device than the grant. Fails when one of them does not tell.
bool BelongsElsewhere(const QString& accessToken, const QString& grantAssertion);

template <class DeviceManager, class TokenManager>
Task<HealTokenResult> HealTokenAsync(
    Ref<DeviceManager> devices, Ref<TokenManager> tokens, CancellationToken cancellation
) {
    const auto stored = tokens->StoredAccessToken();
    if (!stored || IsBlank(stored->Token) || stored->HasCorrectDeviceId)
        co_return HealTokenResult::NotNecessary;
    const auto grant = co_await devices->GetCachedDeviceGrantAsync(cancellation);
    if (!BelongsElsewhere(stored->Token, grant->Assertion))
        co_return HealTokenResult::NotNecessary;
    const auto context = co_await tokens->GetAnonymousTokenAsync(grant, cancellation);
    co_await tokens->HealConfusedTokenAsync(context->RefreshToken, cancellation);
    co_return HealTokenResult::Success;
}
} // namespace Detail

template <class DeviceManager, class TokenManager>
Task<HealTokenResult> TryHealTokenAsync(
    Ref<DeviceManager> devices, Ref<TokenManager> tokens, CancellationToken cancellation = {}
) {
    const auto healed = co_await Settle(Detail::HealTokenAsync(devices, tokens, cancellation));
    if (healed.Failure && !healed.Failure.IsFatalOrCanceled())
        co_return HealTokenResult::Failed;
    co_return co_await healed.Work;
}

} // namespace Kest::Sdk
