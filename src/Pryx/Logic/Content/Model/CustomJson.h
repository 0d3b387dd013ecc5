#pragma once
// Types whose form in JSON no table can describe read and write themselves, and are then members like others:
//     void Read(const Json& json);    Json Write() const;

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

template <class T>
concept HasCustomJson = requires(T value, const Json& json) {
    value.Read(json);
    { value.Write() } -> std::same_as<Json>;
};

inline void AddIfPresent(Json& object, const QString& name, const QString& text) {
    if (!text.isEmpty())
        object.Add(name, text);
}

} // namespace Pryx::Logic

template <Pryx::Logic::HasCustomJson T>
struct Foundation::Detail::CodecFor<T> {
    static void Read(const Codec&, const Json& json, void* member, Rules) {
        static_cast<T*>(member)->Read(json);
    }

    static Json Write(const Codec&, const void* member, Rules, Use) {
        return static_cast<const T*>(member)->Write();
    }

    static constexpr Codec Value{Read, Write};
};
