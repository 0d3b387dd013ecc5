#pragma once
// AsyncLock: one holder at a time, the others in the order in which they came.
//     auto held = co_await lock_.Enter(cancellation, 10s);

#include "Waiting.h"

namespace Foundation {

class AsyncLock {
    class State;

public:
    class [[nodiscard]] Hold {
    public:
        explicit Hold(Ref<State> state) : state_(std::move(state)) {}
        Hold(Hold&&) noexcept = default;
        ~Hold();

    private:
        Ref<State> state_;
    };

    AsyncLock();
    Task<Hold> Enter(CancellationToken cancellation = {}, TimeSpan limit = Forever) const;

private:
    Ref<State> state_;
};

} // namespace Foundation
