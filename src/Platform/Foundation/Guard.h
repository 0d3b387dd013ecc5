#pragma once
// Try and Settle: going on after a failure without a catch clause, in which `co_await` is not allowed.

#include "Waiting.h"

namespace Foundation {

// The ended task, with its failure if it has one.
//     auto saved = co_await Settle(SaveAsync(profile));
//     if (saved.Failed<ActionGrantRejectedException>()) co_await AskPasswordAsync();
template <class T>
struct Outcome {
    Task<T> Work;
    Caught Failure;

    template <class F>
    const F* Failed() const {
        return Failure.As<F>();
    }
};

template <class T>
Task<Outcome<T>> Settle(Task<T> work) {
    co_await WaitUntilCompleted(work); // leaves the result in place: some can be taken only once
    co_return Outcome<T>{work, Caught(work.Failure())};
}

// Swallow reports a failure and returns true, unless it must be passed on: out of memory always, a
// cancellation when it was not asked for.
enum class Also { Nothing, Cancellations };
bool Swallow(const Caught& failure, const QString& context, Also also = Also::Nothing);

// True when the work succeeded. A failure is swallowed.
Task<bool> Try(Task<> work, QString context, Also also = Also::Nothing);

// The result, or the fallback after a swallowed failure.
template <class T>
Task<T> Try(Task<T> work, QString context, std::type_identity_t<T> fallback, Also also = Also::Nothing) {
    const auto settled = co_await Settle(work);
    if (!settled.Failure)
        co_return co_await work;
    if (!Swallow(settled.Failure, context, also))
        settled.Failure.Throw();
    co_return fallback;
}

} // namespace Foundation
