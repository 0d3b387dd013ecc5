/*
 * Turns a value of any kind into text or JSON. Lists and dictionaries are boxed as objects, so
 * copies of a value share one box and a change through one shows in the others. Both conversions
 * descend into nested values, and records are written with the log rules either way. JSON keeps
 * flags and numbers as they are and falls back to the text for whatever has no form of its own.
 */
#include "Value.h"

#include "Record.h"

#include <QLocale>

namespace Foundation {

namespace {
template <class T>
class Box final : public Object {
public:
    explicit Box(T content) : Content(std::move(content)) {}
    T Content;
};

template <class T>
T* Unbox(const Value& value) {
    // The local reference ends here, but the value still holds the box. The pointer is good only
    // as long as some value does.
    const Ref<Box<T>> box = value.To<Box<T>>();
    return box ? &box->Content : nullptr;
}
} // namespace

Value::Value(const QString& text) {
    // A null text leaves the value null; an empty one is stored as text.
    if (!text.isNull())
        content_ = text;
}

Value::Value(Items items) : Value(New<Box<Items>>(std::move(items))) {}

Value::Value(Entries entries) : Value(New<Box<Entries>>(std::move(entries))) {}

Value::Items* Value::ToList() const {
    return Unbox<Items>(*this);
}

Value::Entries* Value::ToDict() const {
    return Unbox<Entries>(*this);
}

// Nesting leaves no brackets: a list of 1 and a list of 2 and 3 reads "1, 2, 3". A null item still
// takes its place, so 1, null, 2 reads "1, , 2".
static QString ObjectText(const Value& value) {
    QStringList parts;
    if (const Value::Items* items = value.ToList()) {
        for (const Value& item : *items)
            parts += item.ToText();
    } else if (const Value::Entries* entries = value.ToDict()) {
        for (const auto& entry : *entries)
            parts += entry.Name + ": " + entry.Value.ToText();
    } else if (auto record = value.To<Record>()) {
        parts += QString::fromUtf8(ToJson(*record, Use::Log).Write());
    } else {
        parts += "object";
    }
    return parts.join(", ");
}

QString Value::ToText() const {
    struct Texts {
        const Value& Whole;
        QString operator()(std::monostate) const { return {}; }
        QString operator()(bool flag) const { return flag ? "True" : "False"; }
        QString operator()(int number) const { return QString::number(number); }
        QString operator()(qint64 number) const { return QString::number(number); }

        QString operator()(double number) const {
            // The fewest digits that read back as the same number: 0.1 stays "0.1".
            return QString::number(number, 'g', QLocale::FloatingPointShortest);
        }

        QString operator()(const QString& text) const { return text; }
        QString operator()(const QUuid& id) const { return id.toString(QUuid::WithoutBraces); }
        QString operator()(const QUrl& url) const { return QString::fromLatin1(url.toEncoded()); }
        QString operator()(const DateTime& date) const { return date.ToText(); }
        QString operator()(TimeSpan span) const { return Foundation::ToText(span); }

        QString operator()(const EnumValue& value) const {
            // A number without a name in the enum is shown as digits.
            const EnumInfo::Entry* entry = value.Info->Find(value.Number);
            return entry ? entry->Name : QString::number(value.Number);
        }

        QString operator()(const Ref<Object>&) const { return ObjectText(Whole); }
    };

    return std::visit(Texts{*this}, content_);
}

Json Value::ToJson() const {
    if (IsNull())
        return {};
    // As matches the stored type exactly, so the order of these checks does not change the result.
    if (const auto flag = As<bool>())
        return *flag;
    if (const auto number = As<int>())
        return *number;
    if (const auto number = As<qint64>())
        return *number;
    if (const auto number = As<double>())
        return *number;
    if (const Items* items = ToList()) {
        Json array = Json::Array();
        for (const Value& item : *items)
            array.Add(item.ToJson());
        return array;
    }
    if (const Entries* entries = ToDict()) {
        Json object = Json::Object();
        for (const auto& entry : *entries)
            object.Add(entry.Name, entry.Value.ToJson());
        return object;
    }
    const Ref<Record> record = To<Record>();
    // Texts, ids, addresses, dates, spans and enums end here as text, and other objects as
    // "object".
    return record ? Foundation::ToJson(*record, Use::Log) : Json(ToText());
}

} // namespace Foundation
