#include "ObjectDumper.h"

#include "Platform/Foundation/ClassName.h"

#include <span>

namespace Pryx::Core {

static Value FromJson(const Json& json) {
    switch (json.GetKind()) {
    case Json::Kind::Null: return {};
    case Json::Kind::Bool: return json.ToBool();
    case Json::Kind::Integer: return *json.ToInteger();
    case Json::Kind::Number: return json.ToDouble();
    case Json::Kind::Text: return json.ToText();
    case Json::Kind::Array: {
        auto items = Value::Items::Empty();
        for (const Json& item : json.Members())
            items.Add(FromJson(item));
        return items;
    }
    case Json::Kind::Object: break;
    }
    auto members = Values::Empty();
    for (const Json& member : json.Members())
        members[member.Name] = FromJson(member);
    return members;
}

// Of a record, list or dictionary; null for a value without parts.
static const void* IdentityOf(const Value& value) {
    if (const auto record = value.To<Record>())
        return record.Get();
    return value.ToList() ? static_cast<const void*>(value.ToList()) : value.ToDict();
}

static const Field* FieldOf(const Record& record, const QString& name) {
    for (const RecordType* level = &record.GetType(); level; level = level->Base)
        for (int i = 0; i < level->Count; ++i)
            if (name == QLatin1StringView(level->Fields[i].Name))
                return &level->Fields[i];
    return nullptr;
}

// Records inside the record stay what they are, so that each is shown with its class.
static Value PartOf(const Record& record, const Json& written) {
    const Field* field = FieldOf(record, written.Name);
    if (!field || !field->Codec || field->Rules.Has(Rule::Secret))
        return FromJson(written);
    const void* member = reinterpret_cast<const char*>(&record) + field->Offset;
    if (field->Codec->Read == Detail::ReadRecord)
        return Ref<Object>(static_cast<const AnyRef*>(member)->Owner());
    if (field->Codec->Read != Detail::ReadRecords || written.IsNull())
        return FromJson(written);
    auto items = Value::Items::Empty();
    for (const AnyRef& item : *static_cast<const List<AnyRef>*>(member))
        items.Add(Ref<Object>(item.Owner()));
    return items;
}

static Values PartsOf(const Value& value, const QString& listName = {}) {
    if (const auto record = value.To<Record>()) {
        const Json whole = ToJson(*record, Use::Log);
        auto parts = Values::Empty();
        for (const Json& written : whole.Members())
            parts[written.Name] = PartOf(*record, written);
        return parts;
    }
    if (const Values* entries = value.ToDict())
        return *entries;
    auto parts = Values::Empty();
    for (const Value& item : *value.ToList())
        parts[listName + QStringLiteral("[%1]").arg(parts.size())] = item;
    return parts;
}

static bool IsInherited(const Value& value, const QString& part) {
    const auto record = value.To<Record>();
    const auto isPart = [&part](const Field& field) { return part == QLatin1StringView(field.Name); };
    return record &&
        !std::ranges::any_of(std::span(record->GetType().Fields, record->GetType().Count), isPart);
}

// The value itself when it has no parts.
static Value Expanded(const Value& value, QList<const void*> above = {}) {
    const void* identity = IdentityOf(value);
    if (!identity)
        return value;
    if (above.contains(identity))
        return "<already dumped>";
    above += identity;
    auto tree = Values::Empty();
    for (const auto& part : PartsOf(value))
        tree[part.Name] = Expanded(part.Value, above);
    return tree;
}

static QString TypeNameOf(const Value& value) {
    if (value.ToList() || value.ToDict())
        return value.ToList() ? "List" : "Dictionary";
    if (const auto object = value.To<Object>()) {
        const Object& actual = *object;
        return ClassName(typeid(actual)).section("::", -1);
    }
    const std::pair<bool, const char*> types[] = {
        {value.IsNull(), "Object"},
        {value.As<QString>().has_value(), "String"},
        {value.As<bool>().has_value(), "Boolean"},
        {value.As<int>().has_value(), "Int32"},
        {value.As<qint64>().has_value(), "Int64"},
        {value.As<double>().has_value(), "Double"},
        {value.As<QUuid>().has_value(), "Guid"},
        {value.As<QUrl>().has_value(), "Uri"},
        {value.As<DateTime>().has_value(), "DateTime"},
        {value.As<TimeSpan>().has_value(), "TimeSpan"},
        {true, "Enum"},
    };
    return std::ranges::find(types, true, &std::pair<bool, const char*>::first)->second;
}

Values ToDictionary(const Value& source) {
    const Value expanded = Expanded(source);
    const Values* tree = expanded.ToDict();
    return tree ? *tree : Values{{"(empty)", source}};
}

namespace {
class Lines {
public:
    Lines(const ObjectDumper& limits, std::function<void(const QString&)> write)
        : limits_(limits),
          write_(std::move(write)) {}

