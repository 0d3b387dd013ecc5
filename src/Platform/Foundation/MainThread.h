#pragma once
// The main thread runs everything except the plain functions given to OnWorker.

#include "Task.h"

namespace Foundation {

bool IsMainThread();

// From any thread: runs the function on the main thread's event loop, never at once.
void Post(std::function<void()> function);

// Ends after everything that waits in the event loop now.
Task<> NextTurn();

namespace Detail {
void RunEventLoopUntil(const AnyTask& task);
}

// For main() and tests: runs the event loop until the task has ended. Application code awaits.
template <class T>
T RunToEnd(Task<T> task) {
    Detail::RunEventLoopUntil(task);
    return task.operator co_await().await_resume();
}

} // namespace Foundation
