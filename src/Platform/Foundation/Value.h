#pragma once
// Value: one thing of any kind, for dictionaries of variables and properties of log entries.
//     Values values{{"asset", video}, {"position", 3}, {"kind", TileKind::Hero}};
//     if (auto asset = values.At("asset").To<Video>()) ...

#include "DateTime.h"
#include "Dict.h"
#include "Enum.h"
#include "List.h"

#include <QUrl>
#include <QUuid>
#include <variant>

namespace Foundation {

class Json;

class Value {
public:
    using Items = Foundation::List<Value>;
    using Entries = Foundation::Dict<Value>;

    Value() = default; // null
    Value(bool flag) : content_(flag) {}
    Value(int number) : content_(number) {}
    Value(qint64 number) : content_(number) {}
    Value(double number) : content_(number) {}
    Value(const QString& text);
    Value(const char* text) : Value(QString::fromUtf8(text)) {}
    Value(const QUuid& id) : content_(id) {}
    Value(const QUrl& url) : content_(url) {}
    Value(DateTime date) : content_(date) {}
    Value(Items items); // lists and dictionaries are shared, not copied
    Value(Entries entries);

    template <class Number, class Unit>
    Value(std::chrono::duration<Number, Unit> span) : content_(TimeSpan(span)) {}

    template <class E>
        requires std::is_enum_v<E>
    Value(E value) : content_(EnumValue{&InfoOf<E>(), int(value)}) {}

    template <class T>
    Value(const Ref<T>& object) {
        if (object)
            content_ = Ref<Object>(object.Owner());
    }

    template <class T>
    Value(T*) = delete; // a pointer would count as a flag

    bool IsNull() const { return content_.index() == 0; }

    // Exactly this type, else none: an int is no double.
    template <class T>
    std::optional<T> As() const {
        if constexpr (std::is_enum_v<T>) {
            const EnumValue* value = std::get_if<EnumValue>(&content_);
            return value && value->Info == &InfoOf<T>() ? std::optional(T(value->Number)) : std::nullopt;
        } else {
            const T* value = std::get_if<T>(&content_);
            return value ? std::optional(*value) : std::nullopt;
        }
    }

    // The object as a T, which may be a base or an interface; absent when it is none.
    template <class T>
    Ref<T> To() const {
        const Ref<Object>* object = std::get_if<Ref<Object>>(&content_);
        return object ? object->template As<T>() : Ref<T>();
    }

    Items* ToList() const; // null when it is none
    Entries* ToDict() const;
    QString ToText() const; // as logs and templates show it
    Json ToJson() const;    // as reports tell it: records without their secrets

private:
    struct EnumValue {
        const EnumInfo* Info;
        int Number;
    };

    std::variant<
        std::monostate,
        bool,
        int,
        qint64,
        double,
        QString,
        QUuid,
        QUrl,
        DateTime,
        TimeSpan,
        EnumValue,
        Ref<Object>>
        content_;
};

using Values = Dict<Value>;

} // namespace Foundation
