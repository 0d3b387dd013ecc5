#pragma once
// Repeats an operation while its result asks for it, with growing waits. A failure is never retried.
//     co_await RetryAsync(policy, [this](auto token) { return RedeemAsync(token); }, IsTemporary, cancellation);

#include "Kest/Sdk/Configuration/ServiceConfiguration.h"

namespace Kest::Sdk {

FAILURE(
    RetryFailedException,
    Failure,
    "The result still asked for another attempt after the last one.",
    GeneralCode,
    IsTransient = true
)

inline constexpr TimeSpan ShortestRetryWait = 250ms; // whatever a policy says

struct RetryState {
    int TotalAttempts = 0; // made before this one
};

namespace Detail {
TimeSpan NextRetryWait(const RetryPolicy& policy, TimeSpan wait);

template <class Operation>
auto Attempt(const Operation& operation, RetryState state, CancellationToken cancellation) {
    if constexpr (std::is_invocable_v<const Operation&, RetryState, CancellationToken>)
        return Async(operation, state, cancellation);
    else
        return Async(operation, cancellation);
}

template <class Operation>
using AttemptOf = decltype(Attempt(std::declval<const Operation&>(), RetryState(), CancellationToken()));
} // namespace Detail

// The operation takes a token, or the RetryState and a token.
template <class Operation, class ShouldRetry>
Detail::AttemptOf<Operation> RetryAsync(
    Ref<RetryPolicy> policy, Operation operation, ShouldRetry shouldRetry, CancellationToken cancellation = {}
) {
    TimeSpan wait = policy->RetryBasePeriod;
    for (RetryState state;;) {
        const auto result = co_await Detail::Attempt(operation, state, cancellation);
        if (!shouldRetry(result))
            co_return result;
        if (++state.TotalAttempts >= policy->RetryMaxAttempts)
            throw RetryFailedException();
        co_await Delay(std::max(wait, ShortestRetryWait), cancellation);
        wait = Detail::NextRetryWait(*policy, wait);
    }
}

} // namespace Kest::Sdk
