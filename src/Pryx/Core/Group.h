#pragma once
// Group<T>: items under a key, for a list in sections.

#include <QString>
#include <vector>

namespace Pryx::Core {

template <class T>
struct Group {
    QString Key;
    std::vector<T> Items;

    auto begin() const { return Items.begin(); }
    auto end() const { return Items.end(); }
};

} // namespace Pryx::Core
