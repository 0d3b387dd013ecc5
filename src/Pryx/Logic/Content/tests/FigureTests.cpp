// What a large catalogue costs. Times are promised for the release build, on a machine that does other things
// besides: the best of many runs counts.

#include "LocalCatalogue.h"

#include <malloc.h>

using namespace Pryx::Logic;

namespace {
// The rows of the home page, again and again until the answer is that long.
QByteArray HomeOf(int bytes) {
    const auto api = New<LocalApi>();
    const Json home =
        Json::Parse(RunToEnd(api->QueryAsync({"getCollection", RestQuery{{{"slug", "home"}}}}, {})));
    const std::vector<Json>& rows = home[u"data"][u"Collection"][u"containers"].Members();
    Json answer = Json::Object();
    Json& collection = answer.Add("data", Json::Object()).Add("Collection", Json::Object());
    Json& containers = collection.Add("containers", Json::Array());
    qsizetype size = 0;
    for (std::size_t i = 0; size < bytes; ++i) {
        size += rows[i % rows.size()].Write().size();
        containers.Add(rows[i % rows.size()]);
    }
    return answer.Write();
}

// The names of enumerations are no texts that a title keeps.
bool IsNumberInMemory(const QString& name) {
    static const QStringList names{
        "productType",
        "state",
        "format",
        "features",
        "trackType",
        "seriesType",
        "programType",
        "contentType",
        "purpose"
    };
    return names.contains(name);
}

[[maybe_unused]] qsizetype TextBytes(const Json& json) {
    constexpr int Header = 24; // of Qt and of the heap
    if (IsNumberInMemory(json.Name))
        return 0;
    qsizetype bytes = json.IsText() && !json.ToText().isEmpty() ? Header + 2 * (json.ToText().size() + 1) : 0;
    for (const Json& member : json.Members())
        bytes += TextBytes(member);
    return bytes;
}
} // namespace

TEST(FigureTest, APageOfHalfAMegabyteIsReadInTwelveMilliseconds) {
    const auto api = New<CannedApi>();
    const LocalCatalogue catalogue(api);
    const QByteArray home = HomeOf(500'000);
    api->Answer = [home](auto&) { return home; };
    TimeSpan best = Forever;
    for (int run = 0; run < 30; ++run) {
        const TimeSpan start = Clock::Elapsed();
        const auto page = RunToEnd(catalogue.Service->GetCollectionBySlugAsync("home", "home", {}, {}));
        best = std::min(best, Clock::Elapsed() - start);
        ASSERT_TRUE(page);
    }
    RecordProperty("microseconds", int(ToSeconds(best) * 1e6));
    std::cout << home.size() / 1000 << " KB in " << ToSeconds(best) * 1000 << " ms\n";
#ifdef NDEBUG
    EXPECT_LT(best, 12ms);
#endif
}

#if !__has_feature(address_sanitizer)
TEST(FigureTest, ATitleInAListCostsUnderFourKilobytesBesideItsTexts) {
    const LocalCatalogue catalogue(New<LocalApi>());
    const auto context = New<TileContext>(catalogue.Presenter);
    const auto set = RunToEnd(catalogue.Service->GetSetBySetIdAsync("everything", "CuratedSet", 1, 100, {}));
    ASSERT_EQ(set->Items.size(), 100u);
    std::vector<QByteArray> titles;
    qsizetype texts = 0;
    for (const auto& item : set->Items) {
        titles.push_back(ToJson(*item).Write());
        texts += TextBytes(ToJson(*item));
    }

    std::vector<Ref<ContentAsset>> tiles;
    tiles.reserve(titles.size());
    const std::size_t before = mallinfo2().uordblks;
    for (const QByteArray& title : titles) {
        KavoAssets assets;
        assets.Read(Json::Parse(title));
        tiles.push_back(New<ContentAsset>(assets[0], context));
    }
    const qsizetype each = qsizetype(mallinfo2().uordblks - before - texts) / qsizetype(tiles.size());
    std::cout << each << " bytes, and " << texts / qsizetype(tiles.size()) << " of texts\n";
    EXPECT_LT(each, 4096);
}
#endif
