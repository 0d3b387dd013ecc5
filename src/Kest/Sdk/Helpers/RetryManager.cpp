#include "RetryManager.h"

#include <cmath>

namespace Kest::Sdk {

// The bound is for computed waits, not for the first one.
TimeSpan Detail::NextRetryWait(const RetryPolicy& policy, TimeSpan wait) {
    constexpr TimeSpan Unbounded = 24h * 365;
    const TimeSpan longest = policy.RetryMaxPeriod.value_or(Unbounded);
    const double seconds = std::round(ToSeconds(wait) * 1000 * policy.RetryMultiplier) / 1000;
    return seconds < ToSeconds(longest) ? FromSeconds(seconds) : longest;
}

} // namespace Kest::Sdk
