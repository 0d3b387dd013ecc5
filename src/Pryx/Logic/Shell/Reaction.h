#pragma once
// Reaction: a row of the table that says what a failure of an action means. The first that matches counts.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

struct Reaction {
    std::function<bool(const Caught&)> Matches;
    std::function<Task<>(Caught)> React;
};

// The function may take the failure, and may wait.
template <class Function>
Reaction When(std::function<bool(const Caught&)> matches, Function function) {
    const auto call = [function](const Caught& failure) {
        if constexpr (std::invocable<const Function&>)
            return function();
        else
            return function(failure);
    };
    const auto react = [call](Caught failure) -> Task<> {
        if constexpr (std::is_void_v<decltype(call(failure))>) {
            call(failure);
            return WhenAll({});
        } else {
            return call(failure);
        }
    };
    return {std::move(matches), react};
}

template <class... Failures, class Function>
Reaction On(Function function) {
    return When([](const Caught& failure) { return (failure.As<Failures>() || ...); }, std::move(function));
}

} // namespace Pryx::Logic