    void Write(const QString& name, const Value& value, int depth) {
        const QString indent = QStringLiteral("| ").repeated(depth);
        const QString type = " (" + TypeNameOf(value) + ')';
        const void* identity = IdentityOf(value);
        if (!identity && !value.ToText().contains(u'\n'))
            return Add(indent + name + " = " + TextOf(value) + type);
        Add(indent + name + type);
        if (!identity)
            return WriteText(indent, value.ToText().split(u'\n'));
        if (const auto before = dumped_.find(identity); before != dumped_.end())
            return Add(indent + QStringLiteral("| <already dumped on line %1>").arg(before->Line));
        dumped_.insert(identity, {value, count_});
        if (depth >= limits_.MaxDepth)
            return Add(indent + "| <maximum depth reached>");
        for (const auto& part : PartsOf(value, name))
            if (count_ <= limits_.MaxLineCount &&
                (limits_.IncludeInheritedFields || !IsInherited(value, part.Name)))
                Write(part.Name, part.Value, depth + 1);
    }

private:
    struct Dumped {
        Value Kept; // so that no other object gets its address
        int Line;
    };

    static QString Cut(const QString& text, int length) {
        return text.size() > length ? text.left(length) + "..." : text;
    }

    void WriteText(const QString& indent, const QStringList& pieces) {
        for (const QString& piece : pieces.mid(0, limits_.MaxStringCount))
            Add(indent + "+ " + Cut(piece, limits_.MaxStringLength));
        if (pieces.size() > limits_.MaxStringCount)
            Add(indent + "+ <maximum lines reached>");
    }

    QString TextOf(const Value& value) const {
        if (const auto text = value.As<QString>())
            return u'"' + Cut(*text, limits_.MaxStringLength).replace(u'"', "\\\"") + u'"';
        return value.IsNull() ? "null" : value.ToText();
    }

    void Add(const QString& text) {
        if (++count_ > limits_.MaxLineCount + 1)
            return;
        const qsizetype width = QString::number(limits_.MaxLineCount).size();
        const QString line = QString::number(count_).rightJustified(width) + u' ' +
            (count_ > limits_.MaxLineCount ? "<maximum lines reached>" : text);
        write_(Cut(line, limits_.MaxLineLength));
    }

    const ObjectDumper& limits_;
    std::function<void(const QString&)> write_;
    QHash<const void*, Dumped> dumped_;
    int count_ = 0;
};
} // namespace

const ObjectDumper& ObjectDumper::DefaultInstance() {
    static const ObjectDumper instance;
    return instance;
}

void ObjectDumper::Dump(const Value& source, const std::function<void(const QString&)>& lineAction) const {
    Lines(*this, lineAction).Write("Root", source, 0);
}

QString ObjectDumper::Dump(const Value& source) const {
    QStringList lines;
    Dump(source, [&lines](const QString& line) { lines += line; });
    return lines.join(u'\n');
}

void ObjectDumper::Debug(const Value& source) const {
    Dump(source, [](const QString& line) { qDebug("%s", qUtf8Printable(line)); });
}

} // namespace Pryx::Core
