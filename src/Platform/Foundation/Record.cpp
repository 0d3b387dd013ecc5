/*
 * Moves data between records and Json by means of static field tables, in which each field has a
 * name, an offset and a codec. MakeRecord picks the type and Fill reads the members into it;
 * ToJson walks the same tables the other way, and ToQml turns its result into variants. GetPath
 * and SetPath reach a single member through a dotted path. Offsets count from the start of the
 * object, so reading and writing first check that the record lies there.
 */
#include "Record.h"

#include "Alert.h"

#include <array>
#include <QScopeGuard>
#include <span>

namespace Foundation {

// Created on first use, so even a Choose during static initialisation finds the table ready.
static QHash<const RecordType*, Chooser>& Choosers() {
    static QHash<const RecordType*, Chooser> choosers;
    return choosers;
}

static std::span<const Field> FieldsOf(const RecordType& type) {
    return {type.Fields, std::size_t(type.Count)};
}

// The tables count from the beginning of the object.
static void RequireFirstBase(const Record& record) {
    // The cast to void gives the start of the complete object; if the record lay elsewhere, each
    // offset would hit the wrong memory.
    if (dynamic_cast<const void*>(&record) != &record)
        qFatal("RecordOf must be the first base of %s.", typeid(record).name());
}

static void* MemberOf(const Record& record, const Field& field) {
    return reinterpret_cast<char*>(const_cast<Record*>(&record)) + field.Offset;
}

template <class Predicate>
static const Field* FindField(const RecordType& type, Predicate predicate) { // in the type, then in its bases
    for (const RecordType* level = &type; level; level = level->Base)
        for (const Field& field : FieldsOf(*level))
            if (predicate(field))
                return &field;
    return nullptr;
}

static const Field* FindByWireName(const RecordType& type, QStringView name) {
    // The exact pass covers the bases too before case is ignored: for "id", an exact "id" in a
    // base wins over "ID" in the type itself.
    for (const auto sensitivity : {Qt::CaseSensitive, Qt::CaseInsensitive}) {
        auto matches = [&](const Field& field) {
            return !field.Rules.Has(Rule::Rest | Rule::Local) &&
                name.compare(QLatin1StringView(field.Name), sensitivity) == 0;
        };
        if (const Field* found = FindField(type, matches))
            return found;
    }
    return nullptr;
}

static const Field* FindByMemberName(const RecordType& type, QStringView name) {
    return FindField(type, [name](const Field& field) { return name == QLatin1StringView(field.Member); });
}

const RecordType& Record::StaticType() {
    static constexpr RecordType None{nullptr, 0, nullptr, nullptr};
    return None;
}

void Choose(const RecordType& declared, Chooser chooser) {
    Choosers()[&declared] = std::move(chooser);
}

Ref<Record> MakeRecord(const RecordType& declared, const Json& json) {
    const RecordType* type = &declared;
    // Only the declared type's chooser is asked; the type that it returns is made as it is,
    // without asking again.
    if (auto chooser = Choosers().constFind(&declared); chooser != Choosers().cend())
        type = (*chooser)(json);
    // A null choice gives the caller an absent reference and an alert, not an exception.
    if (!type) {
        Alert("Unknown kind of record: " + QString::fromUtf8(json.Write().left(80)));
        return {};
    }
    Ref<Record> made(static_cast<Record*>(type->Make().Owner()));
    Fill(*made, json);
    return made;
}

static bool MustSayWhetherItIsSecret(const Field& field) {
    const QLatin1StringView name(field.Member);
    // Comparing the codec's address limits this to plain QString members. The ending decides:
    // AccessToken counts, TokenType does not.
    return field.Codec == &Detail::CodecFor<QString>::Value &&
        !field.Rules.Has(Rule::Secret | Rule::NoSecret) &&
        std::ranges::any_of(std::array{"password", "passcode", "pin", "token"}, [&](const char* secret) {
               return name.endsWith(QLatin1StringView(secret), Qt::CaseInsensitive);
           });
}

void Detail::MemberCheck::Expect(const char* member) const {
    // Looks at this type's own table only, not at those of its bases.
    for (const Field& field : FieldsOf(*Type))
        if (std::string_view(field.Member) == member) {
            if (MustSayWhetherItIsSecret(field))
                qFatal("%s has neither Secret nor NoSecret for its member %s.", Class, member);
            return;
        }
    qFatal("%s has no FIELD or LOCAL for its member %s.", Class, member);
}

// ---- Reading

static void ReadField(Record& record, const Field& field, const Json& json) {
    // The member keeps the value that it had before.
    if (json.IsNull() && field.Rules.Has(Rule::SkipNull))
        return;
    try {
        // A field without a codec stands for a nested object whose members belong to this same
        // record, so they are filled in here.
        if (field.Codec)
            field.Codec->Read(*field.Codec, json, MemberOf(record, field), field.Rules);
        else
            Fill(record, json);
    } catch (JsonFailure& failure) {
        if (field.Rules.Has(Rule::Secret))
            failure.Message = QStringLiteral("Error converting a secret"); // without showing it
        // Each level adds its name on the way out, so the innermost comes first: "... in 'City' in
        // 'Address'". For a secret, the replaced message also loses the names added further in.
        failure.Message += QStringLiteral(" in '%1'").arg(json.Name);
        throw;
    }
}

void Fill(Record& record, const Json& json) {
    if (json.GetKind() != Json::Kind::Object)
        Detail::ThrowMismatch(json, "an object");
    RequireFirstBase(record);
    const RecordType& type = record.GetType();
    // Null when neither the type nor a base collects unknown members; those are then ignored.
    const Field* rest = FindField(type, [](const Field& field) { return field.Rules.Has(Rule::Rest); });
    const Field* end = type.Fields + type.Count;
    const Field* expected =
        type.Fields; // documents mostly keep the order of the table, which saves searching
    for (const Json& member : json.Members()) {
        // With a table A, B, C and a document A, C, the guess after A is B; C fails it, is found
        // by name, and the guess moves to the end.
        const bool asExpected = expected != end && !expected->Rules.Has(Rule::Rest | Rule::Local) &&
            member.Name == QLatin1StringView(expected->Name);
        const Field* field = asExpected ? expected : FindByWireName(type, member.Name);
        if (field) {
            ReadField(record, *field, member);
            // A field found in a base lies in another table, so the next guess starts again at the
            // top of this one. An unknown member leaves the guess where it was.
            const bool ownField = field >= type.Fields && field < end;
            expected = ownField ? field + 1 : type.Fields;
        } else if (rest) {
            (*static_cast<Dict<Json>*>(MemberOf(record, *rest)))[member.Name] = member;
        }
    }
}

// ---- Writing

// As all names in QML, with a small letter.
static QString NameInQml(const Field& field) {
    QString name = QString::fromLatin1(field.Member);
    name[0] = name[0].toLower();
    return name;
}

static void WriteField(Json& out, const Record& record, const Field& field, Use use) {
    // Aliases and fields without a codec serve reading only.
    if (!field.Codec || field.Rules.Has(Rule::Alias))
        return;
    Json value = field.Codec->Write(*field.Codec, MemberOf(record, field), field.Rules, use);
    if (field.Rules.Has(Rule::Rest)) {
        // The collected members go out beside the record's own, not as an object of their own,
        // which mirrors how Fill gathered them.
        for (const Json& member : value.Members())
            out.Add(member.Name, member);
        return;
    }
    // QML gets the null all the same, so the property exists there.
    if (value.IsNull() && field.Rules.Has(Rule::OmitNull) && use != Use::Qml)
        return;
    // Tested after the null check, so a log still shows whether a secret was set: null stays null,
    // a value becomes "***".
    if (!value.IsNull() && field.Rules.Has(Rule::Secret) && use == Use::Log)
        value = "***";
    out.Add(use == Use::Qml ? NameInQml(field) : QString::fromLatin1(field.Name), std::move(value));
}

Json ToJson(const Record& record, Use use) {
    RequireFirstBase(record);
    static thread_local std::vector<const Record*> unfinished; // a record may hold itself, however far down
    // Only records still being written on this thread count, so the same record may appear twice
    // side by side. A log gets a placeholder where other uses throw.
    if (std::ranges::find(unfinished, &record) != unfinished.end())
        return use == Use::Log ? Json("<already dumped>") : throw JsonFailure("The record holds itself.");
    unfinished.push_back(&record);
    // Runs on exceptions too; a leftover entry would make a later write of that record look like a
    // cycle.
    const auto finish = qScopeGuard([] { unfinished.pop_back(); });
    Json out = Json::Object();
    for (const RecordType* level = &record.GetType(); level; level = level->Base)
        for (const Field& field : FieldsOf(*level))
            WriteField(out, record, field, use);
    return out;
}

static QVariant ToVariant(const Json& json) {
    switch (json.GetKind()) {
    // A null pointer arrives in QML as null, while an empty QVariant would be undefined.
    case Json::Kind::Null: return QVariant::fromValue(nullptr);
    case Json::Kind::Bool: return json.ToBool();
    // Whole numbers become doubles as well, which are exact up to 2^53.
    case Json::Kind::Integer:
    case Json::Kind::Number: return json.ToDouble();
    case Json::Kind::Text: return json.ToText();
    case Json::Kind::Array: {
        QVariantList items;
        for (const Json& item : json.Members())
            items += ToVariant(item);
        return items;
    }
    case Json::Kind::Object: {
        QVariantMap members;
        // The map sorts by name, and of repeated names the last one stays.
        for (const Json& member : json.Members())
            members[member.Name] = ToVariant(member);
        return members;
    }
    }
    return {};
}

QVariant ToQml(const Record& record) {
    return ToVariant(ToJson(record, Use::Qml));
}

// ---- Paths

namespace {
struct Place {
    Record* Holder;
    const Field* Field;
};

// For "Address.City", the first turn finds Address in the record; the second steps into the record
// that it refers to and finds City there. The holder is a plain pointer, valid only while that
// record lives.
Place FindPlace(const Record& record, const QString& path) {
    Record* holder = const_cast<Record*>(&record);
    const Field* field = nullptr;
    for (const QString& name : path.split(u'.')) {
        if (field) {
            // Only a field read by ReadRecord holds a reference to step through; any other kind,
            // or an absent record, ends the path with KeyNotFound.
            const bool isRecord = field->Codec->Read == Detail::ReadRecord;
            auto* inner = isRecord ? static_cast<AnyRef*>(MemberOf(*holder, *field))->Owner() : nullptr;
            if (!inner)
                throw KeyNotFound(QStringLiteral("Nothing before '%1' in '%2'.").arg(name, path));
            holder = static_cast<Record*>(inner);
        }
        // The member's name goes before the wire name, so a path still works where the two differ.
        field = FindByMemberName(holder->GetType(), name);
        if (!field)
            field = FindByWireName(holder->GetType(), name);
        if (!field || !field->Codec)
            throw KeyNotFound(QStringLiteral("No member '%1' in '%2'.").arg(name, path));
    }
    return {holder, field};
}
} // namespace

Json GetPath(const Record& record, const QString& path) {
    auto [holder, field] = FindPlace(record, path);
    // Calls the codec directly, so WriteField's masking and its omission of nulls do not apply.
    return field->Codec->Write(*field->Codec, MemberOf(*holder, *field), field->Rules, Use::Wire);
}

void SetPath(Record& record, const QString& path, const Json& json) {
    auto [holder, field] = FindPlace(record, path);
    // ReadField is bypassed: SkipNull does not stop a null here, and a failure does not get the
    // member's name added. Replace is set for this one read and leaves the table unchanged.
    field->Codec->Read(*field->Codec, json, MemberOf(*holder, *field), field->Rules | Rule::Replace);
}

} // namespace Foundation
