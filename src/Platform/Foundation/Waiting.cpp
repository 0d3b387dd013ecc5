/*
 * Builds each kind of waiting on a completion or on the tasks' own state. In a wait with a limit,
 * the end of the work, cancellation and the timer all settle one completion. The work's own
 * failure is not thrown there; the caller reads it afterwards.
 */
#include "Waiting.h"

#include "Alert.h"
#include "Completion.h"

namespace Foundation {

Task<> Delay(TimeSpan span, CancellationToken cancellation) {
    const Completion<> due;
    const Timer timer(span, [due] { due.Set(); });
    co_await Wait(due.Task(), cancellation);
}

Task<> WaitUntilCompleted(AnyTask work, CancellationToken cancellation, TimeSpan limit) {
    if (work.IsCompleted())
        co_return;
    const Completion<> ended;
    const Detail::OnCompleted completed(work, [ended] { ended.Set(); });
    const OnCancelled cancelled(cancellation, [ended] { ended.Cancel(); });
    Timer timer;
    if (limit != Forever)
        timer = Timer(limit, [ended] { ended.Fail(TimeoutFailure()); });
    co_await ended.Task();
}

Task<> WhenAll(std::vector<AnyTask> tasks) {
    // One after another is enough, since the tasks are already running.
    for (const AnyTask& task : tasks)
        co_await WaitUntilCompleted(task);
    Caught first;
    for (const AnyTask& task : tasks) {
        // Reads every failure, even those not thrown, so that none raises an alert later.
        const Caught failure(task.Failure());
        if (!first || (failure && first.As<Cancelled>()))
            first = failure;
    }
    if (first)
        first.Throw();
}

static Task<> Report(AnyTask work, QString context) {
    co_await WaitUntilCompleted(work);
    // Read rather than awaited: nothing is thrown, and the task will not report it again.
    const Caught failure(work.Failure());
    if (failure && !failure.As<Cancelled>())
        Alert(context, failure);
}

void Detach(AnyTask work, QString context) {
    (void)Report(std::move(work), std::move(context));
}

} // namespace Foundation
