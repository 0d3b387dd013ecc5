/*
 * Sends links through DeepLinkService and checks which pages it shows, in which order, or with
 * which failure it ends. Host records the pages passed to Show, and the first test turns them into
 * text to compare. That test shares one host, service and CannedApi among its steps, so a profile
 * flag or an Answer stays in force until a later step replaces it. The second test swaps the
 * canned answers for DesignTimeContentService.
 */
#include "Pryx/Logic/Navigation/DeepLinkService.h"
#include "Pryx/Testing/DesignTimeServices.h"
#include "Pryx/Testing/LocalCatalogue.h"

using namespace Pryx::Logic;

namespace {
// Plays the application's side of the service. Profile is read anew at each request, so a test can
// change it between two links.
struct Host : Object, IDeepLinkHost {
    DeepLinkProfile Profile;
    std::vector<DeepLinkStop> Shown;

    Task<DeepLinkProfile> GetActiveProfileAsync(CancellationToken) override { co_return Profile; }
    Task<> PreferImaxVersionAsync(CancellationToken) override {
        Profile.PrefersImaxVersion = true;
        co_return;
    }
    void Show(const std::vector<DeepLinkStop>& pages) override { Shown = pages; }
};
} // namespace

TEST(DeepLinks, OpenTheirPageWithAWayBack) {
    const auto api = New<CannedApi>();
    const LocalCatalogue catalogue{api};
    const auto host = New<Host>();
    DeepLinkService links(
        host, catalogue.Service, catalogue.Configuration->Content, New<Pryx::Config::ApplicationSettings>()
    );
    const auto open = [&](const char* link) {
        // A link that fails may never reach Show, and the pages of the link before it would still
        // be here.
        host->Shown.clear();
        // Settle turns a failure into a value, so an expected failure can be compared by name,
        // just as pages are.
        const Caught failure =
            RunToEnd(Settle(links.NavigateToDeepLinkAsync(QUrl("quillonplus://" + QString(link)), {})))
                .Failure;
        QStringList stops;
        // The tab index follows the page name directly, then come a space and the id or slug:
        // SeriesDetailsPage with tab 2 and id "s" reads "SeriesDetailsPage2 s". Trimming removes
        // the space when there is neither id nor slug.
        for (const DeepLinkStop& stop : host->Shown)
            stops += (NameOf(stop.Page) + (stop.TabIndex ? QString::number(*stop.TabIndex) : QString()) +
                      ' ' + stop.Id + stop.Slug)
                         .trimmed();
        return failure ? failure->Name() : stops.join(", ");
    };
    // Every query but getCollection is answered with a video of series "s", which is where the
    // series page in the "video/v" case comes from.
    api->Answer = [](const ContentQuery& query) -> QByteArray {
        return query.Context == "getCollection" ? R"({"data": {"Collection": {"collectionId": "c"}}})"
                                                : R"({"data": {"KavoVideo": {"video": {"contentId": "v",
            "family": {"encodedFamilyId": "f", "parentRef": {"encodedSeriesId": "s"}}}}}})";
    };
    for (const auto& [link, shown] : std::initializer_list<std::pair<const char*, const char*>>{
             {"watchlist", "WatchlistPage"},
             {"movies/drama", "QuillonPlusContentTypeLandingPage drama"},
             {"series_details/s/extras", "HomePage, SeriesDetailsPage2 s"},
             {"movie_details/m/seasons", "HomePage, MovieDetailsPage m"},
             {"editorial/sea", "HomePage, CollectionPage sea"},
             {"video/v", "HomePage, SeriesDetailsPage s, VideoPage v"},
             {"brand/lumen", "HomePage, BrandCollectionPage lumen"},
             {"brand/LUMRA", "BrandContentNotFoundException"},
             {"video", "InvalidOrMissingDeepLinkException"},
             {"video/a/b", "InvalidOrMissingDeepLinkException"},
             {"Watchlist/", "WatchlistPage"}, // hosts have no capitals
             {"league/l", "InvalidOrMissingDeepLinkException"},
         })
        EXPECT_EQ(open(link), shown) << link;

    // This video has no family and so names no series. The middle page is then given a Title,
    // which carries the content id of the video itself.
    api->Answer = [](auto&) { return R"({"data": {"KavoVideo": {"video": {"contentId": "match"}}}})"; };
    open("video/match");
    // These two assertions stop the test, as the lines after them index Shown and dereference
    // Title.
    ASSERT_EQ(host->Shown.size(), 3);
    ASSERT_TRUE(host->Shown[1].Title);
    EXPECT_EQ(host->Shown[1].Title->ContentId, "match");

    // Forgets the earlier queries, so the check below proves that in kids mode a brand is refused
    // without asking the catalogue.
    api->Asked.clear();
    host->Profile.IsKidsModeEnabled = true;
    EXPECT_EQ(open("brand/lumen"), "BrandContentNotFoundException");
    EXPECT_TRUE(api->Asked.empty());
    // The link is still held after it has failed.
    EXPECT_EQ(links.DeepLinkUri(), QUrl("quillonplus://brand/lumen"));
    // A cancellation must come through as itself, not as brand content that was not found.
    api->Answer = [](auto&) -> QByteArray { throw Cancelled(); };
    host->Profile.IsKidsModeEnabled = false;
    EXPECT_EQ(open("brand/lumen"), "Cancelled");
    api->Answer = [](auto&) { return "{}"; };
    EXPECT_EQ(open("video/v"), "QuendaMediaUnavailableException");
}

TEST(DeepLinks, AskTheCatalogueOnlyWhereTheyMust) {
    const auto host = New<Host>();
    DeepLinkService links(
        host,
        New<Pryx::UI::DesignTime::DesignTimeContentService>(),
        New<Pryx::Config::ContentConfiguration>(),
        New<Pryx::Config::ApplicationSettings>()
    );
    // The first three links carry all that their pages need. The video has to be looked up, and
    // here that opens nothing.
    for (const auto& [link, isOpened] : std::initializer_list<std::pair<const char*, bool>>{
             {"watchlist", true}, {"movies/drama", true}, {"series_details/s", true}, {"video/v", false}
         }) {
        host->Shown.clear();
        RunToEnd(Settle(links.NavigateToDeepLinkAsync(QUrl("quillonplus://" + QString(link)), {})));
        EXPECT_EQ(!host->Shown.empty(), isOpened) << link;
    }
}
