#pragma once
// CachingService<T>: what pages keep to come back as they were, and values that are good for a while. There
// is one for each type of value.

#include "Pryx/Core/Cache.h"

namespace Pryx::Logic {

ENUM(CacheResultType, Hit, Miss, Expired)

template <class T>
struct CacheResult {
    T Value{}; // only with a hit
    CacheResultType Type = CacheResultType::Miss;
};

template <class T>
class CachingService final : public Object {
public:
    // Without a time to live, nothing is kept.
    void Add(const QString& key, T item, std::optional<TimeSpan> timeToLive) {
        if (!timeToLive || *timeToLive == TimeSpan::zero())
            return;
        for (auto entry = cache_.begin(); entry != cache_.end();) // nobody may ask for those any more
            if (const auto& [name, value] = *entry++; !value->IsFresh())
                cache_.Remove(QString(name));
        cache_[key] = New<Core::Cache<T>>(timeToLive, std::move(item));
    }

    CacheResult<T> Get(const QString& key) {
        const Ref<Core::Cache<T>>* found = cache_.Find(key);
        if (!found)
            return {};
        if ((*found)->IsFresh())
            return {(*found)->CachedValue(), CacheResultType::Hit};
        cache_.Remove(key);
        return {{}, CacheResultType::Expired};
    }

    bool Contains(const QString& key) const { return cache_.Find(key); } // expired ones too
    void Remove(const QString& key) { cache_.Remove(key); }
    void Remove(const List<QString>& keys) {
        for (const QString& key : keys)
            Remove(key);
    }
    void Clear() { cache_.Clear(); }

private:
    Dict<Ref<Core::Cache<T>>> cache_;
};

} // namespace Pryx::Logic
