#pragma once
// CancellableDelay: one wait at a time, for what is shown for a while. A wait that is cancelled has its
// ending before the canceller goes on.
//     toast_.Start(3s, [this] { ShowNext(); }, [this] { Hide(); });
// A wait that is destroyed has no ending, so the functions may capture the owner of the delay.

#include "Clock.h"

namespace Foundation {

class CancellableDelay {
public:
    using Ending = std::function<void()>;

    CancellableDelay() = default;
    CancellableDelay(const CancellableDelay&) = delete;
    CancellableDelay& operator=(const CancellableDelay&) = delete;

    // Cancels the wait before.
    void Start(TimeSpan span, Ending elapsed, Ending cancelled = {}) {
        Cancel();
        isRunning_ = true;
        cancelled_ = std::move(cancelled);
        timer_ = Timer(span, [this, elapsed = std::move(elapsed)] {
            isRunning_ = false;
            cancelled_ = {};
            elapsed();
        });
    }

    void Cancel() {
        isRunning_ = false;
        timer_ = {};
        if (const Ending ending = std::exchange(cancelled_, {}))
            ending();
    }

    bool IsRunning() const { return isRunning_; }

private:
    Timer timer_;
    Ending cancelled_;
    bool isRunning_ = false;
};

} // namespace Foundation
