#include "Platform/Testing/Testing.h"

using namespace Testing;

namespace {
ENUM(Flow, Unknown = 5, Signup, GiftSub)
WIRE(Flow, "unknown", "SIGN_UP", "GIFT_SUB")
ENUM(Protocols, None = 0, Json = 1, Protobuf = 2)
WIRE(Protocols, "none", "json", "protobuf")

struct Words : RecordOf<Words> {
    QString Series = "series";
    QString Movie = "movie";

    RECORD(FIELD(Series, "series"), FIELD(Movie, "movie", SkipNull))
};

struct Configuration : RecordOf<Configuration> {
    int Count = 3;
    TimeSpan Limit = 10s;
    Ref<Words> Filled = New<Words>();
    Ref<Words> Replaced = New<Words>();
    List<QString> Growing{"a", "b"};
    List<QString> Fixed{"x", "y"};

    RECORD(
        FIELD(Count, "count"),
        FIELD(Limit, "limit", SkipNull),
        FIELD(Filled, "filled", SkipNull),
        FIELD(Replaced, "replaced", SkipNull | Replace),
        FIELD(Growing, "growing", SkipNull),
        FIELD(Fixed, "fixed", SkipNull | Replace)
    )
};

struct ServiceForm : RecordOf<ServiceForm> {
    bool IsEnabled = true;
    std::optional<bool> Maybe;
    std::optional<Flow> Kind;
    Protocols Supported = Protocols::None;
    TimeSpan Buffer{};
    std::optional<DateTime> Time;
    DateTime Stamp = DateTime::FromUnix(0s);
    Decimal Ratio{"0"};
    QString Key;
    Dict<Json> Extra;

    RECORD(
        FIELD(IsEnabled, "disabled", Inverted),
        FIELD(Maybe, "maybe", OmitNull),
        FIELD(Kind, "kind"),
        FIELD(Supported, "supported", Flags),
        FIELD(Buffer, "buffer", Seconds | Whole),
        FIELD(Time, "time", OmitNull),
        FIELD(Stamp, "stamp", UnixTime),
        FIELD(Ratio, "ratio"),
        FIELD(Key, "key", Secret | OmitNull),
        FIELD(Extra, "", Rest)
    )
};

ENUM(Series, Unknown, Limited, Endless = 7)
WIRE(Series, "unknown", "limited_run", "Endless")
FALLBACK(Series, Unknown)

struct Conversions : RecordOf<Conversions> {
    Series Kind = Series::Limited;
    std::optional<Series> MaybeKind;
    std::optional<Flow> Reason;
    Protocols Supported = Protocols::None;
    std::optional<TimeSpan> Timeout;
    TimeSpan Playhead{};
    TimeSpan Seek{};
    std::optional<DateTime> Instant;
    std::optional<DateTime> Sent;
    std::optional<DateTime> Exposed;
    std::optional<DateTime> Born;
    Dict<Json> Attributes;

    RECORD(
        FIELD(Kind, "kind"),
        FIELD(MaybeKind, "maybeKind"),
        FIELD(Reason, "reason", Fallback(Flow::Unknown)),
        FIELD(Supported, "supported", Flags),
        FIELD(Timeout, "timeout", Seconds),
        FIELD(Playhead, "playhead", Millis | Whole),
        FIELD(Seek, "seek", Seconds | Whole),
        FIELD(Instant, "instant", UnixTime),
        FIELD(Sent, "sent", RoundTrip),
        FIELD(Exposed, "exposed", UtcMillis),
        FIELD(Born, "born", DayOnly),
        FIELD(Attributes, "attributes")
    )
};

struct Text : RecordOf<Text> {
    QString Content;

    RECORD(FIELD(Content, "content"), ITSELF("default"))
};

struct Sets : RecordOf<Sets> {
    Ref<Text> Set;

    RECORD(FIELD(Set, "setById"), FIELD(Set, "curatedSet", Alias | SkipNull))
};

struct Asset : RecordOf<Asset> {
    QString Title;

    RECORD(FIELD(Title, "title"))
};

struct Video : RecordOf<Video, Asset> {
    int Minutes = 0;

    RECORD(FIELD(Minutes, "minutes"))
};

struct Page : RecordOf<Page> {
    List<Ref<Asset>> Items;

    RECORD(FIELD(Items, "items"))
};

template <class T>
QString ReadAndWrite(const char* json, Use use = Use::Wire) {
    return QString::fromUtf8(ToJson(*FromJson<T>(Json::Parse(json)), use).Write());
}
} // namespace

