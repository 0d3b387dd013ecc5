#include "Pryx/Testing/LocalCatalogue.h"

#include "Pryx/Core/ServiceFailures.h"

#include <random>

using namespace Pryx::Logic;

namespace {
using Dice = std::mt19937;

// The everyday build makes do with fewer, so that nobody waits.
#if defined(NDEBUG) || __has_feature(address_sanitizer)
constexpr int Variants = 10'000;
#else
constexpr int Variants = 2'000;
#endif

const char* const Match = R"({
    "type": "Airing", "airingId": "a", "programType": "sports", "eventState": "PRE", "state": "A",
    "startDate": "2031-05-04T18:00:00Z", "liveBroadcast": true, "channel": {"id": "c", "networkId": "n"},
    "text": {"title": {"full": {"program": {"default": {"content": "Rovers v. United"}}}}},
    "event": {
        "eventType": "FullSportEvent",
        "league": {"text": {"name": {"full": {"league": {"default": {"content": "Coast League"}}}}}},
        "venue": {"text": {"name": {"city": {"venue": {"default": {"content": "Harwick"}}},
                                    "country": {"venue": {"default": {"content": "England"}}}}}},
        "competitors": [
            {"homeAway": "Home", "data": {"image": {"logo": {"1.00": {"team": {"default": {"url": "https://p/1"}}}}}}},
            {"homeAway": "Away", "data": {"image": {"logo": {"1.00": {"team": {"default": {"url": "https://p/2"}}}}}}}
        ]
    }
})";

Json AnyValue(Dice& dice) {
    static const char* const values[] = {
        "null",
        "true",
        "0",
        "-1",
        "1e300",
        "99999999999",
        "\"\"",
        "\"no such thing\"",
        "\"-7\"",
        "[]",
        "{}",
        "[null, 3, {}]",
        R"({"default": {"default": {"content": 5, "url": []}}})",
    };
    return Json::Parse(values[dice() % std::size(values)]);
}

// A few pictures stand for all: the service gives every title some twenty.
Json WithFewPictures(const Json& title) {
    Json small = Json::Object();
    for (const Json& member : title.Members()) {
        Json& copy = small.Add(member.Name, member.Name == u"image" ? Json::Object() : member);
        for (const char* purpose : {"tile", "title_treatment", "hero_tile"})
            if (member.Name == u"image" && member.Find(QString(purpose)))
                copy.Add(purpose, member[QString(purpose)]);
    }
    return small;
}

int CountOf(const Json& json) {
    int count = 1;
    for (const Json& member : json.Members())
        count += CountOf(member);
    return count;
}

// A copy in which the members with these numbers are lost, of another type, doubled or out of order.
Json Break(const Json& json, int& number, const std::vector<int>& targets, Dice& dice) {
    const bool isTarget = std::ranges::find(targets, number++) != targets.end();
    const auto kind = json.GetKind();
    if (isTarget && dice() % 3 == 0)
        return AnyValue(dice);
    if (kind != Json::Kind::Object && kind != Json::Kind::Array)
        return isTarget ? AnyValue(dice) : json;
    std::vector<Json> members;
    members.reserve(json.Members().size() + 1);
    for (const Json& member : json.Members()) {
        members.push_back(Break(member, number, targets, dice));
        members.back().Name = member.Name;
    }
    if (isTarget && !members.empty()) {
        std::shuffle(members.begin(), members.end(), dice);
        if (dice() % 2)
            members.pop_back();
        else
            members.push_back(members.front());
    }
    return kind == Json::Kind::Object ? Json::Object(std::move(members)) : Json::Array(std::move(members));
}

// Asks for everything that a screen could show of it.
void Show(const LocalCatalogue& catalogue, const ContentAssetContainer& row) {
    (void)row.ShouldRender();
    (void)row.aspectRatioAt(1920);
    for (int i = 0; i < row.Assets()->Count(); ++i) {
        const ContentAsset& tile = *(*row.Assets())[i];
        const QMetaObject& type = *tile.metaObject();
        for (int property = 0; property < type.propertyCount(); ++property)
            (void)type.property(property).read(&tile);
        for (int kind = Picture::Tile; kind <= Picture::Lobby; ++kind)
            (void)tile.picture(Picture::Kind(kind), 300);
        (void)catalogue.Presenter->Pictures->GetEventLogo(*tile.Asset(), 400, 200);
        const auto media = tile.Asset().As<KavoMedia>();
        for (const auto& rating : media ? media->Ratings : List<Ref<Rating>>()) {
            (void)catalogue.Ratings->GetAdvisories(rating, true);
            (void)catalogue.Ratings->GetAdditionalRatingInformation(media, rating, "KR");
        }
        (void)ToJson(*tile.Asset());
    }
}
} // namespace

