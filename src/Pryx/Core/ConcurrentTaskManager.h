#pragma once
// ConcurrentTaskManager<T>: callers who ask while a fetch is running share it. It is cancelled when the last
// of them has given up, and each call after its end starts a new one.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Core {

template <class T>
class ITaskManager {
public:
    virtual ~ITaskManager() = default;
    virtual Task<T> GetValueAsync(CancellationToken cancellation = {}) = 0;
    virtual void Dispose() = 0; // cancels what runs, and the wait of all callers
};

template <class T>
class ConcurrentTaskManager final : public Object, public ITaskManager<T> {
public:
    using Fetcher = std::function<Task<T>(CancellationToken)>;

    explicit ConcurrentTaskManager(Fetcher fetcher) : fetcher_(std::move(fetcher)) {}

    Task<T> GetValueAsync(CancellationToken cancellation = {}) override {
        const CancellationSource either(cancellation, callers_.Token());
        co_return co_await fetch_.Join(either.Token(), fetcher_);
    }

    void Dispose() override { std::exchange(callers_, CancellationSource()).Cancel(); }

private:
    Fetcher fetcher_;
    CancellationSource callers_;
    SharedRun<T> fetch_{Unwatched::Stops};
};

} // namespace Pryx::Core
