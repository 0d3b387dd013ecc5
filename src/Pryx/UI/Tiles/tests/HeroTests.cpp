#include "Pryx/UI/Tiles/HeroView.h"

#include "LocalRows.h"
#include "Platform/System/Machine.h"
#include "Pryx/UI/Tiles/MotionPicture.h"

#include <QDeadlineTimer>
#include <QEventLoop>
#include <QTemporaryDir>
#include <QTimer>

namespace Pryx::UI {

using namespace Logic;

class Heroes : public LocalRows {
protected:
    static HeroView& HeroOf(ContainerLayoutListView& list) {
        const auto isHero = [](const QQuickItem* item) {
            return dynamic_cast<const HeroView*>(item) != nullptr;
        };
        return *static_cast<HeroView*>(FindVisible(isHero, &list));
    }
    // Pictures come in their own time, also while the clock stands still.
    static void LetPass(std::chrono::milliseconds span) {
        QEventLoop loop;
        QTimer::singleShot(span, &loop, &QEventLoop::quit);
        loop.exec();
    }
    static bool IsNextReady(const HeroView& hero) {
        for (const QDeadlineTimer limit(10s); !hero.IsNextReady() && !limit.hasExpired();)
            LetPass(10ms);
        return hero.IsNextReady();
    }
    void TearDown() override {
        Clock::Thaw();
        LocalRows::TearDown();
    }
};

TEST_F(Heroes, TheyTurnUntilSomebodyTakesOver) {
    Clock::Freeze(Clock::Now());
    const HeroView& hero = HeroOf(Open("home"));
    Focus().TryFocus(Find("List"));
    for (const int next : {1, 2}) {
        ASSERT_TRUE(IsNextReady(hero));
        Clock::Advance(5s);
        EXPECT_EQ(hero.CurrentIndex(), next);
    }
    ASSERT_TRUE(IsNextReady(hero));
    user_.Press({Qt::Key_Right});
    Clock::Advance(11s);
    EXPECT_EQ(hero.CurrentIndex(), 2);
    user_.Press({Qt::Key_Down});
    Clock::Advance(5s);
    EXPECT_EQ(hero.CurrentIndex(), 3);

    // Back on the page, it stands where it was left.
    EXPECT_EQ(HeroOf(Show({(*rows_)[0]})).CurrentIndex(), 3);
}

TEST_F(Heroes, TheyTurnByThemselvesOnlyToAPicture) {
    const auto answer = [](TimeSpan delay, int status) {
        LocalService::Fault fault;
        fault.Where = "/v1/variant/quillon/*";
        fault.Delay = delay;
        fault.Status = status;
        api_->Server().Faults.Clear();
        api_->Server().Faults.Add(fault);
    };
    Clock::Freeze(Clock::Now());
    answer({}, 404);
    const HeroView& hero = HeroOf(Open("home", {1400, 780})); // no picture is known at this size
    ASSERT_TRUE(IsNextReady(hero)) << "there is none to wait for";
    answer(60s, 0);
    Clock::Advance(5s);
    EXPECT_EQ(hero.CurrentIndex(), 1);
    LetPass(2s); // the next one is on its way
    Clock::Advance(20s);
    EXPECT_EQ(hero.CurrentIndex(), 1);
    Focus().TryFocus(Find("List"));
    for (int press = 0; press < 2 && hero.CurrentIndex() == 1; ++press) // past the buttons
        user_.Press(Qt::Key_Right);
    EXPECT_EQ(hero.CurrentIndex(), 2) << "the user waits for nothing";
    api_->Server().Faults.Clear();
}

TEST_F(Heroes, ArrowKeysLeadFromTheOuterButtonsToTheNeighbours) {
    int menus = 0;
    const Connection opened =
        messenger_->Register<GlobalNavigationViewOpenLeftPaneMessage>([&](const auto&) { ++menus; });
    const HeroView& hero = HeroOf(Open("home"));
    Focus().TryFocus(Find("List"));
    user_.Press({Qt::Key_Right});
    EXPECT_EQ(hero.CurrentIndex(), 0);
    user_.Press({Qt::Key_Right});
    EXPECT_EQ(hero.CurrentIndex(), 1);
    for (int press = 0; press < 4 && menus == 0; ++press)
        user_.Press({Qt::Key_Left});
    EXPECT_EQ(hero.CurrentIndex(), 0);
    EXPECT_EQ(menus, 1);
}

TEST_F(Heroes, WhoeverStaysOnATileSeesItsPictureAndThenItsFilm) {
    const QTemporaryDir films;
    api_->Server().Options.Films = films.path();
    catalogue_->Configuration->Content->HeroInteractiveBackgroundImageDuration = 100ms;
    Open("originals");
    const auto& titles = *(*rows_)[0]->Assets();
    int chosen = 1;
    while (titles[chosen]->BackgroundVideoUri().isEmpty()) // series have none
        ++chosen;
    // Made when it is first asked for, which takes a while.
    const QUrl film(titles[chosen]->BackgroundVideoUri());
    RunToEnd(RunToEnd(System::Machine::Current().Http->Send({.Url = film, .Limit = 2min}))->Body());
    QStringList seen;
    const Connection reports = messenger_->Register<ContainerViewMessage>([&](const auto& message) {
        if (const auto place = message.TileContainer.template As<VirtualTileContainer>())
            seen += NameOf(place->TileContainerType) + ' ' + place->Elements[0]->Id();
    });

    Focus().TryFocus(Find("List"));
    for (int i = 0; i < chosen; ++i)
        user_.Press({Qt::Key_Right});
    const QString id = ' ' + titles[chosen]->Id();
    const auto hasSeen = [&](const char* what) {
        return Testing::Driver::WaitUntil([&] { return seen.contains(what + id); });
    };
    EXPECT_TRUE(hasSeen("InteractiveHeroFeaturedAreaImage"));
    EXPECT_TRUE(hasSeen("InteractiveHeroFeaturedAreaVideo"));
    const auto isPlaying = [] {
        return FindVisible([](const QQuickItem* item) {
            const auto* picture = dynamic_cast<const MotionPicture*>(item);
            return picture && picture->IsPlaying();
        });
    };
    EXPECT_TRUE(isPlaying());
    user_.Press({Qt::Key_Down});
    EXPECT_TRUE(Testing::Driver::WaitUntil([&] { return !isPlaying(); }));
    api_->Server().Options.Films.clear();
}

TEST_F(Heroes, TheirTitleStandsInLettersUntilItsPictureComes) {
    LocalService::Fault slow;
    slow.Where = "/v1/variant/quillon/*";
    slow.Delay = 60s;
    api_->Server().Faults.Add(slow);
    const HeroView& hero = HeroOf(Open("home", {1500, 840})); // no picture is known at this size
    const auto isTitle = [&](const QQuickItem* item) {
        return item->property("text") == hero.CurrentItem()->Title() && item->opacity() == 1;
    };
    EXPECT_TRUE(Testing::Driver::WaitUntil([&] { return FindVisible(isTitle); }));
    api_->Server().Faults.Clear();
}

TEST_F(Heroes, TheButtonToACollectionIsSeenWithItsRow) {
    List<Ref<ContentAssetContainer>> rows{};
    for (const auto& row : catalogue_->RowsOf("home"))
        if (row->Kind() == RowKind::InlineHero)
            rows.Add(row);
    Ref<VirtualTileContainer> button;
    const Connection reports = messenger_->Register<ContainerViewMessage>([&](const auto& message) {
        if (message.TileContainer->TileContainerType == TileContainerType::HeroInlineDetailsCta)
            button = message.TileContainer.template As<VirtualTileContainer>();
    });
    Show(rows).TrackInitialView();
    ASSERT_TRUE(Testing::Driver::WaitUntil([&] { return bool(button); }));
    EXPECT_EQ(button->Asset, rows[0]->LinkedCollection()->Asset());
    EXPECT_EQ(button->Elements.size(), 1U);
}

TEST_F(Heroes, OfferWhatOneCanDoWithTheirTitle) {
    struct Case {
        Ref<KavoAsset> Title;
        HeroActions Actions;
    };
    const auto video = [](const char* json) { return FromJson<KavoVideo>(Json::Parse(json)); };
    const auto airing = [](const char* json) { return FromJson<Airing>(Json::Parse(json)); };
    const Case cases[] = {
        {video(R"({"programType": "movie"})"), {.CanPlay = true}},
        {video(R"({"programType": "episode", "seriesType": "standard"})"),
         {.CanPlay = true, .HasDetails = false}},
        {video(R"({"programType": "episode", "seriesType": "studio-show"})"), {.CanPlay = true}},
        {airing(R"({"programType": "sports", "eventState": "MID"})"), {.CanPlay = true, .IsLive = true}},
        {airing(R"({"programType": "sports", "eventState": "PRE"})"), {}},
        {New<KavoSeries>(), {}},
    };
    const auto context = New<TileContext>(catalogue_->Presenter);
    for (const auto& [title, actions] : cases)
        EXPECT_EQ(FindHeroActions(*New<ContentAsset>(title, context)), actions);
}

} // namespace Pryx::UI
