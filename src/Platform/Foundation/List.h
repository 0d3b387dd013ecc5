#pragma once
// List<T>: a std::vector that can also be absent, as lists of a service can. For references always use it:
// QList compiles its code anew for every type.

#include "Object.h"

#include <algorithm>
#include <initializer_list>
#include <QString>
#include <vector>

namespace Foundation {

template <class T>
class List {
public:
    using Item = T;

    List() = default;                                      // absent
    static List Empty() { return List(std::vector<T>()); } // but present
    List(std::initializer_list<T> items) : items_(items), absent_(false) {}
    explicit List(std::vector<T> items) : items_(std::move(items)), absent_(false) {}

    explicit operator bool() const { return !absent_; }
    bool operator==(const List&) const = default;

    T& Add(T item = {}) {
        absent_ = false;
        return items_.emplace_back(std::move(item));
    }

    void RemoveAt(std::size_t index) { items_.erase(items_.begin() + index); }

    void Clear() { // empty, but present
        absent_ = false;
        items_.clear();
    }

    T& operator[](std::size_t index) { return items_.at(index); }
    const T& operator[](std::size_t index) const { return items_.at(index); }

    // Lower case: the names that range-based for and the standard algorithms look for.
    auto begin() { return items_.begin(); }
    auto begin() const { return items_.begin(); }
    auto end() { return items_.end(); }
    auto end() const { return items_.end(); }
    std::size_t size() const { return items_.size(); }
    bool empty() const { return items_.empty(); }

private:
    std::vector<T> items_;
    bool absent_ = true;
};

// All lists of references share the code of one: hundreds of record types would otherwise compile their own.
template <class T>
class List<Ref<T>> {
public:
    using Item = Ref<T>;

    List() = default;
    static List Empty() { return List(std::initializer_list<Ref<T>>()); }

    List(std::initializer_list<Ref<T>> items) {
        Clear();
        for (const Ref<T>& item : items)
            Add(item);
    }

    explicit operator bool() const { return bool(items_); }
    bool operator==(const List&) const = default;

    Ref<T>& Add(Ref<T> item = {}) { return Typed(items_.Add(std::move(item))); }
    void RemoveAt(std::size_t index) { items_.RemoveAt(index); }
    void Clear() { items_.Clear(); }

    Ref<T>& operator[](std::size_t index) { return Typed(items_[index]); }
    const Ref<T>& operator[](std::size_t index) const { return const_cast<List&>(*this)[index]; }

    Ref<T>* begin() { return items_.empty() ? nullptr : &Typed(items_[0]); }
    const Ref<T>* begin() const { return const_cast<List&>(*this).begin(); }
    Ref<T>* end() { return begin() + size(); }
    const Ref<T>* end() const { return begin() + size(); }
    std::size_t size() const { return items_.size(); }
    bool empty() const { return items_.empty(); }

private:
    // Ref<T> adds no members to AnyRef, so one may stand for the other.
    static Ref<T>& Typed(AnyRef& reference) {
        static_assert(sizeof(Ref<T>) == sizeof(AnyRef));
        return static_cast<Ref<T>&>(reference);
    }

    List<AnyRef> items_;
};

template <class Range, class T>
bool Contains(const Range& items, const T& wanted) {
    return std::find(std::begin(items), std::end(items), wanted) != std::end(items);
}

inline bool Contains(const List<QString>& texts, const QString& wanted, Qt::CaseSensitivity sensitivity) {
    return std::ranges::any_of(texts, [&](const QString& text) {
        return text.compare(wanted, sensitivity) == 0;
    });
}

inline bool IsBlank(const QString& text) { // nothing, or nothing but white space
    return QStringView(text).trimmed().isEmpty();
}

} // namespace Foundation
