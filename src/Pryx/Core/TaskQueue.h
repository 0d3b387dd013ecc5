#pragma once
// TaskQueue: work that must not overlap, one piece at a time.
//     co_await queue_->PushAsync([this](auto token) { return LoadAsync(token); }, Greedy, Mandatory);

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Core {

ENUM(TaskQueueImmediacy, Patient, Greedy)    // whether it cancels the piece that is running
ENUM(TaskQueuePriority, Optional, Mandatory) // whether it is dropped when a newer one has come meanwhile

class TaskQueue final : public Object {
public:
    // True when the piece has run to its end; false when it was dropped, or cancelled by a newer one.
    template <class Work>
    Task<bool> PushAsync(
        Work work,
        TaskQueueImmediacy immediacy = TaskQueueImmediacy::Patient,
        TaskQueuePriority priority = TaskQueuePriority::Optional
    ) {
        const auto start = [work = std::move(work)](CancellationToken token) { return Async(work, token); };
        return RunInTurnAsync(start, immediacy, priority);
    }

    // Ends when all that was pushed before has ended or is dropped.
    Task<> PurgeAsync(TaskQueueImmediacy immediacy = TaskQueueImmediacy::Patient);

    bool IsTaskRunning() const { return running_.has_value(); }

private:
    using Start = std::function<Task<>(CancellationToken)>;

    Task<bool> RunInTurnAsync(Start start, TaskQueueImmediacy immediacy, TaskQueuePriority priority);

    std::optional<AnyTask> running_;
    CancellationSource cancellation_; // of the piece that is running
    int newest_ = 0;
};

} // namespace Pryx::Core
