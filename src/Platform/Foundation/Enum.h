#pragma once
// Enumerations that know their names, for logs, QML and JSON.
//     ENUM(SecurityAction, None, Other, ChangePassword)
//     WIRE(SecurityAction, "none", "other", "change-password")
// WIRE gives the texts in JSON, in the same order; without it they are the names. "Other = 4" is allowed.
//     FALLBACK(SecurityAction, Other)
// FALLBACK names the member that stands for texts and numbers which the enumeration does not know; an
// optional member of a record stays absent then. Without it, reading them fails. All three stand in a
// namespace, not in a class.

#include <algorithm>
#include <initializer_list>
#include <optional>
#include <QString>
#include <string_view>
#include <vector>

namespace Foundation {

class EnumInfo {
public:
    struct Entry {
        QString Name;
        QString Wire;
        int Value;
    };

    EnumInfo(const char* names, const char* wire, std::optional<int> fallback = {});

    const std::vector<Entry>& Entries() const { return entries_; }
    const Entry* Find(int value) const;
    std::optional<int> Parse(const QString& text) const; // wire text, else name; exactly, else ignoring case
    std::optional<int> Fallback() const { return fallback_; }

private:
    std::vector<Entry> entries_;
    std::optional<int> fallback_;
};

constexpr std::size_t CountNames(std::string_view names) {
    return 1 + std::size_t(std::ranges::count(names, ','));
}

#define ENUM(Name_, ...) \
    enum class Name_ : int { __VA_ARGS__ }; \
    [[maybe_unused]] constexpr const char* NamesOf(Name_) { \
        return #__VA_ARGS__; \
    }

#define WIRE(Name_, ...) \
    [[maybe_unused]] constexpr const char* WireOf(Name_) { \
        return #__VA_ARGS__; \
    } \
    static_assert( \
        std::initializer_list<const char*>{__VA_ARGS__}.size() == Foundation::CountNames(NamesOf(Name_{})) \
    );

#define FALLBACK(Name_, Member_) \
    [[maybe_unused]] constexpr std::optional<int> FallbackOf(Name_) { \
        return int(Name_::Member_); \
    }

constexpr const char* WireOf(...) {
    return "";
}

constexpr std::optional<int> FallbackOf(...) {
    return {};
}

template <class E>
const EnumInfo& InfoOf() {
    static const EnumInfo info(NamesOf(E{}), WireOf(E{}), FallbackOf(E{}));
    return info;
}

template <class E>
QString NameOf(E value) {
    const EnumInfo::Entry* entry = InfoOf<E>().Find(int(value));
    return entry ? entry->Name : QString::number(int(value));
}

} // namespace Foundation
