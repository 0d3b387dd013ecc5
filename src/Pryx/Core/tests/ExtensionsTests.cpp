#include "Pryx/Core/CharacterGroups.h"
#include "Pryx/Core/Collections.h"
#include "Pryx/Core/FixedSizeObservableCollection.h"
#include "Pryx/Core/Flatten.h"
#include "Pryx/Core/ObjectDumper.h"
#include "Pryx/Core/TextExtensions.h"
#include "Pryx/Core/UriExtensions.h"

#include "Platform/Testing/Testing.h"

#include <deque>

using namespace Pryx::Core;
using namespace Testing;

namespace {
struct Item : Object, IMergeable<Item> {
    explicit Item(QString text) : Name(text.section(u'=', 0, 0)), Label(text.section(u'=', 1)) {}

    bool Equals(const Item& other) const override { return Name == other.Name; }
    bool Update(const Item& other) override { return std::exchange(Label, other.Label) != other.Label; }

    QString Name;
    QString Label;
};

struct Shown { // as an observable list
    int Count() const { return int(Items.size()); }
    Ref<Item> operator[](int index) const { return Items[index]; }
    void Reset(List<Ref<Item>> items) { Items = std::move(items); }

    List<Ref<Item>> Items;
};

List<Ref<Item>> Make(const char* names) {
    auto items = List<Ref<Item>>::Empty();
    for (const QString& name : QString(names).split(u' ', Qt::SkipEmptyParts))
        items.Add(New<Item>(name));
    return items;
}
} // namespace

TEST(Merge, KeepsTheItemsThatStay) {
    struct Case {
        const char* Before;
        const char* Loaded;
        const char* Kept; // from where in the old list each one comes; -1 for a new one
        bool HasChanged;
    };
    for (const auto& [before, loaded, kept, hasChanged] : std::vector<Case>{
             {"B C D", "A B C", "-1 0 1", true},
             {"A B C", "C A B", "2 0 1", true},
             {"A B A", "A B", "0 1", true},
             {"A B", "A A B", "0 -1 1", true},
             {"A B", "A B", "0 1", false},
             {"A=1 B", "A=2 B", "0 1", true},
             {"A", "", "", true},
             {"", "A", "-1", true},
             {"", "", "", false},
         }) {
        Shown shown{Make(before)};
        const List<Ref<Item>> old = shown.Items;
        EXPECT_EQ(Merge(shown, Make(loaded)), hasChanged) << before << " to " << loaded;
        QStringList names, places;
        for (const Ref<Item>& item : shown.Items) {
            const auto place = std::find(old.begin(), old.end(), item);
            names += item->Label.isEmpty() ? item->Name : item->Name + "=" + item->Label;
            places += QString::number(place == old.end() ? -1 : place - old.begin());
        }
        EXPECT_EQ(names.join(u' '), loaded);
        EXPECT_EQ(places.join(u' '), kept);
    }
}

TEST(TrimExcessItems, DropsFromTheChosenEnd) {
    std::deque<int> queue{1, 2, 3, 4};
    TrimExcessItems(queue, -1);
    EXPECT_EQ(queue.size(), 4u);
    TrimExcessItems(queue, 3);
    EXPECT_EQ(queue, std::deque<int>({2, 3, 4}));
    TrimExcessItems(queue, 1, TrimStrategy::TailFirst);
    EXPECT_EQ(queue, std::deque<int>{2});
    TrimExcessItems(queue, 0);
    EXPECT_TRUE(queue.empty());
}

TEST(UriExtensions, ReadsAndRewritesQueries) {
    const QueryMap query = ParseQueryString("a=1&A=2&b=x%20y+z&=5&%20=6&c&caf%C3%A9=%26");
    EXPECT_EQ(query.size(), 4u);
    EXPECT_EQ(query[u"A"], "1");
    EXPECT_EQ(query[u"b"], "x y z");
    EXPECT_EQ(query[u"CAFÉ"], "&");
    EXPECT_TRUE(query[u"none"].isNull());

    const QUrl uri("https://user@host:8443/path?x=a%20b#top");
    QueryMap pairs;
    pairs.Add({"q", "a b&c=d+é"});
    pairs.Add({"empty", {}});
    EXPECT_EQ(
        UpdateQueryString(uri, pairs).toEncoded(),
        "https://user@host:8443/path?q=a+b%26c%3Dd%2B%C3%A9&empty=#top"
    );
    EXPECT_EQ(UpdateQueryString(uri, {}).toEncoded(), "https://user@host:8443/path#top");
    EXPECT_EQ(AppendQueryString(uri, "y", "2").query(), "x=a+b&y=2");
    EXPECT_EQ(AppendQueryString(uri, "X", "2").query(), "x=a+b&X=2");
    EXPECT_THROW(AppendQueryString(uri, "x", "2"), ArgumentFailure);
    EXPECT_EQ(ParseQueryString(QString("?a=1"))[u"a"], "1");
    EXPECT_FALSE(IsWebResource(QUrl("ms-appx:///Assets/a.json")));
    EXPECT_TRUE(IsWebResource(QUrl("HTTPS://host")));
}

namespace {
struct Address : RecordOf<Address> {
    QString City;
    Ref<Address> Next;

    RECORD(FIELD(City, "city"), FIELD(Next, "next", OmitNull))
};

struct Person : RecordOf<Person> {
    QString Name;
    QString Password;
    List<Ref<Address>> Homes;

