#pragma once
// Dict<T>: text to T in the order of insertion; overwriting keeps the place. Like a List, it can be absent.

#include "Failure.h"

#include <initializer_list>
#include <iterator>
#include <list>
#include <QHash>

namespace Foundation {

template <class T>
class Dict {
public:
    using Item = T;

    struct Entry {
        QString Name;
        T Value;
    };

    Dict() = default;                                                    // absent
    static Dict Empty() { return Dict(std::initializer_list<Entry>()); } // but present

    Dict(std::initializer_list<Entry> entries) : absent_(false) {
        for (const Entry& entry : entries)
            (*this)[entry.Name] = entry.Value;
    }

    Dict(const Dict& other) : entries_(other.entries_), absent_(other.absent_) { IndexAll(); }
    Dict(Dict&& other) noexcept { Swap(other); }
    ~Dict() = default;

    Dict& operator=(Dict other) noexcept {
        Swap(other);
        return *this;
    }

    explicit operator bool() const { return !absent_; }

    const T* Find(const QString& name) const { // null when it is not there
        const auto found = Seek(name);
        return found == entries_.end() ? nullptr : &found->Value;
    }

    const T& At(const QString& name) const {
        if (const T* value = Find(name))
            return *value;
        throw KeyNotFound(QStringLiteral("The given key was not present in the dictionary (%1).").arg(name));
    }

    // Adds it when it is not there. The others stay where they are in memory.
    T& operator[](const QString& name) {
        absent_ = false;
        const auto found = Seek(name);
        if (found != entries_.end())
            return const_cast<T&>(found->Value);
        entries_.push_back(Entry{name, {}});
        if (entries_.size() == IndexedFrom)
            IndexAll();
        else if (entries_.size() > IndexedFrom)
            places_.insert(name, std::prev(entries_.end()));
        return entries_.back().Value;
    }

    bool Remove(const QString& name) {
        const auto found = Seek(name);
        if (found == entries_.end())
            return false;
        places_.remove(name);
        entries_.erase(found);
        if (entries_.size() < IndexedFrom)
            places_.clear(); // it does not follow what is added from now on
        return true;
    }

    void Clear() { // empty, but present
        *this = {};
        absent_ = false;
    }

    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }
    std::size_t size() const { return entries_.size(); }
    bool empty() const { return entries_.empty(); }

private:
    using Entries = std::list<Entry>;

    static constexpr std::size_t IndexedFrom = 12; // fewer entries are found sooner by looking at each

    typename Entries::const_iterator Seek(const QString& name) const {
        if (!places_.isEmpty())
            return places_.value(name, entries_.end());
        auto entry = entries_.begin();
        while (entry != entries_.end() && entry->Name != name)
            ++entry;
        return entry;
    }

    void IndexAll() {
        places_.clear();
        if (entries_.size() < IndexedFrom)
            return;
        for (auto entry = entries_.begin(); entry != entries_.end(); ++entry)
            places_.insert(entry->Name, entry);
    }

    void Swap(Dict& other) noexcept {
        entries_.swap(other.entries_);
        places_.swap(other.places_);
        std::swap(absent_, other.absent_);
    }

    Entries entries_;
    QHash<QString, typename Entries::const_iterator> places_; // empty while there are few entries
    bool absent_ = true;
};

} // namespace Foundation
