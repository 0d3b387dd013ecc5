#pragma once
// ConcurrentTimer: ticks at an interval until it is stopped. An interval of zero stands for no ticks.
//     timer_.Tick.Connect(this, [this] { TakeSample(); });
//     timer_.Start();

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk {

enum class FirstTick { AfterInterval, AtOnce };

class ConcurrentTimer {
public:
    explicit ConcurrentTimer(TimeSpan interval) : interval_(interval) {}

    bool IsEnabled() const { return isEnabled_; }

    void Start(FirstTick first = FirstTick::AfterInterval) { // one that runs goes on as it does
        if (!std::exchange(isEnabled_, true))
            Begin(first);
    }

    void Stop() {
        isEnabled_ = false;
        next_ = {};
    }

    void Update(TimeSpan interval, FirstTick first = FirstTick::AfterInterval) {
        if (interval_ == interval)
            return;
        interval_ = interval;
        next_ = {};
        if (isEnabled_)
            Begin(first);
    }

    Event<> Tick;

private:
    void Begin(FirstTick first) {
        if (interval_ > TimeSpan())
            Wait(first == FirstTick::AtOnce ? TimeSpan() : interval_);
    }

    void Wait(TimeSpan span) {
        next_ = Timer(span, [this] {
            Wait(interval_); // first: a handler may stop it, or end it altogether
            Tick.Raise();
        });
    }

    TimeSpan interval_;
    bool isEnabled_ = false;
    Timer next_;
};

} // namespace Kest::Sdk
