#pragma once
// FetchAndCache<T>: keeps the last value of a fetch. Callers share one fetch, and each cancels only its own
// waiting; when the last has gone, the fetch is cancelled.
//     FetchAndCache<Answer> answer([](CancellationToken token) { return AskAsync(token); });

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Media {

template <class T>
class FetchAndCache : public Object {
public:
    using Fetcher = std::function<Task<T>(CancellationToken)>;

    explicit FetchAndCache(Fetcher fetcher) : fetcher_(std::move(fetcher)) {}

    // With `refresh`, the value kept is replaced as soon as a newer one has been fetched.
    Task<T> GetValueAsync(bool refresh, CancellationToken cancellation) {
        if (cached_ && !refresh)
            co_return *cached_;
        co_return co_await fetch_.Join(cancellation, [self = Ref(this)](CancellationToken token) -> Task<T> {
            const T value = co_await self->fetcher_(token);
            self->cached_ = value;
            co_return value;
        });
    }

private:
    Fetcher fetcher_;
    SharedRun<T> fetch_{Unwatched::Stops};
    std::optional<T> cached_;
};

} // namespace Pryx::Media
