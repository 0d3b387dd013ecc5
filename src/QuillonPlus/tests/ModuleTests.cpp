/*
 * Checks the wiring of the application's services and pages, and what those services forget when
 * the user changes. The tests about wiring resolve each registered service, look up pages by their
 * enum values and add a service twice. The others fill caches and grants by hand, sign out or
 * switch the profile through the real services, and look at what is left.
 */
#include "ApplicationTest.h"
#include "Pryx/Logic/Account/ActionGrants.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Content/Api/LastBookmarkService.h"
#include "Pryx/Logic/Details/VideoItemFactory.h"
#include "Pryx/Logic/Search/SearchCache.h"
#include "Pryx/Logic/Shell/IStartupService.h"

using namespace Pryx::Logic;
using Modules = ApplicationTest;

TEST_F(Modules, EveryRowCanBeMade) {
    Start();
    ASSERT_TRUE(Shows("New this month")) << WhatIsSeen();
    // Resolving all of them at once brings out a service whose dependencies can't be made, even
    // when no page of the other tests asks for it.
    EXPECT_NO_THROW(app_->Services().ResolveAll());
}

TEST_F(Modules, EveryNameHasItsPageButThoseOfOtherEditions) {
    Start();
    ASSERT_TRUE(Shows("New this month")) << WhatIsSeen();
    const auto pages = app_->Services().Resolve<Pryx::Core::UI::PageTable>();
    // The values are walked as numbers from 0, so a page added before TolvexPage needs an entry in
    // the table. TolvexPage itself and what follows it are not checked, whereas ContentDialog is
    // included among the modals.
    for (int page = 0; page < int(NavigationPage::TolvexPage); ++page)
        EXPECT_FALSE(pages->Pages.Find(page).isNull()) << NameOf(NavigationPage(page)).toStdString();
    for (int view = 0; view <= int(ModalView::ContentDialog); ++view)
        EXPECT_FALSE(pages->Modals.Find(view).isNull()) << NameOf(ModalView(view)).toStdString();
}

TEST_F(Modules, ARowThatIsAddedTwiceFails) {
    Pryx::Core::UI::ServiceTable services;
    Pryx::Core::UI::PageTable pages;
    Pryx::Core::UI::Registry app(services, pages, System::Machine::Current());
    // Share and Make both add a row for the same type, so the second throws whichever way it is
    // added.
    app.Share<ActionGrants>();
    EXPECT_THROW(app.Make<ActionGrants>(), InvalidOperation);
}

TEST_F(Modules, SigningOutForgetsWhatTheUserHasProvenAndWhoWasThere) {
    Start();
    ASSERT_TRUE(Shows("New this month")) << WhatIsSeen();
    const auto grants = app_->Services().Resolve<ActionGrants>();
    const auto profiles = app_->Services().Resolve<IProfileService>();
    grants->Set("proof", {AuthenticateReason::CreateProfile});
    // Without this the check for emptiness after signing out would pass even if nothing had been
    // there.
    ASSERT_FALSE(profiles->ProfilesForAnalytics().empty());
    RunToEnd(app_->Services().Resolve<IStartupService>()->TryLogoutAsync());
    EXPECT_TRUE(grants->Get({AuthenticateReason::CreateProfile}).isNull());
    EXPECT_TRUE(profiles->ProfilesForAnalytics().empty());
}

TEST_F(Modules, NothingThatOneViewerHasSeenIsLeftForTheNext) {
    Start();
    ASSERT_TRUE(Shows("New this month")) << WhatIsSeen();
    const auto film = New<KavoVideo>();
    film->ContentId = "film";
    const auto results = New<SearchResultsRestoreData>();
    results->SearchResponse = New<SearchQueryResponse>();
    auto& services = app_->Services();
    const auto pages = services.Resolve<RestoreCache>();
    const auto titles = services.Resolve<VideoItemCache>();
    const auto opened = services.Resolve<QuillonPlus::NavigationService::ContentCache>();
    const auto searches = services.Resolve<SearchCache>();
    const auto bookmark = services.Resolve<LastBookmarkService>();
    // The lifetimes of an hour and a minute outlast the test, so what is gone afterwards was
    // dropped by the change of profile and did not expire.
    pages->Add("page", New<ContentAssetContainerRestoreData>(), 1h);
    titles->Add("title", New<VideoItemRestoreData>(), 1h);
    services.Resolve<INavigationService>()->CacheContent(film);
    searches->Keep(results, 1h);
    bookmark->Set(film, 1min);

    const auto profiles = services.Resolve<IProfileService>();
    // The third profile is Pip, a child's, so titles left over from the first viewer would matter
    // here.
    const auto pip = RunToEnd(profiles->GetProfilesAsync({}))[2];
    ASSERT_TRUE(pip->IsKidsModeEnabled && opened->Contains(film->Id()) && bookmark->Get());
    RunToEnd(profiles->SetActiveProfileAsync(pip, {}, {}));
    EXPECT_FALSE(pages->Contains("page"));
    EXPECT_FALSE(titles->Contains("title"));
    EXPECT_FALSE(opened->Contains(film->Id()));
    EXPECT_FALSE(searches->Take({}, {}));
    EXPECT_FALSE(bookmark->Get());

    // Pip is already active now, and choosing the same profile again must not clear anything.
    bookmark->Set(film, 1min);
    RunToEnd(profiles->SetActiveProfileAsync(pip, {}, {}));
    EXPECT_TRUE(bookmark->Get()); // it is the same viewer's
}
