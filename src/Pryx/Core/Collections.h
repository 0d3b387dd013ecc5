#pragma once
// What lists of the screen and plain ones share.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Core {

// An item of a list that is loaded again and again.
template <class T>
class IMergeable {
public:
    virtual ~IMergeable() = default;
    virtual bool Equals(const T& other) const = 0; // whether it stands for the same thing
    virtual bool Update(const T& other) = 0;       // takes over its values; true when any has changed
};

// Brings an observable list to these items. Those that it has already stay and are updated, so that the
// screen keeps them and the focus. True when anything has changed.
template <class Items, class T>
bool Merge(Items& source, const List<Ref<T>>& collection) {
    auto present = List<Ref<T>>::Empty();
    auto merged = List<Ref<T>>::Empty();
    for (int i = 0; i < source.Count(); ++i)
        present.Add(source[i]);

    bool hasChanged = false;
    auto rest = present;
    for (const Ref<T>& item : collection) {
        const auto isSame = [&item](const Ref<T>& old) { return old->Equals(*item); };
        const auto same = std::find_if(rest.begin(), rest.end(), isSame);
        if (same == rest.end()) {
            merged.Add(item);
            continue;
        }
        const Ref<T> old = merged.Add(*same);
        rest.RemoveAt(same - rest.begin());
        hasChanged |= old != item && old->Update(*item);
    }
    if (merged == present)
        return hasChanged;
    source.Reset(merged);
    return true;
}

// Brings the list to these items with few changes; equal ones stay. True when anything has changed.
template <class Source, class Items>
bool Merge2(Source& source, const Items& collection) {
    bool hasChanged = false;
    int next = 0;
    for (const auto& item : collection) {
        next = std::min(next, source.Count()); // a full list has dropped some
        int found = next;
        while (found < source.Count() && !(source[found] == item))
            ++found;
        hasChanged |= found != next || found == source.Count();
        if (found == source.Count())
            source.Insert(next, {item});
        else if (found != next)
            source.Move(found, next);
        ++next;
    }
    for (; source.Count() > next; hasChanged = true)
        source.RemoveAt(source.Count() - 1);
    return hasChanged;
}

template <class T>
void Merge(Dict<T>& source, const Dict<T>& dictionary) {
    for (const auto& entry : dictionary)
        source[entry.Name] = entry.Value;
}

template <class T>
T GetValueOrDefault(const Dict<T>& source, const QString& key, std::type_identity_t<T> defaultValue = {}) {
    const T* value = source.Find(key);
    return value ? *value : defaultValue;
}

} // namespace Pryx::Core
