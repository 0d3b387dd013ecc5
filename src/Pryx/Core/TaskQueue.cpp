#include "TaskQueue.h"

namespace Pryx::Core {

Task<bool> TaskQueue::RunInTurnAsync(Start start, TaskQueueImmediacy immediacy, TaskQueuePriority priority) {
    const int mine = ++newest_;
    while (running_) {
        if (immediacy == TaskQueueImmediacy::Greedy && !cancellation_.IsCancelled())
            cancellation_.Cancel(); // which may have ended the piece and begun another
        else
            co_await WaitUntilCompleted(*running_);
    }
    if (mine != newest_ && priority == TaskQueuePriority::Optional)
        co_return false;

    const CancellationSource cancellation;
    cancellation_ = cancellation;
    const Task<> piece = start(cancellation.Token());
    running_ = piece;
    // This is the first wait for the piece, and so resumes first: other callers then find the queue free, or
    // the next piece running.
    const auto settled = co_await Settle(piece);
    running_.reset();
    if (settled.Failure && !(settled.Failed<Cancelled>() && cancellation.IsCancelled()))
        settled.Failure.Throw();
    co_return !settled.Failure;
}

Task<> TaskQueue::PurgeAsync(TaskQueueImmediacy immediacy) {
    co_await PushAsync(
        [](CancellationToken) -> Task<> { co_return; }, immediacy, TaskQueuePriority::Mandatory
    );
}

} // namespace Pryx::Core
