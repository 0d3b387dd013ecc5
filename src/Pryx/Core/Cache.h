#pragma once
// Cache<T>: one value that is made anew when it has grown old.
//     co_return co_await cache_->GetValueAsync([this](auto token) { return LoadAsync(token); }, {}, cancellation);

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Core {

struct CacheOptions {
    bool FallbackOnFailure = false; // to the value before, if there is one
    bool CheckMostRecent = false;   // make it anew in any case
};

template <class T>
class Cache final : public Object {
public:
    explicit Cache(std::optional<TimeSpan> timeToLive = {}) : TimeToLive(timeToLive) {}
    Cache(std::optional<TimeSpan> timeToLive, T value)
        : TimeStamp(Clock::Now()),
          TimeToLive(timeToLive),
          value_(std::move(value)) {}

    std::optional<DateTime> TimeStamp;  // of the last value
    std::optional<TimeSpan> TimeToLive; // without one a value is never fresh, with Forever always

    const T& CachedValue() const { return value_; } // fresh or not

    bool IsFresh() const {
        if (!TimeStamp || !TimeToLive || *TimeToLive <= TimeSpan::zero())
            return false;
        return *TimeToLive == Forever || Clock::IsWithin(*TimeToLive, *TimeStamp);
    }

    // Calls that overlap make one value each, and the later one stays.
    template <class Create>
    Task<T> GetValueAsync(Create create, CacheOptions options = {}, CancellationToken cancellation = {}) {
        if (IsFresh() && !options.CheckMostRecent)
            co_return value_;
        const auto created = co_await Settle(Async(std::move(create), cancellation));
        if (created.Failure) {
            const bool hasFallback = options.FallbackOnFailure && TimeStamp;
            if (!hasFallback || !Swallow(created.Failure, "Unable to renew a cached value"))
                created.Failure.Throw();
            co_return value_;
        }
        value_ = co_await created.Work;
        TimeStamp = Clock::Now();
        co_return value_;
    }

private:
    T value_{};
};

// The entry of that key, which is made with this time to live when it is not there.
template <class T, class Create>
Task<T> GetCacheValueAsync(
    Dict<Ref<Cache<T>>>& entries,
    const QString& key,
    std::optional<TimeSpan> timeToLive,
    Create create,
    CancellationToken cancellation = {}
) {
    Ref<Cache<T>>& entry = entries[key];
    if (!entry)
        entry = New<Cache<T>>(timeToLive);
    return entry->GetValueAsync(std::move(create), {}, std::move(cancellation));
}

// A key for arguments of any kind: 5, "abc" and null give "5_'abc'_{NULL}"; items of a list are joined with
// commas.
QString CreateCacheKeyOf(const List<Value>& arguments);

template <class... Arguments>
QString CreateCacheKey(const Arguments&... arguments) {
    return CreateCacheKeyOf(List<Value>(std::vector<Value>{Value(arguments)...}));
}

} // namespace Pryx::Core
