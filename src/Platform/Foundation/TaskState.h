#pragma once
// TaskState: the outcome of a task and who waits for it. It outlives the coroutine. Applications use Task.

#include "Object.h"

#include <exception>
#include <optional>

namespace Foundation::Detail {

class TaskState;

// One wait for a task. It lives where the waiting happens and leaves the task's queue when it ends.
class Waiter {
public:
    Waiter() = default;
    Waiter(const Waiter&) = delete;
    Waiter& operator=(const Waiter&) = delete;
    virtual void Ready() = 0;

protected:
    ~Waiter();

private:
    friend class TaskState;
    TaskState* queue_ = nullptr;
    Waiter* next_ = nullptr;
    Waiter* previous_ = nullptr;
};

class TaskState : public Object {
public:
    TaskState();
    ~TaskState() override;

    bool IsCompleted() const { return completed_; }
    void Complete(); // resumes the waiters at once, in the order in which they came
    void SetFailure(std::exception_ptr failure) { failure_ = std::move(failure); }

    // Reading the failure counts as having dealt with it. One that nobody reads becomes an alert in the end.
    const std::exception_ptr& Failure();
    void ThrowIfFailed();

    void Add(Waiter& waiter);
    void Remove(Waiter& waiter);

private:
    std::exception_ptr failure_;
    bool completed_ = false;
    bool failureSeen_ = false;
    Waiter* first_ = nullptr;
    Waiter* last_ = nullptr;
};

struct Nothing {};

template <class T>
using Storable = std::conditional_t<std::is_void_v<T>, Nothing, T>;

template <class T>
class TaskStateOf final : public TaskState {
public:
    std::optional<Storable<T>> Value;
};

} // namespace Foundation::Detail
