#pragma once
// An alphabetic index: items in groups by the first letter of their text.

#include "Group.h"
#include "Platform/Foundation/Foundation.h"

#include <QCollator>

namespace Pryx::Core {

// The groups are "0-9", "A" to "Z" and "#" for all else, empty ones too. Accents do not count.
template <class T, class TextOf>
std::vector<Group<T>> ToCharacterGroups(const List<T>& source, const TextOf& selector) {
    std::vector<Group<T>> groups{{"0-9", {}}};
    for (char16_t letter = u'A'; letter <= u'Z'; ++letter)
        groups.push_back({QString(QChar(letter)), {}});
    groups.push_back({"#", {}});

    std::vector<T> sorted(source.begin(), source.end());
    std::ranges::stable_sort(sorted, QCollator(), selector);
    for (const T& item : sorted) {
        const QString first =
            QString(selector(item)).normalized(QString::NormalizationForm_D).left(1).toUpper();
        const QString key = !first.isEmpty() && first[0].isDigit() ? "0-9" : first;
        std::ranges::find(groups.begin(), groups.end() - 1, key, &Group<T>::Key)->Items.push_back(item);
    }
    return groups;
}

} // namespace Pryx::Core
