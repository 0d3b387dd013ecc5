/*
 * Drives the search page of the running application with keys, clicks and typed letters, and
 * judges it by the texts on screen, the focus, the log and what is announced. Most tests go
 * through Open and then Type; the one about typing ahead starts the application itself, because it
 * must not wait for the page. Slow and failing answers come from faults added to the service, and
 * one test puts its own HTTP client in front of the real one. Such a client and the device family
 * are set before Open, so that the application starts with them.
 */
#include "ApplicationTest.h"
#include "Pryx/Core/tests/LogLines.h"
#include "Pryx/Logic/Search/SearchPageViewModel.h"
#include "Pryx/UI/Search/SearchPage2.h"

using namespace Pryx::Logic;

class Search_ : public ApplicationTest {
protected:
    void Open() {
        Start();
        ASSERT_TRUE(Shows("New this month"));
        // Goes through the navigation service, so these tests don't depend on the menu. The start
        // page has to be there first.
        app_->Services().Resolve<INavigationService>()->NavigateToPage(NavigationPage::SearchPage);
        ASSERT_TRUE(Shows("Browse by genre")) << (Texts() + alerts_.Lines).join('\n').toStdString();
    }

    void Type(const QString& text) {
        for (const QChar letter : text) {
            // Qt's key codes for letters are those of the capitals, so h is sent as Key_H with the
            // text "h". The event goes to the window and not to a text field, which leaves it to
            // the application where the letter ends up.
            QKeyEvent press(QEvent::KeyPress, letter.toUpper().unicode(), Qt::NoModifier, letter);
            QCoreApplication::sendEvent(&app_->Window(), &press);
        }
    }
};

TEST_F(Search_, OneTypesOpensATitleAndComesBackToTheResults) {
    Open();
    Type("harb");
    ASSERT_TRUE(Shows("Harbour of Glass"));
    user_->Press({Qt::Key_Down, Qt::Key_Down});
    user_->SavePicture("search");
    const QString left = user_->Focused();
    user_->Press(Qt::Key_Return);
    // The results must be gone before Escape is pressed, or the check after it would be met by the
    // page that was never left.
    ASSERT_TRUE(Testing::Driver::WaitUntil([this] { return !Texts().contains("Harbour of Glass"); }));
    user_->Press(Qt::Key_Escape);
    ASSERT_TRUE(Shows("Harbour of Glass"));
    EXPECT_TRUE(Texts().contains("harb"));
    // Awaited separately, since the results can be on screen before the focus is back on one of
    // them.
    EXPECT_TRUE(Testing::Driver::WaitUntil([&] { return user_->Focused() == left; }));
}

TEST_F(Search_, OneComesBackToATitleThatAlsoStandsInTheRowsBelowTheGenres) {
    Open();
    app_->Window().resize(1280, 900); // where that row is made
    Type("the house");
    const QString title = "the-house-that-voted";
    ASSERT_TRUE(Shows("The House That Voted")) << WhatIsSeen();
    user_->Press({Qt::Key_Down, Qt::Key_Down, Qt::Key_Return});
    ASSERT_TRUE(Shows("Trailer")) << WhatIsSeen();
    user_->Press(Qt::Key_Escape);
    EXPECT_TRUE(Testing::Driver::WaitUntil([&] { return user_->Focused() == title; }))
        << user_->Focused().toStdString();
}

TEST_F(Search_, WhoIsLoggedOutFromElsewhereCanLogInAgain) {
    Open();
    // Done after Open, so the application holds a login from before the change and learns of it
    // with the request that the next letter causes.
    ++service_->State.Accounts[0]->Era;
    Type("h");
    EXPECT_TRUE(Choose("Log in") && Asks("Log in with your email")) << WhatIsSeen();
}

TEST_F(Search_, ChosenAgainInTheMenuItTakesANewText) {
    Open();
    Type("harb");
    ASSERT_TRUE(Shows("Harbour of Glass"));
    user_->Click(FindButton("Search"));
    Type("cathedral");
    EXPECT_TRUE(Shows("Salt Cathedral")) << WhatIsSeen();
    // Compares whole texts, so "harbcathedral" would not do: the old text must have been replaced,
    // not continued.
    EXPECT_TRUE(Texts().contains("cathedral")) << WhatIsSeen();
}

TEST_F(Search_, DownLeadsFromTheTextToWhatFitsBest) {
    Open();
    Type("cathedral");
    ASSERT_TRUE(Shows("Salt Cathedral"));
    user_->Press(Qt::Key_Down);
    EXPECT_EQ(user_->Focused(), "Salt Cathedral"); // the first suggestion
    user_->Press(Qt::Key_Down);
    EXPECT_EQ(user_->Focused(), "salt-cathedral"); // the first result
}

// The menu stands beside the keyboard, and would be nearer to the lines below it.
TEST_F(Search_, OnTheTelevisionLeftLeadsFromEachLineOfResultsToTheLetters) {
    System::Machine::Current().Device.Family = System::DeviceFamily::TenFoot;
    Open();
    Type("ha");
    ASSERT_TRUE(Shows("Harbour of Glass")) << WhatIsSeen();
    // Climbs from the focused item through its parents, so focus anywhere inside the named part
    // counts. Without any focus it is false.
    const auto hasFocus = [](const char* name) {
        const QQuickItem* item = Ui::FocusManager::Instance().GetFocusedElement();
        while (item && item->objectName() != name)
            item = item->parentItem();
        return item != nullptr;
    };
    // Each round begins at the letters, where the Left of the previous one has led. It enters the
    // results anew and goes down as many lines as its number, so round 3 presses Down three times
    // before Left.
    for (int line = 0; line < 8; ++line) {
        for (int step = 0; step < 8 && !hasFocus("Results"); ++step)
            user_->Press(Qt::Key_Right);
        for (int step = 0; step < line; ++step)
            user_->Press(Qt::Key_Down);
        ASSERT_TRUE(hasFocus("Results")) << WhatIsSeen();
        user_->Press(Qt::Key_Left);
        EXPECT_TRUE(hasFocus("Keyboard")) << "line " << line << ": " << user_->Focused().toStdString();
    }
}

