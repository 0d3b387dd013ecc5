#pragma once
// Values that several callers need and only one fetches. Each caller cancels only its own waiting.

#include "Kest/Sdk/Errors/ApiExceptions.h"

namespace Kest::Sdk {

// ThreadSafeStash<T>: a value that is fetched when somebody needs it fresh, and that may also come from
// elsewhere.
//     co_await session_->EnsureStashFreshnessAsync(cancellation);
//     co_return session_->GetStashValue();
template <class T>
class ThreadSafeStash final : public Object {
public:
    using Populator = std::function<Task<T>(CancellationToken)>;

    void SetStashPopulateTask(Populator populator) { populator_ = std::move(populator); }

    Task<> EnsureStashFreshnessAsync(CancellationToken cancellation = {}) {
        if (!populator_)
            throw SdkMisconfiguredException("Cache must first have a population task added to it.");
        while (!isFresh_)
            co_await population_.Join(cancellation, [this](auto token) { return PopulateAsync(token); });
    }

    const T& GetStashValue() const { return value_; }
    bool IsPopulating() const { return population_.IsRunning(); }

    // Beats a population that is running: those who wait for it get this value.
    void SetStashValue(T value) {
        value_ = std::move(value);
        isFresh_ = true;
        current_.Cancel();
    }

    // What a running population brings is out of date by now: it starts anew.
    void ClearStash() {
        value_ = {};
        isFresh_ = false;
        current_.Cancel();
    }

private:
    // A population may itself be what clears the stash, each time anew. The last one counts, whatever
    // happens.
    static constexpr int MostPopulations = 4;

    Task<bool> PopulateAsync(CancellationToken cancellation) {
        for (int i = 1; !isFresh_; ++i) {
            ThrowIfCancelled(cancellation);
            const CancellationSource mine(cancellation);
            current_ = i < MostPopulations ? mine : CancellationSource();
            const auto populated = co_await Settle(populator_(mine.Token()));
            if (mine.IsCancelled() || isFresh_)
                continue;
            value_ = co_await populated.Work;
            isFresh_ = true;
        }
        co_return true;
    }

    Populator populator_;
    SharedRun<bool> population_{Unwatched::Stops};
    CancellationSource current_; // of the population that is running
    T value_{};
    bool isFresh_ = false;
};

// FetchAndCache<T>: the first caller starts the fetch, and everybody gets its outcome, a failure too, until
// the cache is cleared. Nobody's cancellation reaches the fetch.
template <class T = void>
class FetchAndCache final : public Object {
public:
    using Fetcher = std::function<Task<T>(CancellationToken)>;

    explicit FetchAndCache(Fetcher fetcher) : fetcher_(std::move(fetcher)) {}

    Task<T> GetValueAsync(CancellationToken cancellation = {}) {
        if (!fetch_)
            fetch_ = fetcher_({});
        return Wait(*fetch_, std::move(cancellation));
    }

    void ClearCache() { fetch_.reset(); }

private:
    Fetcher fetcher_;
    std::optional<Task<T>> fetch_;
};

// One run of an operation for all who ask for it. For another run make another one.
using TaskResultCollator = FetchAndCache<>;

} // namespace Kest::Sdk
