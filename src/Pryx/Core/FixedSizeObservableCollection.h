#pragma once
// FixedSizeObservableCollection<T>: a list of plain values that tells of each change and keeps at most so
// many, such as the newest lines of a log. TrimExcessItems does the same for a std::deque.

#include "Platform/Foundation/Foundation.h"

#include <deque>

namespace Pryx::Core {

ENUM(TrimStrategy, HeadFirst, TailFirst)

// Call it after each insertion; a negative size keeps all.
template <class Items>
void TrimExcessItems(Items& items, int maxSize, TrimStrategy strategy = TrimStrategy::HeadFirst) {
    while (maxSize >= 0 && std::ssize(items) > maxSize)
        items.erase(strategy == TrimStrategy::HeadFirst ? items.begin() : items.end() - 1);
}

template <class T>
class FixedSizeObservableCollection {
public:
    struct Change {
        int Index;
        T Item;
    };

    FixedSizeObservableCollection() = default;
    explicit FixedSizeObservableCollection(const std::vector<T>& items)
        : items_(items.begin(), items.end()) {}

    Core::TrimStrategy TrimStrategy = Core::TrimStrategy::HeadFirst;
    int MaxSize() const { return maxSize_; } // negative: no limit
    void SetMaxSize(int size) {
        if (std::exchange(maxSize_, size) != size)
            TrimExcessItems();
    }

    int Count() const { return int(items_.size()); }
    const T& operator[](int index) const { return items_.at(index); }
    auto begin() const { return items_.begin(); }
    auto end() const { return items_.end(); }

    void Add(T item) { Insert(Count(), std::move(item)); }
    void Insert(int index, T item) {
        items_.insert(items_.begin() + index, item);
        Inserted.Raise({index, std::move(item)});
        TrimExcessItems();
    }
    void RemoveAt(int index) {
        T item = std::move(items_.at(index));
        items_.erase(items_.begin() + index);
        Removed.Raise({index, std::move(item)});
    }
    void Move(int from, int to) {
        T item = std::move(items_.at(from));
        items_.erase(items_.begin() + from);
        items_.insert(items_.begin() + to, std::move(item));
        Moved.Raise({from, to});
    }
    void Clear() {
        while (Count() > 0)
            RemoveAt(Count() - 1);
    }

    Event<Change> Inserted;
    Event<Change> Removed;
    Event<std::pair<int, int>> Moved;

private:
    void TrimExcessItems() {
        while (maxSize_ >= 0 && Count() > maxSize_)
            RemoveAt(TrimStrategy == Core::TrimStrategy::HeadFirst ? 0 : Count() - 1);
    }

    std::deque<T> items_;
    int maxSize_ = -1;
};

} // namespace Pryx::Core
