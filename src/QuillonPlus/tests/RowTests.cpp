// Coming back to a page of rows while the service is slow.

#include "ApplicationTest.h"
#include "LocalService/Catalogue/Catalogue.h"
#include "Platform/Ui/Page.h"
#include "Platform/Ui/ScrollViewer.h"
#include "Pryx/Logic/Collections/CollectionViewModelBase.h"

using namespace Pryx::Logic;
using Testing::Driver;

// The static helpers start from whatever holds the focus at the moment of the call, so they follow
// it from page to page and return null while it is elsewhere. A test seeds the service through
// Robin, starts the application, and changes the same profile again behind its back.
class ComingBack : public ApplicationTest {
protected:
    // The first of them is the last that was watched.
    QStringList BeginFilms(int count) {
        QStringList films;
        for (const auto& title : LocalService::Catalogue::Get().Titles())
            if (title->Kind == LocalService::TitleKind::Film && films.size() < count)
                films += title->Id;
        // Runs over the chosen films once more to give each a bookmark. A catalogue with fewer
        // than count films yields a shorter list, so callers go by its size.
        for (const QString& film : films) {
            Watch(film, 10);
            // Watch has to come first, since it leaves the bookmark that is dated here. The film
            // at index 0 was watched one hour ago, the one at index 8 nine hours ago.
            Robin().FindBookmark(film)->Occurred = Clock::Now() - 1h * (1 + films.indexOf(film));
        }
        return films;
    }

    // The length is fixed at 100s, so a percentage is also a number of seconds: 10 means 10s. Of
    // the values used in these tests only 99 lies beyond the 95s.
    void Watch(const QString& film, int percent) { Robin().Remember(film, percent * 1s, 100s, 95s); }
    LocalService::Profile& Robin() { return *service_->State.Accounts[0]->Profiles[0]; }

    static QQuickItem* Tile() { return Ui::FocusManager::Instance().GetFocusedElement(); }
    static ContentAsset* Title() {
        return Tile() ? Tile()->property("item").value<ContentAsset*>() : nullptr;
    }
    // LeaveAndReturn takes null as the sign that the page of rows has been left.
    static Ref<CollectionViewModelBase> Page() {
        const Ui::Page* page = Tile() ? Ui::Page::Around(Tile()) : nullptr;
        return page ? page->GetViewModel().As<CollectionViewModelBase>() : nullptr;
    }

    static QRectF PlaceAtRest() {
        QRectF place;
        int still = 0;
        Driver::WaitUntil([&] {
            // The exchange stores the new rectangle and hands back the old one, and the comparison
            // reads place by reference, after that. A single move sets the count back to 0, so 41
            // equal measurements in a row are needed. If they don't come in time, the last one
            // measured is returned.
            still = std::exchange(place, Ui::SceneRect(Tile())) == place ? still + 1 : 0;
            return still > 40;
        });
        return place;
    }

