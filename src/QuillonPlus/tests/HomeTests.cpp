#include "ApplicationTest.h"
#include "Pryx/Core/UI/SuspensionManager.h"
#include "Pryx/Logic/Common/NavigationService.h"

class Home : public ApplicationTest {
protected:
    void Restart() {
        const auto saved = app_->Services().Resolve<Pryx::Core::UI::SuspensionManager>()->StateSaved.Next();
        System::Machine::Current().LifeCycle->Exit();
        RunToEnd(saved);
        Stop();
        Start();
    }
};

TEST_F(Home, BackLeadsToTheTileThatWasLeft) {
    Start();
    ASSERT_TRUE(Shows("New this month"));
    user_->Press({Qt::Key_Down, Qt::Key_Down, Qt::Key_Right, Qt::Key_Right});
    const QString left = user_->Focused();
    user_->Press(Qt::Key_Return);
    EXPECT_NE(user_->Focused(), left);
    user_->Press(Qt::Key_Escape);
    EXPECT_TRUE(Testing::Driver::WaitUntil([&] { return user_->Focused() == left; }))
        << user_->Focused().toStdString();
}

TEST_F(Home, EverythingIsWhereItWasAfterARestart) {
    Start();
    ASSERT_TRUE(Shows("New this month"));
    user_->Press({Qt::Key_Down, Qt::Key_Down, Qt::Key_Right, Qt::Key_Right});
    const QString left = user_->Focused();
    Restart();
    EXPECT_TRUE(Testing::Driver::WaitUntil([&] { return user_->Focused() == left; }))
        << user_->Focused().toStdString();
    EXPECT_TRUE(Shows("New this month"));
}

TEST_F(Home, APageKnowsAfterARestartWhatItShows) {
    Start();
    ASSERT_TRUE(Shows("New this month"));
    const auto collection = New<Pryx::Logic::CollectionNavigation>();
    collection->Slug = "snowed-in";
    collection->ContentClass = "editorial";
    app_->Services().Resolve<Pryx::Logic::INavigationService>()->NavigateToPage(
        Pryx::Logic::NavigationPage::CollectionPage, collection
    );
    ASSERT_TRUE(Shows("The Thaw")) << WhatIsSeen();
    Restart();
    EXPECT_TRUE(Shows("The Thaw")) << WhatIsSeen();
}

// The page says what is wrong, in its place, and is there when the service is.
TEST_F(Home, WaitsForAServiceThatIsAway) {
    AddFault(R"({"where": "content/getCollection", "status": 503})");
    Start();
    ASSERT_TRUE(Shows("Try again")) << Texts().join('\n').toStdString();
    user_->SavePicture("home-away");
    service_->Faults.Clear();
    user_->Press(Qt::Key_Return);
    EXPECT_TRUE(Shows("New this month"));
}