    RECORD(FIELD(Name, "name"), FIELD(Password, "password", Secret), FIELD(Homes, "homes"))
};

struct Neighbour : RecordOf<Neighbour, Person> {
    int Floor = 2;

    RECORD(FIELD(Floor, "floor"))
};

Ref<Person> Ann() {
    return Foundation::FromJson<Person>(
        Json::Parse(R"({"name":"\"Ann\"","password":"secret","homes":[{"city":"Rome"},null]})")
    );
}
} // namespace

TEST(ObjectDumper, WritesAnyObjectWithoutItsSecrets) {
    EXPECT_EQ(
        ObjectDumper{.MaxLineCount = 99}.Dump(Ann()),
        " 1 Root (Person)\n"
        " 2 | name = \"\\\"Ann\\\"\" (String)\n"
        " 3 | password = \"***\" (String)\n"
        " 4 | homes (List)\n"
        " 5 | | homes[0] (Address)\n"
        " 6 | | | city = \"Rome\" (String)\n"
        " 7 | | homes[1] = null (Object)"
    );
    const Value shared = Value::Items{1};
    const ObjectDumper narrow{.MaxDepth = 1, .MaxStringLength = 2, .MaxStringCount = 1};
    EXPECT_EQ(
        narrow.Dump(Value::Items{"long", 5s, shared, shared, "one\ntwo"}),
        "   1 Root (List)\n"
        "   2 | Root[0] = \"lo...\" (String)\n"
        "   3 | Root[1] = 00:00:05 (TimeSpan)\n"
        "   4 | Root[2] (List)\n"
        "   5 | | <maximum depth reached>\n"
        "   6 | Root[3] (List)\n"
        "   7 | | <already dumped on line 4>\n"
        "   8 | Root[4] (String)\n"
        "   9 | + on...\n"
        "  10 | + <maximum lines reached>"
    );
    const auto home = New<Address>();
    home->Next = home;
    EXPECT_TRUE(ObjectDumper::DefaultInstance().Dump(home).contains("<already dumped on line 1>"));
    home->Next = nullptr;
    EXPECT_EQ(ObjectDumper{.MaxLineCount = 1}.Dump(Ann()), "1 Root (Person)\n2 <maximum lines reached>");
    EXPECT_EQ(
        (ObjectDumper{.MaxLineCount = 9, .IncludeInheritedFields = false}.Dump(New<Neighbour>())),
        "1 Root (Neighbour)\n2 | floor = 2 (Int64)"
    );
}

TEST(ToDictionary, NamesAllParts) {
    const Values tree = ToDictionary(Values{{"person", Ann()}, {"none", {}}});
    EXPECT_EQ(
        tree.At("person").ToDict()->At("homes").ToDict()->At("[0]").ToDict()->At("city").ToText(), "Rome"
    );
    EXPECT_TRUE(tree.At("none").IsNull());
    EXPECT_EQ(ToDictionary(7).At("(empty)").As<int>(), 7);
    EXPECT_EQ(ToDictionary(Value::Items{}).size(), 0u);
}

TEST(FixedSizeObservableCollection, IsMergedWithFewChangesAndTrimmedWhenItsSizeIsSet) {
    FixedSizeObservableCollection<QString> list;
    const auto text = [&] { return QStringList(list.begin(), list.end()).join(""); };
    EXPECT_TRUE(Merge2(list, QStringList{"a", "b", "c"}));
    int insertions = 0;
    const Connection counted = list.Inserted.Connect([&] { ++insertions; });
    EXPECT_FALSE(Merge2(list, QStringList{"a", "b", "c"}));
    EXPECT_TRUE(Merge2(list, QStringList{"c", "d", "a"}));
    EXPECT_EQ(text(), "cda");
    EXPECT_EQ(insertions, 1);
    list.SetMaxSize(2);
    list.Add("e");
    EXPECT_EQ(text(), "ae");
}

TEST(Collections, AreFlattenedAndGroupedByLetter) {
    const auto below = [](int number) { return number < 10 ? List<int>{number * 10} : List<int>(); };
    EXPECT_EQ(Flatten(List<int>{1, 2}, below), (List<int>{1, 10, 2, 20}));
    const std::pair<QLocale::Language, const char*> languages[]{
        {QLocale::German, "0-9:7 A:Äa B:Ba,Bo Z:zu #:,日"},
        {QLocale::Swedish, "0-9:7 B:Ba,Bo Z:zu Ä:Äa #:,日"},
    };
    for (const auto& [language, expected] : languages) {
        const List<QString> texts{"Bo", "Äa", "7", "Ba", "日", "", "zu"};
        QStringList groups;
        for (const auto& group : ToCharacterGroups(texts, std::identity(), language))
            if (!group.Items.empty())
                groups += group.Key + ':' + QStringList(group.Items.begin(), group.Items.end()).join(u',');
        EXPECT_EQ(groups.join(u' '), expected);
    }
}

TEST(Texts, LoseTheirEntitiesAndWhatIsNoDigit) {
    EXPECT_EQ(HtmlDecode("<b>a  &amp;lt;&#32;&auml;&#x41;&nothing; &"), "<b>a  &lt; äA&nothing; &");
    EXPECT_EQ(RemoveNonDigits("+49 (٣) 1"), "49٣1");
}
