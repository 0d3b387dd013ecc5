#pragma once
// ListsByKey: lists under the keys of languages or countries. A document's list takes the place of the one
// under the same key, the others remain.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Config {

template <class T>
struct ListsByKey : Dict<List<T>> {
    using Dict<List<T>>::Dict;
};

} // namespace Pryx::Config

template <class T>
struct Foundation::Detail::CodecFor<Pryx::Config::ListsByKey<T>> {
    using Lists = Foundation::Dict<Foundation::List<T>>;

    static void Read(const Codec& codec, const Json& json, void* member, Rules rules) {
        auto& lists = static_cast<Lists&>(*static_cast<Pryx::Config::ListsByKey<T>*>(member));
        for (const Json& entry : json.Members())
            lists[entry.Name] = {};
        CodecFor<Lists>::Read(codec, json, &lists, rules);
    }

    static Json Write(const Codec& codec, const void* member, Rules rules, Use use) {
        const Lists& lists = *static_cast<const Pryx::Config::ListsByKey<T>*>(member);
        return CodecFor<Lists>::Write(codec, &lists, rules, use);
    }

    static constexpr Codec Value{Read, Write};
};
