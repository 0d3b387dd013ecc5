#pragma once
// What lists of all kinds share: the standard ones, Ground's and the observable ones of the screen.

#include "Platform/Ground/Ground.h"

namespace Pryx::Core {

namespace Detail {
template <class Items>
int CountOf(const Items& items) {
    if constexpr (requires { items.Count(); })
        return items.Count();
    else
        return int(items.size());
}

template <class Items>
void RemoveAt(Items& items, int index) {
    if constexpr (requires { items.RemoveAt(index); })
        items.RemoveAt(index);
    else
        items.erase(items.begin() + index);
}
} // namespace Detail

ENUM(TrimStrategy, HeadFirst, TailFirst)

// Call it after each insertion to keep at most so many items; a negative size keeps all.
template <class Items>
void TrimExcessItems(Items& items, int maxSize, TrimStrategy strategy = TrimStrategy::HeadFirst) {
    while (maxSize >= 0 && Detail::CountOf(items) > maxSize)
        Detail::RemoveAt(items, strategy == TrimStrategy::HeadFirst ? 0 : Detail::CountOf(items) - 1);
}

} // namespace Pryx::Core
