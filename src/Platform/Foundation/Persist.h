#pragma once
// Persist: for a request that is made once, and whose failure would cost the user something for good.
//     co_await Persist(20s, [=] { return service->GetTitleAsync(id, cancellation); }, cancellation);

#include "Clock.h"
#include "Guard.h"

namespace Foundation {

inline bool IsTransient(const Caught& failure) { // false without one
    const auto* ours = failure.As<Failure>();
    return ours && ours->IsTransient;
}

// Repeats what only the line or the service is in trouble with, until it succeeds or the time is over. The
// work is a plain lambda that returns a task, and holds the service that it asks.
template <class Work>
std::invoke_result_t<Work> Persist(TimeSpan patience, Work work, CancellationToken cancellation) {
    const TimeSpan end = Clock::Elapsed() + patience;
    for (TimeSpan pause = patience / 40;; pause = std::min<TimeSpan>(2 * pause, patience / 10)) {
        const auto done = co_await Settle(work());
        if (!IsTransient(done.Failure) || Clock::Elapsed() + pause > end)
            co_return co_await done.Work;
        co_await Delay(pause, cancellation);
    }
}

} // namespace Foundation
