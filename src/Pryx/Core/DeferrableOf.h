#pragma once
// DeferrableOf<Result>: the arguments of an event to which each handler contributes a result, now or later.
//     asked.Connect(this, [this](DeferrableOf<bool>& e) { e.Defer(MayLeaveAsync()); });
//     const std::vector<bool> answers = co_await InvokeAsync<bool>(asked, {});
// For features to come: only its tests use it so far.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Core {

template <class Result>
struct DeferrableOf {
    void Defer(Task<Result> work) { Pending.push_back(std::move(work)); }

    std::vector<Task<Result>> Pending;
};

// Raises such an event. The results come in the order in which they were deferred.
template <class Result, class Args>
Task<std::vector<Result>> InvokeAsync(const Event<Args>& event, Args args) {
    event.Raise(args);
    return Async([pending = std::move(args.Pending)]() -> Task<std::vector<Result>> {
        co_await WhenAll({pending.begin(), pending.end()});
        std::vector<Result> results;
        for (const Task<Result>& work : pending)
            results.push_back(co_await work);
        co_return results;
    });
}

} // namespace Pryx::Core
