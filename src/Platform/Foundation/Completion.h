#pragma once
// Completion<T>: a task settled by hand, for what no coroutine computes: an answer, a click, a timer.
//     Completion<QString> answer;
//     socket->Received.Connect(this, [answer](Received& e) { answer.Set(e.Text); });
//     QString text = co_await answer.Task();

#include "Failure.h"
#include "Task.h"

#include <functional>

namespace Foundation {

// Settling resumes the waiters before it returns, and they may do anything: make it the last statement.
template <class T = void>
class Completion {
public:
    Foundation::Task<T> Task() const { return Foundation::Task<T>(state_); }
    bool IsSettled() const { return state_->IsCompleted(); }

    // The first settling counts; later ones return false.
    template <class... Value>
    bool Set(Value&&... value) const {
        if (IsSettled())
            return false;
        const auto state = state_;
        state->Value.emplace(std::forward<Value>(value)...);
        state->Complete();
        return true;
    }

    bool Fail(std::exception_ptr failure) const {
        if (IsSettled())
            return false;
        const auto state = state_;
        state->SetFailure(std::move(failure));
        state->Complete();
        return true;
    }

    template <class F>
        requires std::is_base_of_v<Failure, F>
    bool Fail(F failure) const {
        return Fail(std::make_exception_ptr(std::move(failure)));
    }

    bool Cancel() const { return Fail(Cancelled()); }

private:
    Ref<Detail::TaskStateOf<T>> state_ = New<Detail::TaskStateOf<T>>();
};

namespace Detail {
// Runs a function when a task ends, unless it has ended already or this object ends first.
class OnCompleted final : Waiter {
public:
    OnCompleted(const AnyTask& task, std::function<void()> run) : run_(std::move(run)) {
        if (!task.IsCompleted())
            task.State()->Add(*this);
    }

private:
    void Ready() override { run_(); }

    std::function<void()> run_;
};
} // namespace Detail

} // namespace Foundation
