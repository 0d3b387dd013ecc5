#pragma once
// Allowance: how often something may happen that any host on the network can cause.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

class Allowance {
public:
    Allowance(int count, TimeSpan period) : count_(count), period_(period) {}

    bool Take() {
        if (Clock::Elapsed() >= renewal_) {
            renewal_ = Clock::Elapsed() + period_;
            left_ = count_;
        }
        return left_ > 0 && left_-- > 0;
    }
    TimeSpan UntilRenewal() const { return renewal_ - Clock::Elapsed(); }

private:
    const int count_;
    const TimeSpan period_;
    int left_ = 0;
    TimeSpan renewal_{};
};

} // namespace Pryx::Logic
