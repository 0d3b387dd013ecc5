#pragma once
// StoredRecord<T>: one secret of the cache that a session cannot do without, whether or not the disk plays
// along. What cannot be read counts as absent; what cannot be written serves until the program ends, and is
// tried once more then.

#include "Cache.h"

namespace Kest::Sdk {

template <class T>
class StoredRecord final : public Object {
public:
    StoredRecord(Ref<ICache> cache, QString name) : cache_(std::move(cache)), key_(std::move(name), true) {
        Require("cache", cache_);
    }

    Task<Ref<T>> GetAsync(CancellationToken cancellation = {}) {
        if (held_)
            co_return held_;
        const auto read = TryGetRecordAsync<T>(cache_, key_, cancellation);
        co_return co_await Try(read, "Unable to read the stored " + key_.Name, Ref<T>());
    }

    Task<> SetAsync(Ref<T> record) { // an absent one removes what is stored
        held_ = record;
        const auto stored =
            record ? cache_->SetItemAsync(key_, ToJson(*record)) : cache_->TryDeleteItemAsync(key_);
        const Outcome<void> settled = co_await Settle(stored);
        // A locked keyring may hide the record of another user, which must not be replaced once it opens.
        isDue_ = settled.Failure && !settled.Failed<System::SecretFailure>();
        co_await Try(settled.Work, "Unable to store " + key_.Name, Also::Cancellations);
    }

    Task<> FinishAsync() { // a disk that was full may have room again
        if (isDue_)
            co_await SetAsync(held_);
    }

private:
    Ref<ICache> cache_;
    CacheKey key_;
    Ref<T> held_;
    bool isDue_ = false; // to be written
};

} // namespace Kest::Sdk
