#pragma once
// The one clock of the process and the timers that hang on it. Tests stop it and move it by hand.

#include "DateTime.h"

#include <functional>
#include <utility>

namespace Foundation {

class Clock {
public:
    static DateTime Now();
    static bool IsWithin(TimeSpan span, DateTime since); // not for a time to come: the clock was set back
    static TimeSpan Elapsed();                           // since some moment at the start; never goes back

    // For tests. Advance runs everything that falls due on the way, in the order of its time.
    static void Freeze(DateTime now);
    static void Advance(TimeSpan span);
    static void Thaw();
};

// Calls a function once, on the main thread, unless the timer ends before.
class Timer {
public:
    Timer() = default;
    Timer(TimeSpan after, std::function<void()> run);
    Timer(Timer&& other) noexcept : key_(std::exchange(other.key_, {})) {}
    Timer& operator=(Timer&& other) noexcept;
    ~Timer();

private:
    friend class TimerQueue;
    using Key = std::pair<TimeSpan, qint64>; // when it is due; its number, so that equals keep their order

    Key key_;
};

} // namespace Foundation
