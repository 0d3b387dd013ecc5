#pragma once
// What lists of the screen and plain ones share.

#include "Platform/Foundation/Foundation.h"

#include <deque>

namespace Pryx::Core {

ENUM(TrimStrategy, HeadFirst, TailFirst)

// Call it after each insertion to keep at most so many items; a negative size keeps all.
template <class Items>
void TrimExcessItems(Items& items, int maxSize, TrimStrategy strategy = TrimStrategy::HeadFirst) {
    const auto count = [&items] {
        if constexpr (requires { items.Count(); })
            return items.Count();
        else
            return int(items.size());
    };
    while (maxSize >= 0 && count() > maxSize) {
        const int index = strategy == TrimStrategy::HeadFirst ? 0 : count() - 1;
        if constexpr (requires { items.RemoveAt(index); })
            items.RemoveAt(index);
        else
            items.erase(items.begin() + index);
    }
}

// A list of plain values that tells of each change, and keeps at most so many.
template <class T>
class FixedSizeObservableCollection {
public:
    Core::TrimStrategy TrimStrategy = Core::TrimStrategy::HeadFirst;

    FixedSizeObservableCollection() = default;
    explicit FixedSizeObservableCollection(const std::vector<T>& items)
        : items_(items.begin(), items.end()) {}

    int MaxSize() const { return maxSize_; } // negative: no limit
    void SetMaxSize(int size) {
        if (size != maxSize_)
            TrimExcessItems(*this, maxSize_ = size, TrimStrategy);
    }

    int Count() const { return int(items_.size()); }
    const T& operator[](int index) const { return items_.at(index); }
    auto begin() const { return items_.begin(); }
    auto end() const { return items_.end(); }

    void Add(T item) { Insert(Count(), std::move(item)); }
    void Insert(int index, T item) {
        items_.insert(items_.begin() + index, std::move(item));
        Inserted.Raise(index);
        TrimExcessItems(*this, maxSize_, TrimStrategy);
    }
    void RemoveAt(int index) {
        items_.erase(items_.begin() + index);
        Removed.Raise(index);
    }
    void Move(int oldIndex, int newIndex) {
        T item = std::move(items_.at(oldIndex));
        items_.erase(items_.begin() + oldIndex);
        items_.insert(items_.begin() + newIndex, std::move(item));
        Moved.Raise({oldIndex, newIndex});
    }

    Event<int> Inserted; // with the index
    Event<int> Removed;
    Event<std::pair<int, int>> Moved;

private:
    std::deque<T> items_;
    int maxSize_ = -1;
};

// Brings the list to these items with few changes; equal ones stay. True when anything has changed.
template <class T, class Items>
bool Merge2(FixedSizeObservableCollection<T>& source, const Items& collection) {
    bool hasChanged = false;
    int next = 0;
    for (const T& item : collection) {
        next = std::min(next, source.Count()); // a full list has dropped some
        const int found = int(std::find(source.begin() + next, source.end(), item) - source.begin());
        hasChanged |= found != next || found == source.Count();
        if (found == source.Count())
            source.Insert(next, item);
        else if (found != next)
            source.Move(found, next);
        ++next;
    }
    for (; source.Count() > next; hasChanged = true)
        source.RemoveAt(source.Count() - 1);
    return hasChanged;
}

// Each item, followed by all that is below it.
template <class T, class ChildrenOf>
List<T> Flatten(const List<T>& source, const ChildrenOf& childrenSelector) {
    List<T> all{};
    for (const T& item : source) {
        all.Add(item);
        for (const T& below : Flatten<T>(childrenSelector(item), childrenSelector))
            all.Add(below);
    }
    return all;
}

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
