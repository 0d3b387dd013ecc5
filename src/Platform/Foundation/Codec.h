/*
 * Chooses the functions for a member's type at compile time and hides the type behind void*, so
 * that callers need only a Codec. Whoever calls Read or Write passes the same Codec back in; that
 * is how shared functions such as ReadRecord learn which record type or enumeration they serve.
 * Optionals, lists and dictionaries handle their items through ReadItem and WriteItem with
 * unchanged rules, so these types can be nested.
 */
#pragma once
// How each type of member is read from JSON and written to it. A new type needs a CodecFor, nothing else.

#include "DateTime.h"
#include "Dict.h"
#include "Enum.h"
#include "FieldRules.h"
#include "Json.h"
#include "List.h"

#include <QUrl>
#include <QUuid>

namespace Foundation {

struct RecordType;

// The codecs themselves treat only Qml differently; Log is handed down to ToJson with each record.
enum class Use {
    Wire,
    Log, // hides secrets
    Qml  // member names in place of wire names, values as people read them
};

// The pointer to the member must point to an object of the type the codec was made for, since
// nothing checks it. Record and Enumeration stay null in codecs that do not need them.
struct Codec {
    void (*Read)(const Codec& codec, const Json& json, void* member, Rules rules);
    Json (*Write)(const Codec& codec, const void* member, Rules rules, Use use);
    const RecordType& (*Record)() = nullptr;
    const EnumInfo& (*Enumeration)() = nullptr;
};

namespace Detail {
void ReadEnum(const Codec& codec, const Json& json, void* member, Rules rules);
bool IsUnknown(const EnumInfo& info, const Json& json, Rules rules); // and the enumeration's FALLBACK applies
Json WriteEnum(const Codec& codec, const void* member, Rules rules, Use use);
void ReadRecord(const Codec& codec, const Json& json, void* member, Rules rules);
Json WriteRecord(const Codec& codec, const void* member, Rules rules, Use use);

[[noreturn]] void ThrowMismatch(const Json& json, const char* expected);

template <class T>
const RecordType& TypeOf() { // a function, because T may be completed later in its file
    return T::StaticType();
}

// The general case serves enumerations only. Any other type without a specialization stops the
// build with the message below. ReadEnum copies the bytes of an int, so the enumeration must be of
// that size.
template <class T>
struct CodecFor {
    static_assert(std::is_enum_v<T>, "There is no codec for this type of member.");
    static constexpr Codec Value{ReadEnum, WriteEnum, nullptr, &InfoOf<T>};
};

// Types that need no more than two functions of their own: see Codec.cpp.
template <class T>
struct PlainCodec {
    static const Codec Value;
};

template <>
struct CodecFor<QString> : PlainCodec<QString> {};
template <>
struct CodecFor<bool> : PlainCodec<bool> {};
template <>
struct CodecFor<int> : PlainCodec<int> {};
template <>
struct CodecFor<qint64> : PlainCodec<qint64> {};
template <>
struct CodecFor<double> : PlainCodec<double> {};
template <>
struct CodecFor<Decimal> : PlainCodec<Decimal> {};
template <>
struct CodecFor<QUuid> : PlainCodec<QUuid> {};
template <>
struct CodecFor<QUrl> : PlainCodec<QUrl> {};
template <>
struct CodecFor<TimeSpan> : PlainCodec<TimeSpan> {};
template <>
struct CodecFor<DateTime> : PlainCodec<DateTime> {};
template <>
struct CodecFor<Json> : PlainCodec<Json> {};

template <class T>
struct CodecFor<Ref<T>> {
    // Only the address of TypeOf is stored, so T may still be incomplete at this point.
    static constexpr Codec Value{ReadRecord, WriteRecord, &TypeOf<T>};
};

template <class T>
void ReadItem(const Json& json, T& item, Rules rules) {
    const Codec& codec = CodecFor<T>::Value;
    codec.Read(codec, json, &item, rules);
}

template <class T>
Json WriteItem(const T& item, Rules rules, Use use) {
    const Codec& codec = CodecFor<T>::Value;
    return codec.Write(codec, &item, rules, use);
}

// For an optional enumeration, a value that would fall back to the enumeration's own FALLBACK
// counts as absent too.
template <class T>
bool ReadsAsAbsent(const Json& json, Rules rules) {
    if constexpr (std::is_enum_v<T>)
        return json.IsNull() || IsUnknown(InfoOf<T>(), json, rules);
    else
        return json.IsNull();
}

template <class T>
struct CodecFor<std::optional<T>> {
    static void Read(const Codec&, const Json& json, void* member, Rules rules) {
        auto& value = *static_cast<std::optional<T>*>(member);
        // The old value goes first, so the item is always read into a fresh one and never merged
        // with what was there.
        value.reset();
        if (!ReadsAsAbsent<T>(json, rules))
            ReadItem(json, value.emplace(), rules);
    }

