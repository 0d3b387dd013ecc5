#include "ObjectDumper.h"

namespace Pryx::Core {

static Value FromJson(const Json& json) {
    switch (json.GetKind()) {
    case Json::Kind::Null: return {};
    case Json::Kind::Bool: return json.ToBool();
    case Json::Kind::Integer: return *json.ToInteger();
    case Json::Kind::Number: return json.ToDouble();
    case Json::Kind::Text: return json.ToText();
    default: break;
    }
    const bool isList = json.GetKind() == Json::Kind::Array;
    auto tree = Values::Empty();
    for (const Json& member : json.Members())
        tree[isList ? QStringLiteral("[%1]").arg(tree.size()) : member.Name] = FromJson(member);
    return tree;
}

// The value itself when it has no parts.
static Value Expanded(const Value& value) {
    if (const auto record = value.To<Record>())
        return FromJson(ToJson(*record, Use::Log));
    auto tree = Values::Empty();
    if (const Value::Items* items = value.ToList()) {
        for (const Value& item : *items)
            tree[QStringLiteral("[%1]").arg(tree.size())] = Expanded(item);
    } else if (const Values* entries = value.ToDict()) {
        for (const auto& entry : *entries)
            tree[entry.Name] = Expanded(entry.Value);
    } else {
        return value;
    }
    return tree;
}

Values ToDictionary(const Value& source) {
    const Value expanded = Expanded(source);
    const Values* tree = expanded.ToDict();
    return tree ? *tree : Values{{"(empty)", source}};
}

namespace {
class Lines {
public:
    explicit Lines(const ObjectDumper& limits) : limits_(limits) {}

    void Write(const QString& name, const Value& value, int depth) {
        const QString start = QStringLiteral("| ").repeated(depth) + name;
        const Values* parts = value.ToDict();
        if (!parts)
            return Add(start + " = " + TextOf(value));
        Add(start);
        if (depth >= limits_.MaxDepth)
            return Add(QStringLiteral("| ").repeated(depth) + "| <maximum depth reached>");
        for (const auto& part : *parts)
            if (lines_.size() <= limits_.MaxLineCount)
                Write(part.Name, part.Value, depth + 1);
    }

    QString Text() const { return lines_.join(u'\n'); }

private:
    QString TextOf(const Value& value) const {
        if (value.IsNull())
            return "null";
        if (!value.As<QString>())
            return value.ToText();
        QString text = value.ToText();
        const bool isCut = text.size() > limits_.MaxStringLength;
        text = text.left(limits_.MaxStringLength).replace(u'"', "\\\"").replace(u'\n', "\\n");
        return u'"' + text + (isCut ? "...\"" : "\"");
    }

    void Add(QString text) {
        const qsizetype number = lines_.size() + 1;
        if (number > limits_.MaxLineCount + 1)
            return;
        if (number == limits_.MaxLineCount + 1)
            text = "<maximum lines reached>";
        const qsizetype width = QString::number(limits_.MaxLineCount).size();
        const QString line = QString::number(number).rightJustified(width) + u' ' + text;
        lines_ += line.size() > limits_.MaxLineLength ? line.left(limits_.MaxLineLength) + "..." : line;
    }

    const ObjectDumper& limits_;
    QStringList lines_;
};
} // namespace

QString ObjectDumper::Dump(const Value& source) const {
    Lines lines(*this);
    lines.Write("Root", Expanded(source), 0);
    return lines.Text();
}

} // namespace Pryx::Core
