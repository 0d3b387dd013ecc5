/*
 * Converts single members between JSON and C++ through untyped pointers. Each reader checks the
 * kind of the JSON value first and calls ThrowMismatch before it touches the member, while the
 * writers mirror the readers under the same Rules. Plain types get their pair of functions from
 * the PlainCodec table; enumerations go through EnumInfo, and records through MakeRecord, Fill and
 * ToJson. Lists of records call the single-record functions for their items, so nesting needs no
 * code of its own.
 */
#include "Codec.h"

#include "Alert.h"
#include "Record.h"

#include <cmath>
#include <cstring>

namespace Foundation::Detail {

// The quoted JSON is cut to 60 bytes, so that a whole document does not end up in the message.
void ThrowMismatch(const Json& json, const char* expected) {
    const QString found = QString::fromUtf8(json.Write().left(60));
    throw JsonFailure(QStringLiteral("Error converting %1: expected %2.").arg(found, expected));
}

namespace {
// The cast is unchecked: the codec has to be the one that belongs to the member's real type.
template <class T>
T& As(void* member) {
    return *static_cast<T*>(member);
}

template <class T>
const T& As(const void* member) {
    return *static_cast<const T*>(member);
}

template <class T>
Json WritePlain(const Codec&, const void* member, Rules, Use) {
    return Json(As<T>(member));
}

void ReadText(const Codec&, const Json& json, void* member, Rules) {
    if (json.GetKind() == Json::Kind::Array || json.GetKind() == Json::Kind::Object)
        ThrowMismatch(json, "text");
    const bool flag = json.GetKind() == Json::Kind::Bool;
    // Flags are spelled out here, so true becomes the text "true"; the other kinds go through
    // ToText.
    As<QString>(member) = flag ? QString(json.ToBool() ? "true" : "false") : json.ToText();
}

void ReadBool(const Codec&, const Json& json, void* member, Rules rules) {
    // Text counts as a flag in any case, so "TRUE" is read as true.
    const QString text = json.GetKind() == Json::Kind::Bool ? QString() : json.ToText().toLower();
    if (json.GetKind() != Json::Kind::Bool && text != "true" && text != "false")
        ThrowMismatch(json, "a flag");
    const bool flag = json.ToBool() || text == "true";
    // The comparison works as an exclusive or: with Inverted, a true in the JSON is stored as
    // false.
    As<bool>(member) = flag != rules.Has(Rule::Inverted);
}

Json WriteBool(const Codec&, const void* member, Rules rules, Use use) {
    // QML sees the member as it is in C++, so only the other uses turn it round again.
    const bool inverted = rules.Has(Rule::Inverted) && use != Use::Qml;
    return Json(As<bool>(member) != inverted);
}

template <class T>
void ReadWhole(const Codec&, const Json& json, void* member, Rules) {
    std::optional<qint64> number =
        json.IsText() ? Json(Decimal{json.ToText()}).ToInteger() : json.ToInteger();
    // The way to T and back shows whether the number fits. For an int, 3000000000 comes back as
    // -1294967296, differs and is refused.
    if (!number || *number != qint64(T(*number)))
        ThrowMismatch(json, "a whole number");
    As<T>(member) = T(*number);
}

void ReadDouble(const Codec&, const Json& json, void* member, Rules) {
    bool valid = json.IsNumber();
    const double number = json.IsText() ? json.ToText().toDouble(&valid) : json.ToDouble();
    if (!valid)
        ThrowMismatch(json, "a number");
    As<double>(member) = number;
}

void ReadDecimal(const Codec&, const Json& json, void* member, Rules) {
    if (!json.IsNumber() && !json.IsText())
        ThrowMismatch(json, "a number");
    // The text is kept as it is, without a detour through double that could change its digits.
    As<Decimal>(member).Text = json.ToText();
}

void ReadUuid(const Codec&, const Json& json, void* member, Rules) {
    const QUuid id(json.ToText());
    const bool zero = json.ToText().startsWith("00000000-0000-0000-0000-000000000000");
    // QUuid gives the null UUID for text it cannot parse, so a null result is accepted only when
    // the text itself spells out zeros.
    if (id.isNull() && !zero)
        ThrowMismatch(json, "a UUID");
    As<QUuid>(member) = id;
}

Json WriteUuid(const Codec&, const void* member, Rules, Use) {
    return Json(As<QUuid>(member).toString(QUuid::WithoutBraces));
}

void ReadUrl(const Codec&, const Json& json, void* member, Rules) {
    if (!json.IsNull() && !json.IsText())
        ThrowMismatch(json, "an address");
    As<QUrl>(member) = QUrl::fromEncoded(json.ToText().toUtf8());
}

Json WriteUrl(const Codec&, const void* member, Rules, Use) {
    auto& url = As<QUrl>(member);
    // An empty address is written as null, which ReadUrl accepts. The encoded form is plain ASCII,
    // so Latin-1 loses nothing.
    return url.isEmpty() ? Json() : Json(QString::fromLatin1(url.toEncoded()));
}

// A tick is 100 ns. 250 with Millis makes 2,500,000 ticks; 1.5 without it counts as seconds and
// makes 15,000,000.
double TicksPerUnit(Rules rules) {
    return rules.Has(Rule::Millis) ? 1e4 : 1e7;
}

void ReadTimeSpan(const Codec&, const Json& json, void* member, Rules rules) {
    if (rules.Has(Rule::Seconds | Rule::Millis)) {
        bool isNumber = json.IsNumber();
        const double number = json.IsText() ? json.ToText().toDouble(&isNumber) : json.ToDouble();
        if (!isNumber)
            ThrowMismatch(json, "a duration as a number");
        const double ticks = number * TicksPerUnit(rules);
        // The test is negated so that NaN, for which every comparison is false, is refused as
        // well. It has to come before llround, whose result is unspecified when the value does not
        // fit.
        if (!(std::abs(ticks) < double(TimeSpan::max().count())))
            ThrowMismatch(json, "a shorter duration");
        As<TimeSpan>(member) = TimeSpan(std::llround(ticks));
        return;
    }
    const auto span = json.IsText() ? ParseTimeSpan(json.ToText()) : std::nullopt;
    if (!span)
        ThrowMismatch(json, "a duration as hh:mm:ss");
    As<TimeSpan>(member) = *span;
}

Json WriteTimeSpan(const Codec&, const void* member, Rules rules, Use use) {
    const auto span = As<TimeSpan>(member);
    // QML gets a number even without a rule for the unit, and then in seconds: 90 for a minute and
    // a half.
    const bool asText = use != Use::Qml && !rules.Has(Rule::Seconds | Rule::Millis);
    if (asText)
        return ToText(span);
    const double number = double(span.count()) / TicksPerUnit(rules);
    // Halves go to the even neighbour in the default rounding mode: 2.5 is written as 2, and 3.5
    // as 4.
    return rules.Has(Rule::Whole) ? Json(qint64(std::nearbyint(number))) : Json(number);
}

void ReadDateTime(const Codec&, const Json& json, void* member, Rules rules) {
    if (rules.Has(Rule::UnixTime)) {
        constexpr qint64 Longest = 253'402'300'800'000; // to the end of year 9999
        std::optional<qint64> number = json.ToInteger();
        if (!number || std::abs(*number) >= Longest)
            ThrowMismatch(json, "milliseconds since 1970");
        As<DateTime>(member) = DateTime::FromUnix(std::chrono::milliseconds(*number));
        return;
    }
    const auto date = json.IsText() ? DateTime::Parse(json.ToText()) : std::nullopt;
    if (!date)
        ThrowMismatch(json, "a date");
    As<DateTime>(member) = *date;
}

// The first rule that matches decides, in the order UnixTime, RoundTrip, UtcMillis, DayOnly;
// without any of them the full form is written.
Json WriteDateTime(const Codec&, const void* member, Rules rules, Use) {
    auto& date = As<DateTime>(member);
    // Rounding down keeps the order of dates before 1970 too: half a millisecond before it becomes
    // -1, not 0.
    if (rules.Has(Rule::UnixTime))
        return Json(qint64(std::chrono::floor<std::chrono::milliseconds>(date.SinceUnix()).count()));
    if (rules.Has(Rule::RoundTrip))
        return date.ToText(DateTime::Form::RoundTrip);
    if (rules.Has(Rule::UtcMillis))
        return date.ToText(DateTime::Form::Milliseconds);
    return date.ToText(rules.Has(Rule::DayOnly) ? DateTime::Form::Date : DateTime::Form::Full);
}

void ReadJson(const Codec&, const Json& json, void* member, Rules) {
    As<Json>(member) = json;
}
} // namespace

// The header only declares Value, so a PlainCodec type without a definition here fails to link.
// The initializers are constants, so the table is ready before any dynamic initialization of
// statics.
template <>
const Codec PlainCodec<QString>::Value{ReadText, WritePlain<QString>};
template <>
const Codec PlainCodec<bool>::Value{ReadBool, WriteBool};
template <>
const Codec PlainCodec<int>::Value{ReadWhole<int>, WritePlain<int>};
template <>
const Codec PlainCodec<qint64>::Value{ReadWhole<qint64>, WritePlain<qint64>};
template <>
const Codec PlainCodec<double>::Value{ReadDouble, WritePlain<double>};
template <>
const Codec PlainCodec<Decimal>::Value{ReadDecimal, WritePlain<Decimal>};
template <>
const Codec PlainCodec<QUuid>::Value{ReadUuid, WriteUuid};
template <>
const Codec PlainCodec<QUrl>::Value{ReadUrl, WriteUrl};
template <>
const Codec PlainCodec<TimeSpan>::Value{ReadTimeSpan, WriteTimeSpan};
template <>
const Codec PlainCodec<DateTime>::Value{ReadDateTime, WriteDateTime};
template <>
const Codec PlainCodec<Json>::Value{ReadJson, WritePlain<Json>};

// ---- Enumerations

static std::optional<int> ParseEnum(const EnumInfo& info, const Json& json) {
    if (std::optional<qint64> number = json.ToInteger())
        return int(*number);
    return json.IsText() ? info.Parse(json.ToText()) : std::nullopt;
}

// From a list, "a, b" or null. Unknown texts are left out.
static int ParseFlags(const EnumInfo& info, const Json& json) {
    // Lists and texts share one result. If "a" is 1 and "c" is 4, then "a, c" gives 5; if no text
    // is known, the result is 0 and not a failure.
    int flags = 0;
    for (const Json& item : json.Members())
        flags |= ParseEnum(info, item).value_or(0);
    for (const QString& text : json.ToText().split(u',', Qt::SkipEmptyParts))
        flags |= info.Parse(text.trimmed()).value_or(0);
    return flags;
}

// A member's own rule goes before that of its enumeration.
static std::optional<int> FallbackFor(const EnumInfo& info, Rules rules) {
    return rules.Has(Rule::HasFallback) ? std::optional(rules.FallbackValue) : info.Fallback();
}

// Lets an optional enumeration stay empty instead of storing the fallback. That holds only if the
// enumeration has a fallback and the member has neither its own nor Flags; otherwise the answer is
// false, and ReadEnum decides.
bool IsUnknown(const EnumInfo& info, const Json& json, Rules rules) {
    if (!info.Fallback() || rules.Has(Rule::HasFallback | Rule::Flags))
        return false;
    const std::optional<int> value = ParseEnum(info, json);
    return !value || !info.Find(*value);
}

void ReadEnum(const Codec& codec, const Json& json, void* member, Rules rules) {
    const EnumInfo& info = codec.Enumeration();
    // Flags sent as a number already hold the combined bits and take the ordinary path.
    const bool flags = rules.Has(Rule::Flags) && !json.IsNumber();
    std::optional<int> value = flags ? ParseFlags(info, json) : ParseEnum(info, json);
    // A combination such as 5 usually has no entry of its own, so for flags a failed Find must not
    // bring in a fallback.
    const std::optional<int> fallback = rules.Has(Rule::Flags) ? std::nullopt : FallbackFor(info, rules);
    // Without a fallback, an unknown number is stored as it is, while an unknown text ends in the
    // mismatch below.
    if (fallback && (!value || !info.Find(*value)))
        value = fallback;
    if (!value)
        ThrowMismatch(json, "a text of the enumeration");
    // The real enumeration type is not known here, so its bytes are copied: it must have the size
    // of an int.
    std::memcpy(member, &*value, sizeof *value);
}

Json WriteEnum(const Codec& codec, const void* member, Rules rules, Use use) {
    int value;
    std::memcpy(&value, member, sizeof value);
    const EnumInfo& info = codec.Enumeration();
    // An exact entry goes first, so zero or a named combination is written as one text.
    if (const EnumInfo::Entry* entry = info.Find(value))
        return use == Use::Qml ? entry->Name : entry->Wire;
    QStringList flags;
    for (const EnumInfo::Entry& entry : info.Entries())
        if (rules.Has(Rule::Flags) && entry.Value && (value & entry.Value) == entry.Value)
            flags += entry.Wire;
    return flags.isEmpty() ? Json(value) : Json(flags.join(", "));
}

// ---- Records inside records

void ReadRecord(const Codec& codec, const Json& json, void* member, Rules rules) {
    // Every Ref<T> arrives here as an AnyRef, so the two must share one layout. An existing record
    // is filled in place, and whoever else holds it sees the change; with Replace they keep the
    // old one.
    auto& reference = As<AnyRef>(member);
    if (json.IsNull())
        reference = {};
    else if (reference && !rules.Has(Rule::Replace))
        Fill(static_cast<Record&>(*reference.Owner()), json);
    else
        reference = MakeRecord(codec.Record(), json);
}

Json WriteRecord(const Codec&, const void* member, Rules, Use use) {
    const Object* record = As<AnyRef>(member).Owner();
    return record ? ToJson(static_cast<const Record&>(*record), use) : Json();
}

void ReadRecords(const Codec& codec, const Json& json, void* member, Rules rules) {
    auto& list = As<List<AnyRef>>(member);
    if (json.IsNull()) {
        list = {};
        return;
    }
    if (json.GetKind() != Json::Kind::Array)
        ThrowMismatch(json, "a list");
    if (!list || rules.Has(Rule::Replace))
        list.Clear();
    // Each item has its own try, so with SkipBroken one bad item costs only itself. From a good
    // item, a null and a broken one, SkipBroken keeps the first; without it the good one and the
    // null are added, and then the failure goes to the caller.
    for (const Json& item : json.Members()) {
        try {
            Ref<Record> made = item.IsNull() ? nullptr : MakeRecord(codec.Record(), item);
            const bool isWanted = made || (item.IsNull() && !rules.Has(Rule::SkipBroken));
            if (isWanted) // unknown kinds are left out
                list.Add(std::move(made));
        } catch (const JsonFailure&) {
            if (!rules.Has(Rule::SkipBroken))
                throw;
            Alert("An item of a list cannot be read", Caught::Current());
        }
    }
}

Json WriteRecords(const Codec& codec, const void* member, Rules rules, Use use) {
    auto& list = As<List<AnyRef>>(member);
    // A list that is null is written as null and an empty one as [], so that reading can tell them
    // apart.
    if (!list)
        return {};
    Json json = Json::Array();
    for (const AnyRef& item : list)
        json.Add(WriteRecord(codec, &item, rules, use));
    return json;
}

} // namespace Foundation::Detail
