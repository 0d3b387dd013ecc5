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
};

template <class T>
class ConcurrentTaskManager final : public Object, public ITaskManager<T> {
public:
    using Fetcher = std::function<Task<T>(CancellationToken)>;

    explicit ConcurrentTaskManager(Fetcher fetcher) : fetcher_(std::move(fetcher)) {}

    Task<T> GetValueAsync(CancellationToken cancellation = {}) override {
        return fetch_.Join(std::move(cancellation), fetcher_);
    }

private:
    Fetcher fetcher_;
    SharedRun<T> fetch_{Unwatched::Stops};
};

} // namespace Pryx::Core
