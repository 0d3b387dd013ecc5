#include "KnownTypes.h"

namespace Ui {

// Text, flags, lists and null are written as they are. Anything else is an object of one member, which names
// its kind.
Json KnownTypes::Write(const Value& value) {
    if (value.IsNull())
        return {};
    if (const auto flag = value.As<bool>())
        return *flag;
    if (const auto text = value.As<QString>())
        return *text;
    if (const Value::Items* items = value.ToList()) {
        Json list = Json::Array();
        for (const Value& item : *items)
            list.Add(Write(item));
        return list;
    }
    if (const Value::Entries* entries = value.ToDict()) {
        Json members = Json::Object();
        for (const auto& entry : *entries)
            members.Add(entry.Name, Write(entry.Value));
        Json json = Json::Object();
        json.Add("dict", members);
        return json;
    }
    for (const Kind& kind : Kinds()) {
        if (const auto content = kind.Write(value)) {
            Json json = Json::Object();
            json.Add(kind.Name, *content);
            return json;
        }
    }
    Alert("A value of an unknown type is not kept: " + value.ToText().left(80));
    return {};
}

Value KnownTypes::Read(const Json& json) {
    switch (json.GetKind()) {
    case Json::Kind::Bool: return json.ToBool();
    case Json::Kind::Text: return json.ToText();
    case Json::Kind::Array: {
        auto items = Value::Items::Empty();
        for (const Json& item : json.Members())
            items.Add(Read(item));
        return items;
    }
    case Json::Kind::Object: break;
    default: return {};
    }
    if (json.Members().size() != 1)
        return {};
    const Json& content = json.Members().front();
    if (content.Name == "dict") {
        auto entries = Values::Empty();
        for (const Json& member : content.Members())
            entries[member.Name] = Read(member);
        return entries;
    }
    for (const Kind& kind : Kinds()) {
        if (content.Name != QLatin1StringView(kind.Name))
            continue;
        try {
            return kind.Read(content);
        } catch (const JsonFailure&) { // the type has changed with a newer version
            return {};
        }
    }
    return {};
}

std::vector<KnownTypes::Kind>& KnownTypes::Kinds() {
    static std::vector<Kind> kinds{
        OfPlain<int>("int"),
        OfPlain<qint64>("long"),
        OfPlain<double>("double"),
        OfPlain<QUuid>("id"),
        OfPlain<QUrl>("url"),
        OfPlain<DateTime>("date"),
        OfPlain<TimeSpan>("span"),
    };
    return kinds;
}

void KnownTypes::Add(Kind kind) {
    const auto isSame = [&](const Kind& known) { return std::string_view(known.Name) == kind.Name; };
    if (std::ranges::none_of(Kinds(), isSame))
        Kinds().push_back(kind);
}

} // namespace Ui