    static Json Write(const Codec&, const void* member, Rules rules, Use use) {
        auto& value = *static_cast<const std::optional<T>*>(member);
        return value ? WriteItem(*value, rules, use) : Json();
    }

    static constexpr Codec Value{Read, Write};
};

template <class T>
struct CodecFor<List<T>> {
    static void Read(const Codec&, const Json& json, void* member, Rules rules) {
        auto& list = *static_cast<List<T>*>(member);
        if (json.IsNull()) {
            list = {};
            return;
        }
        if (json.GetKind() != Json::Kind::Array)
            ThrowMismatch(json, "a list");
        // Without Replace, the items read are added to those the list already has.
        if (!list || rules.Has(Rule::Replace))
            list.Clear();
        for (const Json& item : json.Members()) {
            // A fresh value for each item keeps nested lists and records from taking over parts of
            // the item before. An item that does not match ends the reading, whatever SkipBroken
            // says; only ReadRecords looks at that rule.
            T value{};
            ReadItem(item, value, rules);
            list.Add(std::move(value));
        }
    }

    static Json Write(const Codec&, const void* member, Rules rules, Use use) {
        auto& list = *static_cast<const List<T>*>(member);
        // Null and empty stay distinct: a null list is written as null, an empty one as [].
        if (!list)
            return {};
        Json json = Json::Array();
        for (const T& item : list)
            json.Add(WriteItem(item, rules, use));
        return json;
    }

    static constexpr Codec Value{Read, Write};
};

// Hundreds of record types have such lists: they share one function that works on List<AnyRef>.
void ReadRecords(const Codec& codec, const Json& json, void* member, Rules rules);
Json WriteRecords(const Codec& codec, const void* member, Rules rules, Use use);

// More specialized than List<T>, so the compiler prefers it for lists of references. The shared
// functions see each such list as a List<AnyRef>, which therefore must have the same layout.
template <class T>
struct CodecFor<List<Ref<T>>> {
    static constexpr Codec Value{ReadRecords, WriteRecords, &TypeOf<T>};
};

template <class T>
struct CodecFor<Dict<T>> {
    static void Read(const Codec&, const Json& json, void* member, Rules rules) {
        auto& dict = *static_cast<Dict<T>*>(member);
        if (json.IsNull()) {
            dict = {};
            return;
        }
        if (json.GetKind() != Json::Kind::Object)
            ThrowMismatch(json, "an object");
        if (!dict || rules.Has(Rule::Replace))
            dict.Clear();
        // Without Replace, entries are read in place and other keys stay: reading {"b": 3} into a
        // = 1, b = 2 leaves a = 1, b = 3. A record already stored under a key is filled rather
        // than made anew.
        for (const Json& entry : json.Members())
            ReadItem(entry, dict[entry.Name], rules);
    }

    static Json Write(const Codec&, const void* member, Rules rules, Use use) {
        auto& dict = *static_cast<const Dict<T>*>(member);
        if (!dict)
            return {};
        Json json = Json::Object();
        for (const auto& entry : dict)
            json.Add(entry.Name, WriteItem(entry.Value, rules, use));
        return json;
    }

    static constexpr Codec Value{Read, Write};
};
} // namespace Detail

} // namespace Foundation
