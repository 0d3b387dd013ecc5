// What a large catalogue costs.

#include "Pryx/Testing/LocalCatalogue.h"

#include <malloc.h>

using namespace Pryx::Logic;

namespace {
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

// Half a megabyte, on a worker. Its processor time counts, because others use this machine too.
TEST(FigureTest, TheHomePageIsReadBeforeAnybodyNotices) {
    const QByteArray answer =
        RunToEnd(New<LocalApi>()->QueryAsync({"getCollection", RestQuery{{{"slug", "home"}}}}, {}));
    ASSERT_GT(answer.size(), 500'000);

    const auto read = [answer] {
        const auto processorTime = [] {
            timespec now{};
            clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
            return std::chrono::seconds(now.tv_sec) + std::chrono::nanoseconds(now.tv_nsec);
        };
        const auto start = processorTime();
        const Json parsed = Json::Parse(answer);
        const auto collection = FromJson<CollectionBySlug>(parsed[u"data"][u"Collection"]);
        EXPECT_GT(collection->Containers.size(), 5u);
        return (processorTime() - start) * 500'000 / answer.size();
    };
    auto best = RunToEnd(OnWorker(read));
#ifdef NDEBUG // other builds only show that it can be read
    for (int run = 0; run < 20; ++run)
        best = std::min(best, RunToEnd(OnWorker(read)));
    EXPECT_LT(best, 12ms);
#endif
    std::cout << best / 1us << " µs for half a megabyte\n";
}

TEST(FigureTest, ATitleInAListCostsUnderFourKilobytesBesideItsTexts) {
    if (__has_feature(address_sanitizer))
        GTEST_SKIP() << "The sanitizer has a heap of its own.";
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
