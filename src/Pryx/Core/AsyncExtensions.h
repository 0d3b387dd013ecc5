#pragma once
// Ways to wait for work, and not to.
// For features to come: only its tests use it so far.

#include "Platform/System/Application.h"

namespace Pryx::Core {

// That the work was cancelled is no failure here; any other one is.
inline Task<> CancelAsync(CancellationSource source, std::vector<AnyTask> tasks) {
    source.Cancel();
    const auto ended = co_await Settle(WhenAll(std::move(tasks)));
    if (ended.Failure && !ended.Failed<Cancelled>())
        ended.Failure.Throw();
}

// Like Detach, for work whose failure the user must hear of: unless it is of a tolerated class, it goes to
// the application's handler of failures that nobody has foreseen.
template <class... Tolerated>
void NoAwait(AnyTask task) {
    const auto observe = [task]() -> Task<> {
        co_await WaitUntilCompleted(task);
        const Caught failure(task.Failure());
        if (failure && !(failure.As<Tolerated>() || ...))
            System::Application::Instance().Fail("Work that nobody waits for has failed", failure);
    };
    Detach(Async(observe), "Unable to tell about a failure");
}

// The same, for work that is cancelled when its time is over; that counts as a TimeoutFailure.
inline void TimeoutAsync(
    std::function<Task<>(CancellationToken)> work, TimeSpan timeout, CancellationToken cancellation = {}
) {
    NoAwait(Async([=]() -> Task<> {
        const CancellationSource limit;
        limit.CancelAfter(timeout);
        const CancellationSource either(cancellation, limit.Token());
        const auto ended = co_await Settle(Async(work, either.Token()));
        if (ended.Failed<Cancelled>() && limit.IsCancelled())
            throw TimeoutFailure();
        co_await ended.Work;
    }));
}

} // namespace Pryx::Core
