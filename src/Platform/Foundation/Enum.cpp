/*
 * Builds the table behind an enumeration from the source text of its members, and looks entries up
 * by number or text. Wire texts start out as the names and are replaced by position when there are
 * any.
 */
#include "Enum.h"

#include <algorithm>
#include <QStringList>

namespace Foundation {

static QStringList QuotedParts(const QString& text) {
    QStringList between = text.split(u'"');
    QStringList parts;
    // Pieces at odd places lie between quotes, so a comma inside a text does no harm.
    for (qsizetype i = 1; i < between.size(); i += 2)
        parts += between[i];
    return parts;
}

EnumInfo::EnumInfo(const char* names, const char* wire, std::optional<int> fallback) : fallback_(fallback) {
    int next = 0;
    for (const QString& declaration : QString::fromLatin1(names).split(u',', Qt::SkipEmptyParts)) {
        const QString name = declaration.section(u'=', 0, 0).trimmed();
        const QString value = declaration.section(u'=', 1).trimmed();
        // Members without a value count on from the last one: "A, B = 4, C" gives 0, 4, 5.
        if (!value.isEmpty())
            next = value.toInt(nullptr, 0);
        entries_.push_back({name, name, next++});
    }
    if (!*wire)
        return;
    QStringList texts = QuotedParts(QString::fromUtf8(wire));
    for (qsizetype i = 0; i < texts.size(); ++i)
        entries_[i].Wire = texts[i];
}

const EnumInfo::Entry* EnumInfo::Find(int value) const {
    const auto found = std::ranges::find(entries_, value, &Entry::Value);
    return found == entries_.end() ? nullptr : &*found;
}

std::optional<int> EnumInfo::Parse(const QString& text) const {
    // An exact match anywhere wins over an earlier entry that differs in case.
    for (const auto sensitivity : {Qt::CaseSensitive, Qt::CaseInsensitive}) {
        for (const auto part : {&Entry::Wire, &Entry::Name}) {
            for (const Entry& entry : entries_)
                if ((entry.*part).compare(text, sensitivity) == 0)
                    return entry.Value;
        }
    }
    return {};
}

} // namespace Foundation
