#pragma once
// Task<T>: a coroutine that starts at once and can be awaited as often as wanted. Main thread only.
//     Task<Ref<Profile>> LoadProfileAsync(QString id, CancellationToken cancellation);

#include "TaskState.h"

#include <coroutine>

namespace Foundation {

// A task of any type, for waiting and for logging.
class AnyTask {
public:
    bool IsCompleted() const { return state_->IsCompleted(); }
    const std::exception_ptr& Failure() const { return state_->Failure(); } // null without one
    const Ref<Detail::TaskState>& State() const { return state_; }

protected:
    explicit AnyTask(Ref<Detail::TaskState> state) : state_(std::move(state)) {}

private:
    Ref<Detail::TaskState> state_;
};

template <class T = void>
class [[nodiscard("co_await it, or hand it to Detach")]] Task : public AnyTask {
public:
    explicit Task(const Ref<Detail::TaskStateOf<T>>& state) : AnyTask(state) {}

    auto operator co_await() const { return Awaiter(State()); }

private:
    class Awaiter final : Detail::Waiter {
    public:
        explicit Awaiter(Ref<Detail::TaskState> state) : state_(std::move(state)) {}

        bool await_ready() const { return state_->IsCompleted(); }

        void await_suspend(std::coroutine_handle<> waiting) {
            waiting_ = waiting;
            state_->Add(*this);
        }

        T await_resume() const {
            state_->ThrowIfFailed();
            if constexpr (!std::is_void_v<T>) {
                T& value = *static_cast<Detail::TaskStateOf<T>&>(*state_).Value;
                if constexpr (std::is_copy_constructible_v<T>)
                    return value;
                else
                    return std::move(value); // such a task can be awaited once
            }
        }

    private:
        void Ready() override { waiting_.resume(); }

        Ref<Detail::TaskState> state_;
        std::coroutine_handle<> waiting_;
    };
};

} // namespace Foundation

#include "TaskPromise.h"