TEST(Json, KeepsOrderRepeatsAndDigits) {
    const char* text =
        R"({"b":1.90,"a":[1,-0,12345678901234567890,1e3,true,null,"\"é\n\u0001"],"b":{},"":""})";
    const Json json = Json::Parse(text);
    EXPECT_EQ(json.Write(), text);
    EXPECT_EQ(json[u"b"].GetKind(), Json::Kind::Object); // the last of that name
    EXPECT_FALSE(json[u""].IsNull());
    EXPECT_EQ(Json::Parse(" 7 ").ToInteger(), 7);
}

TEST(Json, RefusesWhatIsNoJson) {
    for (auto text :
         {"", "{", "[1,]", "{\"a\":01}", "[1 2]", "[1] 2", "nul", "[1x]", "[1.]", "\"\xff\"", "{\"a\" 1}"})
        EXPECT_THROW(Json::Parse(text), JsonFailure) << text;
}

TEST(Json, BearsAByteOrderMarkDeepNestingAndNumbersThatAreNone) {
    EXPECT_EQ(Json::Parse("\xEF\xBB\xBF [1]").Write(), "[1]");
    const QByteArray pasted = "{\"\xEF\xBB\xBFname\":\"\xEF\xBB\xBFNoor\"}";
    EXPECT_EQ(Json::Parse(pasted).Write(), pasted);
    EXPECT_THROW(Json::Parse(QByteArray(20'000, '[') + QByteArray(20'000, ']')), JsonFailure);
    EXPECT_EQ(Json::Array({Json(qQNaN()), Json(qInf())}).Write(), "[null,null]");
}

TEST(Record, MergesADocumentIntoItsDefaults) {
    const char* defaults =
        R"({"count":3,"limit":"00:00:10","filled":{"series":"series","movie":"movie"},)"
        R"("replaced":{"series":"series","movie":"movie"},"growing":["a","b"],"fixed":["x","y"]})";
    struct {
        const char* In;
        const char* Out;
    } cases[] = {
        {R"({})", defaults},
        {R"({"limit":null,"filled":null,"growing":null})", defaults},
        {R"({"COUNT":4,"limit":"-1.02:03:04.5","filled":{"movie":"film"},"replaced":{"series":null},)"
         R"("growing":["c"],"fixed":["z"],"other":1})",
         R"({"count":4,"limit":"-1.02:03:04.5000000","filled":{"series":"series","movie":"film"},)"
         R"("replaced":{"series":null,"movie":"movie"},"growing":["a","b","c"],"fixed":["z"]})"},
    };
    for (auto& [in, out] : cases)
        EXPECT_EQ(ReadAndWrite<Configuration>(in), out);
}

TEST(Record, FailuresNameThePlace) {
    EXPECT_THROW(ReadAndWrite<Configuration>(R"({"count":null})"), JsonFailure);
    try {
        ReadAndWrite<Configuration>(R"({"filled":{"movie":{}}})");
        FAIL();
    } catch (const JsonFailure& failure) {
        EXPECT_TRUE(failure.Message.endsWith("in 'movie' in 'filled'"));
    }
}

TEST(Record, RefusesAnInterfaceBeforeIt) {
    struct Interface {
        virtual ~Interface() = default;
    };
    struct Misplaced : Interface, RecordOf<Words> {};
    EXPECT_DEATH(ToJson(Misplaced()), "first base");
}

TEST(Record, WritesWhatAServiceExpects) {
    struct {
        const char* In;
        const char* Out;
        Use For = Use::Wire;
    } cases[] = {
        {R"({})", R"({"disabled":false,"kind":null,"supported":"none","buffer":0,"stamp":0,"ratio":0})"},
        {R"({"disabled":true,"maybe":false,"kind":"gift_sub","supported":["json","other","protobuf"],"buffer":2.5,)"
         R"("time":"2021-03-04T05:06:07.1234567+02:00","stamp":1500,"ratio":1.90,"cdn":{"a":[1]},"key":"k"})",
         R"({"disabled":true,"maybe":false,"kind":"GIFT_SUB","supported":"json, protobuf","buffer":2,)"
         R"("time":"2021-03-04T05:06:07.1234567+02:00","stamp":1500,"ratio":1.90,"key":"k","cdn":{"a":[1]}})"
        },
        {R"({"supported":"json, protobuf","key":"k"})",
         R"({"disabled":false,"kind":null,"supported":"json, protobuf","buffer":0,"stamp":0,"ratio":0,"key":"***"})",
         Use::Log},
    };
    for (auto& [in, out, use] : cases)
        EXPECT_EQ(ReadAndWrite<ServiceForm>(in, use), out);
    EXPECT_THROW(ReadAndWrite<ServiceForm>(R"({"kind":"new"})"), JsonFailure);
}

TEST(Record, ConvertsEachKindOfMember) {
    struct Case {
        const char* Member;
        const char* In;
        const char* Out; // null: reading fails
    };
    for (const auto& [member, in, out] : std::vector<Case>{
             {"kind", R"("LIMITED_RUN")", R"("limited_run")"},
             {"kind", R"("Limited")", R"("limited_run")"},
             {"kind", "7", R"("Endless")"},
             {"kind", R"("brand new")", R"("unknown")"},
             {"kind", "99", R"("unknown")"},
             {"kind", "null", R"("unknown")"},
             {"maybeKind", R"("limited_run")", R"("limited_run")"},
             {"maybeKind", R"("brand new")", "null"},
             {"maybeKind", "99", "null"},
             {"maybeKind", "true", "null"},
             {"reason", R"("brand new")", R"("unknown")"},
             {"reason", "null", "null"},
             {"supported", R"(["json","json"])", R"("json")"},
             {"supported", R"(["new","protobuf"])", R"("protobuf")"},
             {"supported", "3", R"("json, protobuf")"},
             {"supported", "[]", R"("none")"},
             {"supported", "null", R"("none")"},
             {"timeout", "2.5", "2.5"},
             {"timeout", "null", "null"},
             {"timeout", R"("1.5")", "1.5"},
             {"timeout", R"("1,5")", nullptr},
             {"timeout", "1e300", nullptr},
             {"playhead", "1234.5", "1234"},
             {"playhead", "null", nullptr},
             {"seek", "2.5", "2"},
             {"seek", "3.5", "4"},
             {"instant", "0", "0"},
             {"instant", "-1500", "-1500"},
             {"instant", R"("0")", nullptr},
             {"instant", "0.5", nullptr},
             {"instant", "9223372036854775807", nullptr},
             {"sent", R"("2021-03-04T07:06:07.1234567+02:00")", R"("2021-03-04T05:06:07.1234567Z")"},
             {"sent", R"("yesterday")", nullptr},
             {"exposed", R"("2021-03-04T05:06:07.1234567Z")", R"("2021-03-04T05:06:07.123Z")"},
             {"born", R"("1990-05-01T00:00:00+02:00")", R"("1990-04-30")"},
             {"attributes",
              R"({"x":{"y":[1,"2021-03-04T05:06:07Z"]}})",
              R"({"x":{"y":[1,"2021-03-04T05:06:07Z"]}})"},
             {"attributes", "null", "null"},
             {"attributes", "[]", nullptr},
         }) {
        const QByteArray json = QByteArray("{\"") + member + "\":" + in + "}";
        if (out)
            EXPECT_EQ(ToJson(*FromJson<Conversions>(Json::Parse(json)))[QString(member)].Write(), out)
                << json.constData();
        else
            EXPECT_THROW(FromJson<Conversions>(Json::Parse(json)), JsonFailure) << json.constData();
    }
}

TEST(Record, ReadsAliasesAndObjectsThatFillIt) {
    EXPECT_EQ(
        ReadAndWrite<Sets>(R"({"curatedSet":null,"setById":{"content":"A"}})"),
        R"({"setById":{"content":"A"}})"
    );
    EXPECT_EQ(
        ReadAndWrite<Sets>(R"({"curatedSet":{"default":{"content":"B"}}})"), R"({"setById":{"content":"B"}})"
    );
}

TEST(Record, ChoosesTheClassByContent) {
    Choose(Asset::StaticType(), [](const Json& json) -> const RecordType* {
        const QString type = json[u"type"].ToText();
        if (type == "video")
            return &Video::StaticType();
        return type.isEmpty() ? &Asset::StaticType() : nullptr;
    });
    const AlertLog alerts;
    auto page = FromJson<Page>(Json::Parse(
        R"({"items":[{"type":"video","title":"V","minutes":90},{"type":"odd"},null,{"title":"A"}]})"
    ));
    EXPECT_EQ(alerts.Lines.size(), 1); // the odd one is left out
    ASSERT_EQ(page->Items.size(), 3u);
    EXPECT_EQ(page->Items[0].As<Video>()->Minutes, 90);
    EXPECT_EQ(ToJson(*page).Write(), R"({"items":[{"minutes":90,"title":"V"},null,{"title":"A"}]})");
}

TEST(Record, MembersAreReachedByPath) {
    auto configuration = New<Configuration>();
    SetPath(*configuration, "Filled.Movie", "film");
    SetPath(*configuration, "growing", Json::Parse(R"(["only"])"));
    EXPECT_EQ(configuration->Filled->Movie, "film");
    EXPECT_EQ(configuration->Growing, List<QString>{"only"});
    EXPECT_EQ(GetPath(*configuration, "Limit").ToText(), "00:00:10");
    EXPECT_THROW(SetPath(*configuration, "Filled.None", 1), KeyNotFound);
    EXPECT_THROW(SetPath(*configuration, "Count.None", 1), KeyNotFound);
}

TEST(DateTime, ReadsOffsetsAndWritesAllForms) {
    auto date = DateTime::Parse(u"2021-03-04T05:06:07.1234567+02:00");
    ASSERT_TRUE(date);
    EXPECT_EQ(date->ToText(), "2021-03-04T05:06:07.1234567+02:00");
    EXPECT_EQ(date->ToText(DateTime::Form::RoundTrip), "2021-03-04T03:06:07.1234567Z");
    EXPECT_EQ(date->ToText(DateTime::Form::Milliseconds), "2021-03-04T03:06:07.123Z");
    EXPECT_EQ(date->ToText(DateTime::Form::Date), "2021-03-04");
    EXPECT_FALSE(DateTime::Parse(u"2021-02-30"));
    EXPECT_FALSE(ParseTimeSpan(u"99999999.00:00:00"));
}

TEST(Value, TellsAbsentNullAndWrongTypeApart) {
    Values values{
        {"number", 1}, {"flow", Flow::GiftSub}, {"asset", New<Video>()}, {"none", {}}, {"gone", 5s}
    };
    values["number"] = 2;
    values.Remove("gone");
    values["list"] = Value::Items{1, "b"};
    QStringList texts;
    for (auto& entry : values)
        texts += entry.Name + "=" + entry.Value.ToText();
    EXPECT_EQ(texts.join(";"), R"(number=2;flow=GiftSub;asset={"minutes":0,"title":null};none=;list=1, b)");

    EXPECT_EQ(values.Find("gone"), nullptr);
    EXPECT_TRUE(values.At("none").IsNull());
    EXPECT_FALSE(values.At("number").As<double>());
    EXPECT_EQ(values.At("flow").As<Flow>(), Flow::GiftSub);
    EXPECT_FALSE(values.At("flow").As<Protocols>());
    EXPECT_TRUE(values.At("asset").To<Asset>());
    EXPECT_FALSE(values.At("asset").To<Words>());
}

#ifndef NDEBUG
namespace {
struct Forgetful : RecordOf<Forgetful> {
    QString Named;
    QString Working;
    QString Forgotten;

    RECORD(FIELD(Named, "named"), LOCAL(Working))
};

struct Careless : RecordOf<Careless> {
    QString FirstToken;
    QString NewPassword;

    RECORD(FIELD(FirstToken, "firstToken", NoSecret), FIELD(NewPassword, "newPassword"))
};
} // namespace

TEST(Record, AForgottenMemberEndsADebugBuild) {
    EXPECT_DEATH(FromJson<Forgetful>(Json::Parse("{}")), "no FIELD or LOCAL for its member Forgotten");
}

TEST(Record, APasswordThatALogWouldShowEndsADebugBuild) {
    EXPECT_DEATH(
        FromJson<Careless>(Json::Parse("{}")), "neither Secret nor NoSecret for its member NewPassword"
    );
}
#endif

TEST(Dict, FindsEveryEntryWhileItGrowsAndShrinks) {
    Dict<int> dict;
    int newest = 0;
    for (const int size : {20, 3, 9, 0, 15, 11, 12}) {
        while (int(dict.size()) < size) {
            ++newest;
            dict[QString::number(newest)] = newest;
        }
        while (int(dict.size()) > size)
            dict.Remove(dict.begin()->Name);
        for (const auto& [name, value] : dict)
            EXPECT_EQ(dict.Find(name), &value) << size << " entries";
    }
}

TEST(Dict, AssignsBetweenItsOwnEntries) {
    Dict<QString> dict{{"a", "a text that is too long to live inside the string"}};
    for (int i = 0; i < 40; ++i)
        dict[QString::number(i)] = dict["a"];
    EXPECT_EQ(dict.At("39"), dict.At("a"));
    const Dict<QString> copy = dict;
    dict.Remove("a");
    EXPECT_FALSE(dict.Find("a"));
    EXPECT_EQ(copy.size(), 41);
    EXPECT_EQ(*copy.Find("12"), copy.At("a"));
}

namespace {
struct Numbered : RecordOf<Numbered> {
    int Number = 0;

    RECORD(FIELD(Number, "number"))
};

struct Numbers : RecordOf<Numbers> {
    List<Ref<Numbered>> Items;

    RECORD(FIELD(Items, "items", SkipBroken))
};
} // namespace

TEST(Record, ABrokenItemDoesNotSpoilItsList) {
    const AlertLog alerts;
    const auto numbers =
        FromJson<Numbers>(Json::Parse(R"({"items": [{"number": 1}, {"number": "x"}, 7, {"number": 3}]})"));
    ASSERT_EQ(numbers->Items.size(), 2);
    EXPECT_EQ(numbers->Items[1]->Number, 3);
    EXPECT_EQ(alerts.Lines.size(), 2);
}
