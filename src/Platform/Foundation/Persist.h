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
    constexpr TimeSpan Shortest = 500ms; // sooner, a busy service would only have more to do
    const TimeSpan longest = std::max<TimeSpan>(patience / 10, 2s);
    const TimeSpan end = Clock::Elapsed() + patience;
    for (TimeSpan pause = std::max<TimeSpan>(patience / 40, Shortest);;
         pause = std::min<TimeSpan>(2 * pause, longest)) {
        const auto done = co_await Settle(work());
        const TimeSpan left = end - Clock::Elapsed();
        if (!IsTransient(done.Failure) || left < Shortest)
            co_return co_await done.Work;
        co_await Delay(std::min(pause, left), cancellation);
    }
}

} // namespace Foundation
