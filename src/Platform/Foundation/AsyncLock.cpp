/*
 * Passes a lock on in order of arrival. Enter takes a free lock at once, or queues a Completion
 * and waits for it; the end of a Hold calls Leave, which settles the one at the front. A Hold
 * shares the State, so it may outlive its AsyncLock.
 */
#include "AsyncLock.h"

#include "Completion.h"
#include "Guard.h"

#include <deque>

namespace Foundation {

class AsyncLock::State : public Object {
public:
    Task<Hold> Enter(CancellationToken cancellation, TimeSpan limit) {
        if (!std::exchange(taken_, true))
            co_return Hold(Ref(this));
        const Completion<> turn;
        queue_.push_back(turn);
        const auto settled = co_await Settle(Wait(turn.Task(), std::move(cancellation), limit));
        // Cancel returns false when the turn was already set: the wait failed, yet the lock is
        // ours and must be passed on, or the queue would stall.
        const bool turnCameAnyway = settled.Failure && !turn.Cancel();
        if (turnCameAnyway)
            Leave();
        co_await settled.Work;
        co_return Hold(Ref(this));
    }

    // A holder that is done at once leaves inside Set: the loop then goes on to the next, however many wait.
    void Leave() {
        taken_ = false;
        if (isHandingOver_)
            return;
        isHandingOver_ = true;
        // A resumed waiter may drop the last other reference while the loop still runs.
        const Ref<State> kept(this);
        while (!taken_ && !queue_.empty()) {
            const Completion<> next = queue_.front();
            queue_.pop_front();
            taken_ = true;
            if (!next.Set()) // it has given up
                taken_ = false;
        }
        isHandingOver_ = false;
    }

private:
    bool taken_ = false;
    bool isHandingOver_ = false;
    std::deque<Completion<>> queue_;
};

AsyncLock::AsyncLock() : state_(New<State>()) {}

Task<AsyncLock::Hold> AsyncLock::Enter(CancellationToken cancellation, TimeSpan limit) const {
    return state_->Enter(std::move(cancellation), limit);
}

AsyncLock::Hold::~Hold() {
    if (state_)
        state_->Leave();
}

} // namespace Foundation
