#pragma once
// An alphabetic index: items in groups by the first letter of their text.
// For features to come: only its tests use it so far.

#include "Group.h"
#include "Platform/Foundation/Foundation.h"

#include <QCollator>

namespace Pryx::Core {

QStringList IndexLetters(const QLocale& language); // "A" to "Z", and those that only some languages have

// The groups are "0-9", the letters of the language and "#" for all else, empty ones too. Other accents do
// not count.
template <class T, class TextOf>
std::vector<Group<T>> ToCharacterGroups(
    const List<T>& source, const TextOf& selector, const QLocale& language = {}
) {
    const QStringList letters = IndexLetters(language);
    std::vector<Group<T>> groups{{"0-9", {}}};
    for (const QString& letter : letters)
        groups.push_back({letter, {}});
    groups.push_back({"#", {}});

    std::vector<T> sorted(source.begin(), source.end());
    std::ranges::stable_sort(sorted, QCollator(language), selector);
    for (const T& item : sorted) {
        const QString text = language.toUpper(selector(item));
        const QString first = text.normalized(QString::NormalizationForm_C).left(1);
        const QString plain = text.normalized(QString::NormalizationForm_D).left(1);
        const bool isDigit = !first.isEmpty() && first[0].isDigit();
        const QString key = isDigit ? "0-9" : letters.contains(first) ? first : plain;
        std::ranges::find(groups.begin(), groups.end() - 1, key, &Group<T>::Key)->Items.push_back(item);
    }
    return groups;
}

} // namespace Pryx::Core
