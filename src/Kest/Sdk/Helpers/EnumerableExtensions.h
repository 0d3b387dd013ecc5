#pragma once
// Named values as the query of an address, or as the body of a form.

#include "Platform/Foundation/Foundation.h"

#include <QUrl>

namespace Kest::Sdk {

inline QString ValueText(const Json& value) {
    return value.IsText() ? value.ToText() : QString::fromUtf8(value.Write());
}

// "name=value&…", in the order of the entries. Only the values are escaped.
template <class Entries>
QString GetEntriesAsUriEscapedQueryString(const Entries& dictionary) {
    if constexpr (std::is_constructible_v<bool, const Entries&>)
        REQUIRE(dictionary);
    QStringList pieces;
    for (const auto& [name, value] : dictionary)
        pieces += name + u'=' + QString::fromLatin1(QUrl::toPercentEncoding(value));
    return pieces.join(u'&');
}

inline QString GetEntriesAsUriEscapedQueryString(const Json& dictionary) { // an object
    std::vector<Dict<QString>::Entry> entries;
    for (const Json& member : dictionary.Members())
        entries.push_back({member.Name, ValueText(member)});
    return GetEntriesAsUriEscapedQueryString(entries);
}

} // namespace Kest::Sdk
