#pragma once
// Waiting for time, for one task with a limit, for several, or for none at all.

#include "Cancellation.h"
#include "Failure.h"
#include "Task.h"

#include <vector>

namespace Foundation {

Task<> Delay(TimeSpan span, CancellationToken cancellation = {});

// Ends the waiting when cancelled or out of time, with Cancelled or TimeoutFailure. The work itself goes on.
Task<> WaitUntilCompleted(AnyTask work, CancellationToken cancellation = {}, TimeSpan limit = Forever);

template <class T>
Task<T> Wait(Task<T> work, CancellationToken cancellation, TimeSpan limit = Forever) {
    co_await WaitUntilCompleted(work, std::move(cancellation), limit);
    co_return co_await work;
}

// Waits for all of them, then throws the first failure in the order given, a cancellation only when there is
// nothing worse. Await each task for its result.
Task<> WhenAll(std::vector<AnyTask> tasks);

// For work that nobody awaits: its failure becomes an alert with this context.
void Detach(AnyTask work, QString context);

} // namespace Foundation
