#pragma once
// Records: plain data with one table of members, which serves reading, writing, merging, paths, logs and QML.
//     struct IdentityToken : RecordOf<IdentityToken> {
//         QString Token;
//         std::optional<TimeSpan> ExpiresIn;
//
//         RECORD(
//             FIELD(Token, "id_token", Secret),
//             FIELD(ExpiresIn, "expires_in", OmitNull | Seconds)
//         )
//     };
// A member that stays out of JSON has a LOCAL(Member) there: a forgotten one ends a debug build. RecordOf is
// the first base, interfaces follow it. A worker may build records and hand them over when complete.

#include "Codec.h"

#include <cstddef>
#include <functional>
#include <QVariant>
#include <string_view>
#include <typeinfo>

namespace Foundation {

struct Field {
    const char* Member;
    const char* Name;
    std::size_t Offset;
    const Codec* Codec; // null: see ITSELF
    Rules Rules;
};

struct RecordType {
    const Field* Fields;
    int Count;
    const RecordType* Base;
    AnyRef (*Make)();
};

class Record : public Object {
public:
    virtual const RecordType& GetType() const = 0;
    static const RecordType& StaticType();
};

void Fill(Record& record, const Json& json); // merges the document into what is there
Json ToJson(const Record& record, Use use = Use::Wire);
QVariant ToQml(const Record& record); // a snapshot: later changes of the record do not show

// Members by their dotted path, "Images.Scale" or "images.scale". Throws KeyNotFound.
Json GetPath(const Record& record, const QString& path);
void SetPath(Record& record, const QString& path, const Json& json);

Ref<Record> MakeRecord(const RecordType& declared, const Json& json);

template <class T>
Ref<T> FromJson(const Json& json) { // absent when the type's chooser knows no class for the document
    return Ref<T>(static_cast<T*>(MakeRecord(T::StaticType(), json).Get()));
}

// Which class a record declared as one type is read into: by content, or always the same one.
// Set at the start, before any worker reads.
using Chooser = std::function<const RecordType*(const Json& json)>;
void Choose(const RecordType& declared, Chooser chooser);

template <class Declared, class Actual>
void ReadAs() {
    Choose(Declared::StaticType(), [](const Json&) { return &Actual::StaticType(); });
}

namespace Detail {
// Compares what the table names with what the record has. Its own members stand two spaces in.
struct MemberCheck {
    const RecordType* Type;
    const char* Class;

    template <class... Part>
    void operator()(const char*, const char* indent, const char*, const char* member, Part&&...) const {
        if (std::string_view(indent) == "  ")
            Expect(member);
    }

    template <class... Other>
    void operator()(const char*, Other&&...) const {}

    void Expect(const char* member) const; // ends the process when the table does not have it
};
} // namespace Detail

#ifdef NDEBUG
#define CHECK_MEMBERS_
#else
#define CHECK_MEMBERS_ \
    [[maybe_unused]] static const bool checked = [] { \
        const Self record; \
        __builtin_dump_struct(&record, (::Foundation::Detail::MemberCheck{&type, typeid(Self).name()})); \
        return true; \
    }();
#endif

// Self, the derived record; Base, the record it extends.
template <class Self, class Base = Record>
class RecordOf : public Base {
public:
    static const RecordType& BaseType() { return Base::StaticType(); }
    static const RecordType& StaticType() { return Self::template Table<Self>(); }
    const RecordType& GetType() const override { return StaticType(); }
};

// The table is a template, so that only files that make, read or write the record compile it.
// Inside it the rules need no prefix; a member named like a rule hides it: write Rule::Replace there.
#define RECORD(...) \
    template <class Self> \
    static const ::Foundation::RecordType& Table() { \
        using namespace ::Foundation::Rule; \
        static constexpr ::Foundation::Field fields[]{__VA_ARGS__}; \
        static const ::Foundation::RecordType type{ \
            fields, \
            int(std::size(fields)), \
            &Self::BaseType(), \
            []() -> ::Foundation::AnyRef { return ::Foundation::New<Self>(); } \
        }; \
        CHECK_MEMBERS_ \
        return type; \
    }

#define LOCAL(Member_) \
    ::Foundation::Field { \
        #Member_, "", offsetof(Self, Member_), nullptr, ::Foundation::Rule::Local \
    }

#define FIELD(Member_, Name_, ...) \
    ::Foundation::Field { \
        #Member_, Name_, offsetof(Self, Member_), \
            &::Foundation::Detail::CodecFor<decltype(Self::Member_)>::Value, ::Foundation::Rules { \
            __VA_ARGS__ \
        } \
    }

// The object under this name fills this very record: {"default": {"title": "A"}} reads like {"title": "A"}.
#define ITSELF(Name_) \
    ::Foundation::Field { \
        "", Name_, 0, nullptr, {} \
    }

} // namespace Foundation
