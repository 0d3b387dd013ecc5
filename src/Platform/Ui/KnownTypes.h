#pragma once
// KnownTypes: values as JSON and back, each as what it was, for what outlives the process: the parameters and
// states of pages. Records and enumerations must be known; what is not is left out, with an alert. So are the
// members of a record that are marked Secret.
//     KnownTypes::Add<DetailsNavigation>("details"); // at the start

#include "Platform/System/WithoutSecrets.h"

namespace Ui {

class KnownTypes {
public:
    template <class T>
    static void Add(const char* name) { // as stored: it must stay the same from version to version
        if constexpr (std::is_enum_v<T>)
            Add(OfPlain<T>(name));
        else
            Add(
                {name,
                 [](const Value& value) -> std::optional<Json> {
                     const Ref<T> record = value.To<T>();
                     const bool isExactly = record && &record->GetType() == &T::StaticType();
                     return isExactly ? std::optional(System::WithoutSecrets(*record)) : std::nullopt;
                 },
                 [](const Json& json) -> Value { return FromJson<T>(json); }}
            );
    }

    static Json Write(const Value& value);
    static Value Read(const Json& json); // null for what is not known

private:
    struct Kind {
        const char* Name;
        std::optional<Json> (*Write)(const Value& value); // none when the value is of another kind
        Value (*Read)(const Json& json);
    };

    template <class T>
    static constexpr Kind OfPlain(const char* name) {
        return {
            name,
            [](const Value& value) -> std::optional<Json> {
                const std::optional<T> content = value.As<T>();
                return content ? std::optional(Foundation::Detail::WriteItem(*content, {}, Use::Wire))
                               : std::nullopt;
            },
            [](const Json& json) -> Value {
                T content{};
                Foundation::Detail::ReadItem(json, content, {});
                return content;
            }
        };
    }

    static std::vector<Kind>& Kinds();
    static void Add(Kind kind);
};

} // namespace Ui
