#pragma once
// Async: the way to run a coroutine lambda. It keeps the captures until the coroutine has ended.
//     Detach(Async(this, [this]() -> Task<> { co_await Delay(3s); Hide(); }), "Unable to hide the controls");

#include "Task.h"

namespace Foundation {

namespace Detail {
template <class Lambda>
class Captures final : public Object {
public:
    Captures(Lambda&& lambda, const Object* owner) : Run(std::move(lambda)), owner_(owner) {}

    Lambda Run;

private:
    AnyRef owner_;
};
} // namespace Detail

// For a lambda that captures `this`, which by itself keeps nothing alive: the owner does.
template <class Lambda, class... Arguments>
auto Async(const Object* owner, Lambda lambda, Arguments&&... arguments) {
    static_assert(
        std::is_base_of_v<AnyTask, std::invoke_result_t<Lambda&, Arguments...>>, "Async runs coroutines."
    );
    using Owner = Detail::CapturesScope::Owner;
    const Owner needed = owner              ? Owner::Given
        : Detail::HoldsPlainPointer(lambda) ? Owner::Missing
                                            : Owner::NotNeeded;
    const auto captures = New<Detail::Captures<Lambda>>(std::move(lambda), owner);
    Detail::CapturesScope scope(captures.Get(), Detail::TagOf<Lambda>, needed);
    return captures->Run(std::forward<Arguments>(arguments)...);
}

template <class Lambda, class... Arguments>
    requires std::invocable<Lambda&, Arguments...>
auto Async(Lambda lambda, Arguments&&... arguments) {
    const Object* noOwner = nullptr;
    return Async(noOwner, std::move(lambda), std::forward<Arguments>(arguments)...);
}

} // namespace Foundation
