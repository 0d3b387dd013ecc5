#include "Pryx/Testing/LocalCatalogue.h"

using namespace Pryx::Logic;

namespace {
const Ref<LocalApi>& Api() {
    static const Ref<LocalApi> api = New<LocalApi>();
    return api;
}

Ref<ContentAssetContainer> Build(
    const LocalCatalogue& catalogue, const Ref<LayoutContainer>& layout, const Ref<CollectionGroup>& group
) {
    if (!layout->Set->IsReferenceSet())
        return catalogue.Factory->Create(layout, group);
    return RunToEnd(catalogue.Factory->BuildReferenceSetAsync(layout, group, 15, {}));
}
} // namespace

// Every page, row, set and title that the service on this machine has.
TEST(CatalogueTest, EveryPageLoadsWithoutAnAlert) {
    const Testing::AlertLog alerts;
    const LocalCatalogue catalogue(Api());
    catalogue.Configuration->Content->IsOnlyAllowListedContentClassesEnabled = false;
    int titles = 0;
    for (const char* slug : {"home", "movies", "series", "originals", "explore", "watchlist", "avatars"}) {
        const auto page = RunToEnd(catalogue.Service->GetCollectionBySlugAsync(slug, slug, {}, {}));
        ASSERT_TRUE(page) << slug;
        EXPECT_TRUE(page->Containers[page->Containers.size() - 1]->IsLastContainer);
        for (const auto& layout : page->Containers) {
            const auto row = Build(catalogue, layout, page->CollectionGroup);
            ASSERT_TRUE(row);
            const bool mayBeEmpty = row->Style() == "ContinueWatchingSet" || row->Style() == "WatchlistSet";
            EXPECT_TRUE(row->Assets()->Count() > 0 || mayBeEmpty) << row->Style().toStdString();
            EXPECT_FALSE(row->Title().isEmpty());
            while (row->Assets()->Count() < row->Assets()->MaxNumberOfItems())
                RunToEnd(row->Assets()->LoadMoreAsync());
            for (int i = 0; i < row->Assets()->Count(); ++i) {
                const ContentAsset& tile = *(*row->Assets())[i];
                ++titles;
                EXPECT_FALSE(tile.Title().isEmpty());
                EXPECT_FALSE(tile.AccessibleName().isEmpty());
                EXPECT_FALSE(tile.picture(Picture::Tile, 400).isEmpty())
                    << row->Style().toStdString() << ' ' << tile.Id().toStdString();
            }
        }
    }
    EXPECT_GT(titles, 1000);
    EXPECT_EQ(alerts.Lines, QStringList());
}

TEST(CatalogueTest, TitlesComeWithAllThatTheirPageNeeds) {
    const Testing::AlertLog alerts;
    const LocalCatalogue catalogue(Api());
    ContentService& service = *catalogue.Service;
    const auto found = RunToEnd(service.SearchMediaAsync("the", "ge", 1, 15, {}));
    ASSERT_EQ(found->Items.size(), 15u);
    for (const auto& asset : found->Items) {
        if (const auto series = asset.As<KavoSeries>()) {
            const auto bundle = RunToEnd(service.GetSeriesBundleBySeriesIdAsync(series->Id(), {}));
            ASSERT_FALSE(bundle->Seasons->Seasons.empty());
            const QString season = bundle->Seasons->Seasons[0]->Id();
            const auto episodes = RunToEnd(service.GetEpisodesAsync(season, 1, 30, {}));
            ASSERT_FALSE(episodes->Videos.empty());
            EXPECT_EQ(episodes->Videos[0]->EncodedSeriesId, series->Id());
            EXPECT_TRUE(episodes->Videos[0]->Milestones.Any());
            EXPECT_TRUE(RunToEnd(service.GetPersonalizedSeriesBundleAsync(series->Id(), {}))->Labels);
        } else if (const auto video = asset.As<KavoVideo>()) {
            const QString family = video->EncodedFamilyId();
            const auto bundle = RunToEnd(service.GetVideoBundleByFamilyIdAsync(family, {}));
            EXPECT_EQ(bundle->Video->ContentId, video->ContentId);
            EXPECT_FALSE(bundle->Related->Items.empty());
            EXPECT_TRUE(RunToEnd(service.GetUpNextByContentIdAsync(video->ContentId, {})));
            EXPECT_TRUE(RunToEnd(service.GetPersonalizedProgramBundleAsync(family, {})));
        }
    }
    EXPECT_FALSE(RunToEnd(service.SearchSuggestedTermsAsync("th", {})).empty());
    EXPECT_EQ(alerts.Lines, QStringList());
}

TEST(CatalogueTest, TheConfigurationReplacesStoredDocuments) {
    const auto api = New<CannedApi>();
    const LocalCatalogue catalogue(api);
    const auto ask = [&] {
        RunToEnd(Settle(catalogue.Service->SearchSuggestedTermsAsync("st", {})));
        return api->Asked.back().QueryBuilder;
    };
    auto stored = std::get<GraphQlPersistedQuery>(ask());
    EXPECT_EQ(stored.QueryId, "core/suggest");
    EXPECT_EQ(stored.Variables.At("prefix").ToText(), "st");
    EXPECT_EQ(stored.Variables.At("preferredLanguage").ToText(), "en");

    const auto configure = [&](const char* query) {
        Fill(*catalogue.Configuration->GraphQl, Json::Parse(query));
    };
    configure(
        R"({"queryOverrides":{"GetSearchSuggestedTermsQuery":{"query":" ","variables":{"prefix":"x"}}}})"
    );
    stored = std::get<GraphQlPersistedQuery>(ask());
    EXPECT_EQ(stored.QueryId, "core/suggest");
    EXPECT_EQ(stored.Variables.At("prefix").ToText(), "x");

    configure(
        R"({"queryOverrides":{"GetSearchSuggestedTermsQuery":{"query":"{a}","isPersistedQuery":false}}})"
    );
    EXPECT_EQ(std::get<GraphQlQuery>(ask()).Query, "{a}");

    EXPECT_EQ(catalogue.Queries->CreateSuggestedTerms("st").QueryResultsTtl, 30s);
    configure(R"({"queryOverrides":{"GetSearchSuggestedTermsQuery":{"queryResultsTtl":"00:02:00"}}})");
    EXPECT_EQ(catalogue.Queries->CreateSuggestedTerms("st").QueryResultsTtl, 2min);
}