TEST_F(Search_, OnTheTelevisionOneComesFromTheLettersToTheFirstResultInSight) {
    System::Machine::Current().Device.Family = System::DeviceFamily::TenFoot;
    Open();
    const auto enter = [&] {
        // The name of a focused letter is a single character, so a longer one means that the
        // letters are behind. Eight steps are the limit, should that never happen.
        for (int step = 0; step < 8 && user_->Focused().size() <= 1; ++step) // past the letters
            user_->Press(Qt::Key_Right);
        return user_->Focused();
    };
    user_->Press({Qt::Key_Down, Qt::Key_Down});
    EXPECT_EQ(enter(), "genre-action");

    user_->Press(Qt::Key_Left);
    Type("ha");
    ASSERT_TRUE(Shows("Harbour of Glass")) << WhatIsSeen();
    user_->Press({Qt::Key_Down, Qt::Key_Down});
    EXPECT_EQ(enter(), "harbour-of-glass");
    // Scrolls the list well down, so that the first result in sight is no longer the first of all.
    for (int line = 0; line < 12; ++line)
        user_->Press(Qt::Key_Down);
    user_->Press(Qt::Key_Left);
    // While it moves, the first visible result changes, and the one entered could differ from the
    // one looked up below.
    user_->Wait(500ms); // the list glides
    enter();
    const auto* page = qobject_cast<const Pryx::UI::SearchPage2*>(
        app_->Services().Resolve<INavigationService>()->GetCurrentPageInstance()
    );
    const Ui::ItemsPanel& results = *page->Results()->TilePanel();
    const QQuickItem* first = results.FirstVisible();
    // Shows that the list really is scrolled; at index 0 the next check would prove nothing.
    EXPECT_GT(results.IndexFromContainer(first), 0);
    // The focus may sit on a part inside the tile's container, so being within it is enough.
    EXPECT_TRUE(Ui::IsWithin(Ui::FocusManager::Instance().GetFocusedElement(), first))
        << user_->Focused().toStdString();
}

TEST_F(Search_, WhatIsTypedBeforeThePageIsThereCounts) {
    Start();
    ASSERT_TRUE(Shows("New this month"));
    // Added once the start page is complete, so that only the search page is slow to appear.
    AddFault(R"({"where": "content/*", "delay": 0.5})");
    ASSERT_TRUE(Choose("Search"));
    Type("harc");
    // The keys must be kept in their order: "harc" loses its c, gains a b and becomes "harb".
    user_->Press({Qt::Key_Backspace});
    Type("b\r");
    EXPECT_TRUE(Shows("Harbour of Glass")) << WhatIsSeen();
    EXPECT_TRUE(Texts().contains("harb")) << WhatIsSeen();
}

TEST_F(Search_, SearchesThatNewerOnesCancelAreNoErrors) {
    struct Searches : Object, System::IHttpClient {
        Task<Ref<System::HttpResponse>> Send(
            System::HttpRequest request, CancellationToken cancellation, System::Until until
        ) override {
            // The count rises only for addresses with "qq", as the second operand is not evaluated
            // for others. Those requests then hang for an hour unless cancelled; the rest pass
            // straight through.
            if (request.Url.toString().contains("qq") && ++Held) // unanswered until it is cancelled
                co_await Delay(1h, cancellation);
            co_return co_await Http->Send(request, cancellation, until);
        }

        // Taken while the object is being made, before it replaces the machine's client below.
        // Later it would find itself here and forward to itself without end.
        Ref<System::IHttpClient> Http = System::Machine::Current().Http;
        int Held = 0;
    };
    const auto searches = New<Searches>();
    System::Machine::Current().Http = searches;
    Open();
    // Begins after Open, so that warnings from the start don't count.
    const Pryx::LogLines log(Pryx::Core::LogLevel::Warning);
    Type("qq");
    // The request must be under way before its text is deleted, or there would be nothing to
    // cancel.
    ASSERT_TRUE(Testing::Driver::WaitUntil([&] { return searches->Held > 0; }));
    user_->Press({Qt::Key_Backspace, Qt::Key_Backspace});
    Type("harb");
    ASSERT_TRUE(Shows("Harbour of Glass"));
    EXPECT_EQ(log.Lines() + alerts_.Lines, QStringList());
}

TEST_F(Search_, AScreenReaderHearsOfEachSearchThatFails) {
    Open();
    AddFault(R"({"where": "content/*", "status": 500})");
    Type("h");
    ASSERT_TRUE(Shows("Try again")) << WhatIsSeen();
    // The message is taken from what was announced and then looked for on screen, so the test
    // holds no wording of its own.
    const QString failure = heard_.last();
    EXPECT_TRUE(Texts().contains(failure)) << failure.toStdString();
    ASSERT_TRUE(Choose("Try again"));
    // The fault is still in place, so the second attempt fails with the same message. It must be
    // announced again although the text hasn't changed.
    EXPECT_TRUE(Testing::Driver::WaitUntil([&] { return heard_.count(failure) == 2; })) << WhatIsSeen();
}
