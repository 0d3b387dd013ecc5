#pragma once
// Tables that fill an object from an element. A row says where a value stands, which member takes it, and by
// which rule it is read.
//     static const XmlFields<Icon> fields{
//         Attribute("width", &Icon::Width, XmlInteger),
//         Child("IconClicks/IconClickThrough", &Icon::ClickThrough, GetUriValue),
//         Children("IconViewTracking", &Icon::ViewTracking, AsWritten),
//     };
//     return fields.Load(element);
// A rule is a function of the text, which is null when it is missing, or of the element. It may throw. When
// it gives an empty optional, the member keeps its value and a list gets no item.

#include "XmlElement.h"

namespace Pryx::Media::Advertising {

template <class T>
class XmlFields {
public:
    using Field = std::function<void(T& target, const XmlElement& element)>;

    XmlFields(std::initializer_list<Field> fields) : fields_(fields) {}

    Ref<T> Load(const XmlElement& element) const { return Fill(New<T>(), element); }

    Ref<T> Fill(Ref<T> target, const XmlElement& element) const {
        for (const Field& field : fields_)
            field(*target, element);
        return target;
    }

private:
    std::vector<Field> fields_;
};

namespace Xml {
template <class Rule>
auto Apply(const Rule& rule, const XmlElement& element) {
    if constexpr (std::is_invocable_v<Rule, const QString&>)
        return rule(element.Text());
    else
        return rule(element);
}

template <class Value, class Use>
void IfPresent(const Value& value, Use use) {
    if constexpr (requires { value.has_value(); }) {
        if (value)
            use(*value);
    } else {
        use(value);
    }
}

template <class Member, class Value>
void Assign(Member& member, const Value& value) {
    IfPresent(value, [&](const auto& present) { member = present; });
}

// ---- Rows

// The rule may also be one of Extensions/XmlExtensions.h.
template <class Member, class Rule>
auto Attribute(QString name, Member member, Rule rule) {
    return [=](auto& target, const XmlElement& element) {
        if constexpr (std::is_invocable_v<Rule, const QString&>)
            Assign(target.*member, rule(element.Attribute(name)));
        else
            Assign(target.*member, rule(element.Attributes(), name));
    };
}

template <class Member, class Rule>
auto Self(Member member, Rule rule) {
    return [=](auto& target, const XmlElement& element) { Assign(target.*member, Apply(rule, element)); };
}

// The rule is asked also when the child is missing.
template <class Member, class Rule>
auto Child(QString path, Member member, Rule rule) {
    return [=](auto& target, const XmlElement& element) {
        Assign(target.*member, Apply(rule, element.Child(path)));
    };
}

template <class Member, class Rule>
auto OptionalChild(QString path, Member member, Rule rule) {
    return [=](auto& target, const XmlElement& element) {
        if (const XmlElement& child = element.Child(path))
            Assign(target.*member, Apply(rule, child));
    };
}

template <class Member, class Rule>
auto Children(QString path, Member list, Rule rule) {
    return [=](auto& target, const XmlElement& element) {
        for (const XmlElement* child : element.Children(path))
            IfPresent(Apply(rule, *child), [&](const auto& item) { (target.*list).Add(item); });
    };
}

// ---- Rules. These give nothing for a text that they cannot read; numbers are those of the C locale.

inline QString AsWritten(const QString& text) {
    return text;
}

inline std::optional<int> ToNullableInt(const QString& text) {
    bool isNumber = false;
    const int number = text.toInt(&isNumber);
    return isNumber ? std::optional(number) : std::nullopt;
}

inline std::optional<qint64> ToNullableLong(const QString& text) {
    bool isNumber = false;
    const qint64 number = text.toLongLong(&isNumber);
    return isNumber ? std::optional(number) : std::nullopt;
}

inline std::optional<double> ToNullableDouble(const QString& text) { // may be infinite, or not a number
    bool isNumber = false;
    const double number = text.toDouble(&isNumber);
    return isNumber || qIsInf(number) ? std::optional(number) : std::nullopt;
}

template <class E>
std::optional<E> ToNullableEnum(const QString& text) { // a name in any case, or any number
    std::optional<int> value = InfoOf<E>().Parse(text);
    if (!value)
        value = ToNullableInt(text);
    return value ? std::optional(E(*value)) : std::nullopt;
}
} // namespace Xml

} // namespace Pryx::Media::Advertising
