#pragma once
// TrackingVariable: something that events carry, asked for with each event.
//     TrackingVariable language = [=] { return languageService->Language(); };
//     TrackingVariable session = [=] { return ReadSessionAsync(); };
//     TrackingVariable version = Once([] { return ReadVersion(); });

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

class TrackingVariable {
public:
    TrackingVariable() = default;

    // A function that gives a value, or a task of one.
    template <class Function>
        requires std::invocable<Function&>
    TrackingVariable(Function function) {
        if constexpr (std::is_convertible_v<std::invoke_result_t<Function&>, Task<Value>>)
            ask_ = std::move(function);
        else
            ask_ = [function = std::move(function)] { return Completed(function); };
    }

    Task<Value> GetValueAsync() const { return ask_(); }

private:
    static Task<Value> Completed(std::function<Value()> function) { co_return function(); }

    std::function<Task<Value>()> ask_;
};

// Asked for with the first event; the answer stays, a failure too.
inline TrackingVariable Once(TrackingVariable variable) {
    struct Answer : Object {
        std::optional<Task<Value>> First;
    };
    return [variable = std::move(variable), answer = New<Answer>()] {
        if (!answer->First)
            answer->First = variable.GetValueAsync();
        return *answer->First;
    };
}

} // namespace Pryx::Logic
