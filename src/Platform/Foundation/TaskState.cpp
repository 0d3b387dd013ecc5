/*
 * Keeps the outcome of a task and a linked queue of those waiting for it. Completion empties the
 * queue and resumes each waiter in turn, while a waiter that ends early unlinks itself. A failure
 * counts as seen once read; the destructor raises an alert for one still unseen, unless it is a
 * cancellation.
 */
#include "TaskState.h"

#include "Alert.h"
#include "MainThread.h"

namespace Foundation::Detail {

Waiter::~Waiter() {
    if (queue_)
        queue_->Remove(*this);
}

TaskState::TaskState() {
    if (!IsMainThread())
        qFatal("Tasks belong to the main thread: hand plain functions to OnWorker.");
}

TaskState::~TaskState() {
    if (const Caught failure(failureSeen_ ? nullptr : failure_); failure && !failure.As<Cancelled>())
        Alert("TaskScheduler UnobservedTaskException occurred", failure);
}

void TaskState::Complete() {
    completed_ = true;
    while (Waiter* waiter = first_) {
        // Unlinked before the call, because Ready may destroy the waiter.
        Remove(*waiter);
        waiter->Ready();
    }
}

const std::exception_ptr& TaskState::Failure() {
    failureSeen_ = true;
    return failure_;
}

void TaskState::ThrowIfFailed() {
    if (Failure())
        std::rethrow_exception(failure_);
}

void TaskState::Add(Waiter& waiter) {
    waiter.queue_ = this;
    waiter.previous_ = last_;
    waiter.next_ = nullptr;
    (last_ ? last_->next_ : first_) = &waiter;
    last_ = &waiter;
}

void TaskState::Remove(Waiter& waiter) {
    (waiter.previous_ ? waiter.previous_->next_ : first_) = waiter.next_;
    (waiter.next_ ? waiter.next_->previous_ : last_) = waiter.previous_;
    waiter.queue_ = nullptr;
}

} // namespace Foundation::Detail
