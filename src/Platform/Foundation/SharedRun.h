#pragma once
// SharedRun<T>: callers join one run, and each cancels only its own waiting. For refreshing a token, or for a
// download that several pages want.
//     co_return co_await refresh_.Join(cancellation, [this](auto token) { return RefreshAsync(token); });

#include "Async.h"
#include "Completion.h"
#include "Guard.h"
#include "Waiting.h"

namespace Foundation {

// What becomes of the run when its last caller has given up.
enum class Unwatched { RunsOn, Stops };

template <class T>
class SharedRun {
    using Start = std::function<Task<T>(CancellationToken)>;

public:
    explicit SharedRun(Unwatched unwatched = Unwatched::RunsOn) { slot_->WhenUnwatched = unwatched; }

    template <class Lambda>
    Task<T> Join(CancellationToken caller, Lambda start) {
        Ref<Run> run = slot_->Current;
        if (!run) {
            slot_->Current = run = New<Run>();
            Start begin = [start = std::move(start)](CancellationToken token) { return Async(start, token); };
            Detach(slot_->Feed(run, std::move(begin)), "Unable to end a shared run");
        }
        return slot_->Watch(run, std::move(caller));
    }

    // A value from elsewhere beats the running one.
    void Set(T value) {
        if (Ref<Run> run = std::exchange(slot_->Current, {})) {
            run->Result.Set(std::move(value));
            run->Cancellation.Cancel();
        }
    }

    // Later callers start afresh, present ones keep their run.
    void Drop() { slot_->Current = nullptr; }
    bool IsRunning() const { return bool(slot_->Current); }

private:
    struct Run : Object {
        Completion<T> Result;
        CancellationSource Cancellation;
        int Callers = 0;
    };

    struct Slot : Object {
        Ref<Run> Current;
        Unwatched WhenUnwatched;

        Task<> Feed(Ref<Run> run, Start start) {
            const auto settled = co_await Settle(start(run->Cancellation.Token()));
            Forget(run);
            if (settled.Failure)
                run->Result.Fail(settled.Failure.Pointer());
            else
                run->Result.Set(co_await settled.Work);
        }

        Task<T> Watch(Ref<Run> run, CancellationToken caller) {
            ++run->Callers;
            const auto settled = co_await Settle(Wait(run->Result.Task(), std::move(caller)));
            const bool unwatched = --run->Callers == 0 && !run->Result.IsSettled();
            if (unwatched && WhenUnwatched == Unwatched::Stops) {
                Forget(run); // first, so that a caller who comes now starts a new run
                run->Cancellation.Cancel();
            }
            co_return co_await settled.Work;
        }

        void Forget(const Ref<Run>& run) {
            if (Current == run)
                Current = nullptr;
        }
    };

    Ref<Slot> slot_ = New<Slot>();
};

} // namespace Foundation
