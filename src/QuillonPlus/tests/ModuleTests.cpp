#include "ApplicationTest.h"
#include "Pryx/Logic/Account/ActionGrants.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Shell/IStartupService.h"

using namespace Pryx::Logic;
using Modules = ApplicationTest;

TEST_F(Modules, EveryRowCanBeMade) {
    Start();
    ASSERT_TRUE(Shows("New this month")) << WhatIsSeen();
    EXPECT_NO_THROW(app_->Services().ResolveAll());
}

TEST_F(Modules, EveryNameHasItsPageButThoseOfOtherEditions) {
    Start();
    ASSERT_TRUE(Shows("New this month")) << WhatIsSeen();
    const auto pages = app_->Services().Resolve<Pryx::Core::UI::PageTable>();
    for (int page = 0; page < int(NavigationPage::TolvexPage); ++page)
        EXPECT_FALSE(pages->Pages.Find(page).isNull()) << NameOf(NavigationPage(page)).toStdString();
    for (int view = 0; view <= int(ModalView::ContentDialog); ++view)
        EXPECT_FALSE(pages->Modals.Find(view).isNull()) << NameOf(ModalView(view)).toStdString();
}

TEST_F(Modules, ARowThatIsAddedTwiceFails) {
    Pryx::Core::UI::ServiceTable services;
    Pryx::Core::UI::PageTable pages;
    Pryx::Core::UI::Registry app(services, pages, System::Machine::Current());
    app.Share<ActionGrants>();
    EXPECT_THROW(app.Make<ActionGrants>(), InvalidOperation);
}

TEST_F(Modules, SigningOutForgetsWhatTheUserHasProvenAndWhoWasThere) {
    Start();
    ASSERT_TRUE(Shows("New this month")) << WhatIsSeen();
    const auto grants = app_->Services().Resolve<ActionGrants>();
    const auto profiles = app_->Services().Resolve<IProfileService>();
    grants->Set("proof", {AuthenticateReason::CreateProfile});
    ASSERT_FALSE(profiles->ProfilesForAnalytics().empty());
    RunToEnd(app_->Services().Resolve<IStartupService>()->TryLogoutAsync());
    EXPECT_TRUE(grants->Get({AuthenticateReason::CreateProfile}).isNull());
    EXPECT_TRUE(profiles->ProfilesForAnalytics().empty());
}