    // Opens the title with the focus and returns, then waits for the condition.
    void LeaveAndReturn(const std::function<void()>& meanwhile, const std::function<bool()>& isFresh) {
        // Kept as a string, because Title() will mean something else once the focus moves.
        const QString left = Title()->Id();
        user_->Press(Qt::Key_Return);
        // The change must happen while the page of rows is away, so its disappearance is awaited
        // before meanwhile runs. A failed assertion leaves only this helper, which is why the
        // tests wrap the call in ASSERT_NO_FATAL_FAILURE.
        ASSERT_TRUE(Driver::WaitUntil([] { return !Page(); }));
        meanwhile();
        // Added only after the title has opened, so that the delay falls on the return and the old
        // rows can be seen before the fresh ones.
        AddFault(R"({"where": "content/*", "delay": 1})");
        user_->Press(Ui::GamepadButton::GamepadB);
        ASSERT_TRUE(Driver::WaitUntil([&] { return Page() && Title(); })) << WhatIsSeen();
        bool hasStayed = true;
        EXPECT_TRUE(Driver::WaitUntil([&] {
            // Checked at every poll, not just at the end: a focus that is lost for a moment and
            // comes back still fails. Once false it stays false and ends the wait at once, so
            // isFresh is only asked while a title has the focus.
            hasStayed &= Title() && Title()->Id() == left && (*Page()->Assets())[0]->IsHero();
            return !hasStayed || isFresh();
        }));
        // Needed besides the wait above, which also ends with true when the focus has strayed.
        ASSERT_TRUE(hasStayed) << user_->Focused().toStdString();
    }
};

TEST_F(ComingBack, ContinueWatchingIsFreshAndNothingHasMoved) {
    const QStringList films = BeginFilms(9);
    Start();
    ASSERT_TRUE(Shows("Continue watching")) << WhatIsSeen();
    user_->Press({Qt::Key_Down, Qt::Key_Down});
    // The bound turns a film that is missing from the row into a failed assertion below instead of
    // an endless walk.
    for (int step = 0; step < films.size() && Title()->Id() != films[6]; ++step)
        user_->Press(Qt::Key_Right);
    ASSERT_EQ(Title()->Id(), films[6]);
    const QRectF place = PlaceAtRest();
    user_->SavePicture("continue-watching");

    // Only the position changes, from 10s to 60s of 100s. The progress of 0.6 passes the 0.5
    // waited for, while the time of watching, and with it the order of the row, stays as it was.
    // The tile must therefore be found at exactly the same place.
    const auto watchOn = [&] { Robin().FindBookmark(films[6])->Position = 60s; };
    ASSERT_NO_FATAL_FAILURE(LeaveAndReturn(watchOn, [] { return Title()->Progress() > 0.5; }));
    EXPECT_EQ(PlaceAtRest(), place);

    // As the last that was watched it leads the row, and the row follows it.
    const auto watchAgain = [&] { Watch(films[6], 80); };
    ASSERT_NO_FATAL_FAILURE(LeaveAndReturn(watchAgain, [] { return Title()->PositionIndex == 0; }));
    // The film now leads the row, so its x may differ. It must still be at the same height, with
    // its left edge inside the window.
    EXPECT_EQ(PlaceAtRest().y(), place.y());
    EXPECT_GT(PlaceAtRest().x(), 0);
}

// LeaveAndReturn doesn't fit here, as it insists that the same title keeps the focus, and here the
// focus has to pass to another.
TEST_F(ComingBack, TheNextEpisodeHasTheFocusOfTheLast) {
    const QString last = "the-varn-ferry.s1.e1", next = "the-varn-ferry.s1.e2";
    for (const char* delay : {"0", "1"}) { // the row is refreshed before the page is shown, or after
        SCOPED_TRACE(delay);
        // The service's state outlives Stop, so the second pass would otherwise find the bookmarks
        // of the first.
        Robin().Bookmarks.Clear();
        BeginFilms(2);
        Watch(last, 10);
        // Nine hours puts the episode behind the two films, watched one and two hours ago. It is
        // third in the row, hence two steps to the right.
        Robin().FindBookmark(last)->Occurred = Clock::Now() - 9h;
        Start();
        ASSERT_TRUE(Shows("Continue watching")) << WhatIsSeen();
        user_->Press({Qt::Key_Down, Qt::Key_Down, Qt::Key_Right, Qt::Key_Right});
        ASSERT_EQ(Title()->Id(), last);
        user_->Press(Qt::Key_Return);
        ASSERT_TRUE(Driver::WaitUntil([] { return !Page(); }));
        Watch(last, 99);
        Watch(next, 10);
        AddFault(QByteArray(R"({"where": "content/*", "delay": )") + delay + "}");
        user_->Press(Ui::GamepadButton::GamepadB);
        EXPECT_TRUE(Driver::WaitUntil([&] { return Title() && Title()->Id() == next; })) << WhatIsSeen();
        // Otherwise the delay of one pass would also slow the start of the next.
        service_->Faults.Clear();
        Stop();
    }
}

TEST_F(ComingBack, ARefreshedRowStaysWhereTheWheelHasLeftIt) {
    const QStringList films = BeginFilms(2);
    Start();
    ASSERT_TRUE(Shows("Continue watching")) << WhatIsSeen();
    user_->Press({Qt::Key_Down, Qt::Key_Down});
    ASSERT_EQ(Title()->Id(), films[0]);
    // The inner call finds the scroller nearest to the tile, the outer one the scroller around
    // that. Moving it directly leaves the focus alone, and the place is measured afterwards, so
    // this position has to survive the return.
    Ui::ScrollViewer::Around(Ui::ScrollViewer::Around(Tile())->Flickable())->ChangeView({}, false);
    const QRectF place = PlaceAtRest();
    // This film was already the last watched, so it keeps the head of the row and its place can be
    // compared exactly.
    const auto watchOn = [&] { Watch(films[0], 60); };
    ASSERT_NO_FATAL_FAILURE(LeaveAndReturn(watchOn, [] { return Title()->Progress() > 0.5; }));
    EXPECT_EQ(PlaceAtRest(), place);
}

TEST_F(ComingBack, ARowThatAppearsAboveTheFocusMovesNothing) {
    Start();
    ASSERT_TRUE(Shows("New this month"));
    user_->Press({Qt::Key_Down, Qt::Key_Down, Qt::Key_Down, Qt::Key_Right});
    const QRectF place = PlaceAtRest();
    // No film has been begun before the start, so the row is absent at first. It comes into being
    // while the title is open, and its arrival is what the return waits for.
    const auto hasRow = [] { return Page()->Assets()->IndexOfId("continue") >= 0; };
    ASSERT_FALSE(hasRow());
    ASSERT_NO_FATAL_FAILURE(LeaveAndReturn([this] { BeginFilms(1); }, hasRow));
    EXPECT_EQ(PlaceAtRest(), place);
}

TEST_F(ComingBack, APageThatStaysOpenGoesOnWhereAnotherDeviceIs) {
    BeginFilms(2);
    Watch("the-varn-ferry.s1.e1", 10);
    Robin().FindBookmark("the-varn-ferry.s1.e1")->Occurred = Clock::Now() - 9h;
    Start();
    ASSERT_TRUE(Shows("Continue watching")) << WhatIsSeen();
    user_->Press({Qt::Key_Down, Qt::Key_Down, Qt::Key_Right, Qt::Key_Right});
    ASSERT_EQ(Title()->Id(), "the-varn-ferry.s1.e1");
    const QRectF place = PlaceAtRest();
    Watch("the-varn-ferry.s1.e1", 99);
    Watch("the-varn-ferry.s1.e2", 50);
    Clock::Freeze(Clock::Now());
    // No key is pressed and the page is never left: five minutes passing on the clock must be
    // enough for it to fetch the change.
    Clock::Advance(5min);
    Clock::Thaw();
    EXPECT_TRUE(Driver::WaitUntil([&] { return Title() && Title()->Id() == "the-varn-ferry.s1.e2"; }))
        << WhatIsSeen();
    // The next episode was watched last and moves ahead of the films, so only the height is
    // compared.
    EXPECT_EQ(PlaceAtRest().y(), place.y());
}

// Also further down than the page begins with.
TEST_F(ComingBack, WhatIsTakenOffTheWatchlistLeavesTheFocusToItsNeighbour) {
    auto& watchlist = Robin().Watchlist;
    for (const QString& film : BeginFilms(40))
        watchlist.Add(film);
    Start("quillonplus://watchlist");
    ASSERT_TRUE(Shows("Watchlist") && Driver::WaitUntil([] { return Title(); })) << WhatIsSeen();
    const auto& tiles = *(*Page()->Assets())[0]->Assets();
    const int last = int(watchlist.size()) - 1;
    // Down and Right take turns, because neither alone is sure to reach the last tile of a grid.
    for (int press = 0; press < 2 * last && Title()->PositionIndex < last; ++press) {
        user_->Press(press % 2 ? Qt::Key_Right : Qt::Key_Down);
        // The count is read anew at each poll, so the next press waits until the tiles at the end
        // are real ones.
        user_->WaitUntil([&] { return !tiles[tiles.Count() - 1]->IsPlaceholder(); });
    }
    ASSERT_EQ(Title()->PositionIndex, last);
    // The last tile has no successor, so the one before it must inherit the focus. Both ids are
    // copied before the page is left.
    const QString gone = Title()->Id(), neighbour = tiles[last - 1]->Id();

    user_->Press(Qt::Key_Return);
    ASSERT_TRUE(Shows("Suggested")) << WhatIsSeen();
    for (int press = 0; press < 4 && user_->Focused() != "Watchlist"; ++press)
        user_->Press(Qt::Key_Right);
    // Limited to the watchlist and added after the title has opened, so that the way back
    // overtakes the answer to the removal.
    AddFault(R"({"where": "content/*Watchlist*", "delay": 0.5})");
    user_->Press(Qt::Key_Return);
    user_->Press(Ui::GamepadButton::GamepadB); // without waiting for the answer
    EXPECT_TRUE(Driver::WaitUntil([&] { return Page() && Title() && Title()->Id() == neighbour; }))
        << user_->Focused().toStdString();
    EXPECT_FALSE(Contains(watchlist, gone));
    // With a tile gone from the end the page may have to scroll; the focused tile must come to
    // rest wholly inside it.
    EXPECT_TRUE(Ui::SceneRect(Ui::Page::Around(Tile())).contains(PlaceAtRest()));
}
