#pragma once
// HasEach: at compile time, whether a table has a line for each value of an enumeration, which counts from 0
// and has a fixed type. Whoever adds a value hears of the table.
//     static_assert(HasEach<RowKind::Kind>(RowKinds, &KindInfo::Kind));

#include <algorithm>
#include <string_view>

namespace Foundation {

namespace Detail {
// The compiler writes others as a cast: "[Value = (Kind)12]".
template <auto Value>
consteval bool IsNamed() {
    return std::string_view(__PRETTY_FUNCTION__).find("= (") == std::string_view::npos;
}
} // namespace Detail

template <class Enum, int First = 0>
consteval bool HasEach(const auto& table, auto column) {
    if constexpr (Detail::IsNamed<Enum(First)>())
        return std::ranges::find(table, Enum(First), column) != std::end(table) &&
            HasEach<Enum, First + 1>(table, column);
    else
        return First > 0;
}

} // namespace Foundation
