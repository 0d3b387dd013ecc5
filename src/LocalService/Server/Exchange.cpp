/*
 * Reads what a request carries and builds the JSON that answers it. Input that is missing or
 * malformed ends in a Refusal with status 400, so handlers can use the values without checks of
 * their own. Merged and the small builders give new objects and leave their arguments alone.
 */
#include "Exchange.h"

namespace LocalService {

Json Request::Content() const {
    try {
        Json content = Json::Parse(Body);
        if (content.GetKind() == Json::Kind::Object)
            return content;
    } catch (const JsonFailure&) {
        // Refused like every other body that is no object.
    }
    // Reached both by text that does not parse and by valid JSON of another kind, such as an
    // array.
    throw Refusal(400, "payload.invalid", "The body is not a JSON object.");
}

QString Request::Value(const QString& name) const {
    return Query.queryItemValue(name, QUrl::FullyDecoded);
}

QString Request::Needed(const QString& name) const {
    const QString value = Value(name);
    if (value.isEmpty())
        throw Refusal(400, "request.invalid", "Missing parameter: " + name);
    return value;
}

QHash<QString, QString> Request::Form() const {
    QHash<QString, QString> form;
    // Only the first equals sign parts name from value: "a=b=c" gives "b=c" for "a". Escapes stay
    // as sent, and of a repeated name the last value counts.
    for (const QString& entry : QString::fromUtf8(Body).split('&', Qt::SkipEmptyParts))
        form.insert(entry.section('=', 0, 0), entry.section('=', 1));
    return form;
}

Json Fields(std::initializer_list<Member> members) {
    Json object = Json::Object();
    for (const Member& member : members)
        object.Add(QString::fromUtf8(member.Name), member.Value);
    return object;
}

Json Items(std::vector<Json> items) {
    return Json::Array(std::move(items));
}

Json Items(const QStringList& texts) {
    Json array = Json::Array();
    for (const QString& text : texts)
        array.Add(text);
    return array;
}

Json Merged(const Json& base, const Json& changes) {
    // Only two objects merge; anything else, arrays included, is replaced whole. {"a": {"x": 1,
    // "y": 2}} with {"a": {"y": 3}, "b": 4} gives {"a": {"x": 1, "y": 3}, "b": 4}.
    if (base.GetKind() != Json::Kind::Object || changes.GetKind() != Json::Kind::Object)
        return changes;
    Json merged = Json::Object();
    for (const Json& member : base.Members()) {
        const Json* change = changes.Find(member.Name);
        merged.Add(member.Name, change ? Merged(member, *change) : member);
    }
    for (const Json& member : changes.Members())
        if (!base.Find(member.Name))
            merged.Add(member.Name, member);
    return merged;
}

const Json& At(const Json& content, const QString& path) {
    const Json* found = &content;
    for (const QString& name : path.split('.'))
        found = &(*found)[name];
    return *found;
}

QString TextAt(const Json& content, const QString& path) {
    const Json& found = At(content, path);
    // An empty text counts as missing.
    if (!found.IsText() || found.ToText().isEmpty())
        throw Refusal(400, "request.invalid", "Missing field: " + path);
    return found.ToText();
}

DateTime TimeOf(const QString& milliseconds) {
    bool isGiven = false;
    const DateTime time = DateTime::FromUnix(std::chrono::milliseconds(milliseconds.toLongLong(&isGiven)));
    // A time ahead of our clock is cut to now, and text that is no number also means now.
    return isGiven ? std::min(time, Clock::Now()) : Clock::Now();
}

} // namespace LocalService