TEST(BrokenAnswerTest, NoAnswerBringsAPageDown) {
    const Testing::AlertLog alerts;
    const auto api = New<CannedApi>();
    const LocalCatalogue catalogue(api);

    std::vector<Json> rows;
    const LocalCatalogue real(New<LocalApi>());
    for (const char* slug : {"home", "avatars"}) {
        const QByteArray text =
            RunToEnd(real.Api->QueryAsync({"getCollection", RestQuery{{{"slug", slug}}}}, {}));
        const Json answer = Json::Parse(text);
        for (const Json& row : answer[u"data"][u"Collection"][u"containers"].Members()) {
            // One title is enough of each row; the last one gets a match besides.
            Json set = Json::Object();
            for (const Json& member : row[u"set"].Members())
                if (member.Name != u"items")
                    set.Add(member.Name, member);
            Json& items = set.Add("items", Json::Array());
            if (!row[u"set"][u"items"].Members().empty())
                items.Add(WithFewPictures(row[u"set"][u"items"].Members()[0]));
            items.Add(Json::Parse(Match));
            Json small = Json::Object();
            small.Add("type", row[u"type"]);
            small.Add("style", row[u"style"]);
            small.Add("set", set);
            rows.push_back(std::move(small));
        }
    }
    ASSERT_GT(rows.size(), 20u);

    Dice dice(13);
    int readable = 0;
    qsizetype sent = 0;
    int titles = 0;
    for (int variant = 0; variant < Variants; ++variant) {
        const Json& row = rows[variant % rows.size()];
        sent += qsizetype(row[u"set"][u"items"].Members().size());
        const int count = CountOf(row);
        std::vector<int> targets;
        for (int i = 0; i < 1 + int(dice() % 8); ++i)
            targets.push_back(int(dice() % count));
        int number = 0;
        Json page = Json::Object();
        page.Add("containers", Json::Array()).Add(Break(row, number, targets, dice));
        try {
            const auto collection = FromJson<CollectionBySlug>(page);
            for (const auto& layout : collection->Containers)
                if (const auto made = catalogue.Factory->Create(layout, collection->CollectionGroup)) {
                    Show(catalogue, *made);
                    titles += made->Assets()->Count();
                    ++readable;
                }
        } catch (const Failure& failure) {
            ADD_FAILURE() << failure.what() << '\n' << page.Write().left(3000).toStdString();
            return;
        }
    }
    // What is broken goes, the rest stays.
    EXPECT_GT(readable, Variants * 8 / 10);
    EXPECT_GT(titles, sent * 7 / 10);
}

// The same through the whole service: an answer that is no answer fails in one way, an empty one is none.
TEST(BrokenAnswerTest, AnswersWithoutDataAreNone) {
    const auto api = New<CannedApi>();
    const LocalCatalogue catalogue(api);
    for (const char* answer :
         {"{}", R"({"data": null})", R"({"data": {"KavoVideo": null}})", R"({"errors": [1]})"}) {
        api->Answer = [answer](auto&) { return answer; };
        EXPECT_FALSE(RunToEnd(catalogue.Service->GetKavoVideoAsync("v", {}))) << answer;
        EXPECT_FALSE(RunToEnd(catalogue.Service->GetCollectionBySlugAsync("s", "c", {}, {}))) << answer;
        EXPECT_TRUE(RunToEnd(catalogue.Service->SearchSuggestedTermsAsync("t", {})).empty()) << answer;
    }
    for (const char* answer : {"", "<html>", R"({"data": {"KavoVideo": {"video": 5}}})"}) {
        api->Answer = [answer](auto&) { return answer; };
        EXPECT_TRUE(
            Testing::Throws<Pryx::Core::ContentException>(catalogue.Service->GetKavoVideoAsync("v", {}))
        ) << answer;
    }
}
