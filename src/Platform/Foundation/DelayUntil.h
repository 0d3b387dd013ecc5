#pragma once
// DelayUntil: for what ends at a time of day. Delays and timers stand still while the machine sleeps.
//     co_await DelayUntil(Clock::Now() + lifetimeOfCode, cancellation);

#include "Clock.h"
#include "Waiting.h"

namespace Foundation {

// A clock that is set back makes it no longer.
inline Task<> DelayUntil(DateTime time, CancellationToken cancellation) {
    TimeSpan left = time - Clock::Now();
    while (left > 0s) {
        const TimeSpan step = std::min<TimeSpan>(left, 1s);
        co_await Delay(step, cancellation);
        left = std::min(left - step, time - Clock::Now());
    }
}

} // namespace Foundation
