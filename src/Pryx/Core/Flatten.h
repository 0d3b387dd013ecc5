#pragma once
// Flatten: a tree as a list. Each item is followed by all that is below it.
//     Flatten(menu->Entries, [](const Ref<Entry>& entry) { return entry->Children; })
// For features to come: only its tests use it so far.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Core {

template <class T, class ChildrenOf>
List<T> Flatten(const List<T>& source, const ChildrenOf& childrenSelector) {
    auto all = List<T>::Empty();
    for (const T& item : source) {
        all.Add(item);
        for (const T& below : Flatten<T>(childrenSelector(item), childrenSelector))
            all.Add(below);
    }
    return all;
}

} // namespace Pryx::Core
