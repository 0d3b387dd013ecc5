#pragma once
// Cancelling: the code that may lose interest holds a source, and passes its token down to the work.
//     CancellationSource page(parentToken);   co_await Delay(300ms, page.Token());

#include "Clock.h"
#include "Object.h"

#include <stop_token>

namespace Foundation {

using CancellationToken = std::stop_token; // a default one is never cancelled
void ThrowIfCancelled(const CancellationToken& token);

// Runs a function inside Cancel(), the latest first; at once when that has already happened.
//     const OnCancelled stop(cancellation, [this] { socket_.abort(); });
class OnCancelled {
public:
    OnCancelled(const CancellationToken& token, std::function<void()> run)
        : callback_(token, Run{std::move(run)}) {}

private:
    struct Run {
        void operator()() noexcept;

        std::function<void()> Function;
    };

    std::stop_callback<Run> callback_;
};

// Copies share one state. A source is cancelled with any of its parents, on the main thread only; a worker
// may ask its token.
class CancellationSource {
public:
    explicit CancellationSource(
        CancellationToken parent = {}, CancellationToken second = {}, CancellationToken third = {}
    );

    CancellationToken Token() const;
    bool IsCancelled() const { return Token().stop_requested(); }

    // Everything that waits with this token ends before Cancel returns, so make it the last statement.
    void Cancel() const;
    void CancelAfter(TimeSpan span) const;

private:
    struct State;
    Ref<State> state_;
};

} // namespace Foundation
