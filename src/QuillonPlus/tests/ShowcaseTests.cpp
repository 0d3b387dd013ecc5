#include "ApplicationTest.h"
#include "LocalService/Media/KeptFilms.h"
#include "Pryx/Logic/Navigation/NavigationService.h"
#include "Pryx/UI/Collections/BrandCollectionPage.h"

using namespace Pryx;
using namespace Pryx::Logic;
using Testing::Driver;

namespace {
class Showcase : public ApplicationTest {
protected:
    void StartAt(System::DeviceFamily family, const QByteArray& deployment = "{}") {
        System::Machine::Current().Device.Family = family;
        Start({}, deployment);
        ASSERT_TRUE(Shows("New this month"));
    }

    Ref<INavigationService> Navigation() const { return app_->Services().Resolve<INavigationService>(); }
    bool Reaches(NavigationPage page) const {
        return Driver::WaitUntil([&] {
            return Navigation()->GetCurrentPage() == page &&
                Navigation()->GetCurrentPageInstance()->IsReady();
        });
    }
    static Ref<ContentAsset> FocusedTitle() {
        const QQuickItem* focused = Ui::FocusManager::Instance().GetFocusedElement();
        return Ref(focused ? focused->property("item").value<ContentAsset*>() : nullptr);
    }

    // Opens what has focus, and comes back to it.
    void GoThereAndBack() {
        const auto here = Navigation()->GetCurrentPage();
        const QString left = user_->Focused();
        const auto place = [] {
            return Ui::SceneRect(Ui::FocusManager::Instance().GetFocusedElement()).toRect();
        };
        QRect before;
        Driver::WaitUntil([&] { // it has come to rest
            Driver::Wait(100ms);
            return std::exchange(before, place()) == before;
        });
        user_->Press(Qt::Key_Return);
        ASSERT_TRUE(Driver::WaitUntil([&] { return Navigation()->GetCurrentPage() != here; }))
            << left.toStdString();
        Navigation()->NavigateBack();
        ASSERT_TRUE(Reaches(*here));
        EXPECT_TRUE(Driver::WaitUntil([&] { return user_->Focused() == left && place() == before; }))
            << left.toStdString() << " at " << before.x() << ',' << before.y() << ", now "
            << user_->Focused().toStdString() << " at " << place().x() << ',' << place().y();
    }

    UI::BrandCollectionPage& BeginBrand() {
        user_->Press({Qt::Key_Down, Qt::Key_Return});
        Driver::WaitUntil([&] {
            return Navigation()->GetCurrentPage() == NavigationPage::BrandCollectionPage;
        });
        return dynamic_cast<UI::BrandCollectionPage&>(*Navigation()->GetCurrentPageInstance());
    }

    // The service makes it when it is first asked for, which may take longer than a player waits.
    static void MakeFilm(const QString& address) {
        RunToEnd(
            RunToEnd(System::Machine::Current().Http->Send({.Url = QUrl(address), .Limit = 2min}))->Body()
        );
    }
};

constexpr char QuickEntrance[] =
    R"({"configuration": {"content": {"collectionPageBackgroundDuration": "00:00:00.3",
    "brandCollectionSelectionDelayDuration": "00:00:00.1", "brandSplashVideoTimeOutDuration": "00:00:01"}}})";
} // namespace

TEST_F(Showcase, EachPageOfTheMenuLeadsToItsTitlesAndBack) {
    StartAt(System::DeviceFamily::Desktop);
    const struct {
        const char* Entry;
        NavigationPage Page;
        const char* Text;
    } cases[] = {
        {"Movies", NavigationPage::QuillonPlusContentTypeLandingPage, "All movies"},
        {"Series", NavigationPage::QuillonPlusContentTypeLandingPage, "All series"},
        {"Originals", NavigationPage::OriginalsPage, "Original series"},
    };
    for (const auto& c : cases) {
        ASSERT_TRUE(Choose(c.Entry));
        ASSERT_TRUE(Shows(c.Text) && Reaches(c.Page)) << WhatIsSeen();
        ASSERT_TRUE(FocusedTitle()) << c.Entry << ": " << user_->Focused().toStdString();
        user_->Press({Qt::Key_Down, Qt::Key_Down, Qt::Key_Right});
        GoThereAndBack();
    }
    user_->Press({Qt::Key_Down, Qt::Key_Right, Qt::Key_Right}); // in the carousel of the originals
    EXPECT_EQ(FocusedTitle()->Id(), "low-orbit");
    GoThereAndBack();
}

TEST_F(Showcase, OnTheTelevisionAPageBeginsWithItsFirstRow) {
    StartAt(System::DeviceFamily::TenFoot);
    Navigation()->NavigateToPage(NavigationPage::OriginalsPage);
    ASSERT_TRUE(Reaches(NavigationPage::OriginalsPage) && FocusedTitle()) << WhatIsSeen();
    const auto row = FocusedTitle()->ParentContainer().As<ContentAssetContainer>();
    const auto rows =
        Navigation()->GetCurrentPageInstance()->GetViewModel().As<CollectionViewModelBase>()->Assets();
    EXPECT_EQ(row->Id(), (*rows)[0]->Id()) << FocusedTitle()->Id().toStdString();

    EXPECT_EQ(app_->Window().cursor().shape(), Qt::BlankCursor);
    user_->Click(Navigation()->GetCurrentPageInstance(), {900, 5}); // beside all titles
    EXPECT_EQ(app_->Window().cursor().shape(), Qt::ArrowCursor);
}

TEST_F(Showcase, ACategoryIsThereAgainWithAllItsPages) {
    StartAt(System::DeviceFamily::Desktop);
    ASSERT_TRUE(Choose("Movies"));
    ASSERT_TRUE(Choose("Drama"));
    const auto grid = [&] {
        const auto rows =
            Navigation()->GetCurrentPageInstance()->GetViewModel().As<CollectionViewModelBase>()->Assets();
        return rows->Count() > 0 ? (*rows)[0]->Id() : QString();
    };
    ASSERT_TRUE(Driver::WaitUntil([&] { return grid() == "films-drama"; }));
    ASSERT_TRUE(Driver::WaitUntil([&] {
        user_->Press(Qt::Key_Down);
        return FocusedTitle() && FocusedTitle()->PositionIndex >= 20;
    }));
    AddFault(R"({"where": "content/getCollection", "status": 503})"); // nobody needs to ask
    GoThereAndBack();
    EXPECT_EQ(grid(), "films-drama");
    for (int line = 0; line < 10 && FocusedTitle(); ++line)
        user_->Press(Qt::Key_Up);
    EXPECT_EQ(FindButton("Drama"), Ui::FocusManager::Instance().GetFocusedElement());
}

TEST_F(Showcase, EveryKindOfRowOfHomeLeadsSomewhereAndBack) {
    StartAt(System::DeviceFamily::Desktop);
    QSet<QString> styles{"ContinueWatchingSet", "episode"}; // these play at once, which other tests do
    for (int press = 0; press < 22; ++press) {
        user_->Press(Qt::Key_Down);
        Driver::Wait(50ms); // the next rows come
        const auto row =
            FocusedTitle() ? FocusedTitle()->ParentContainer().As<ContentAssetContainer>() : nullptr;
        if (row && !row->Style().endsWith("Set") && !styles.contains(row->Style())) {
            styles += row->Style();
            GoThereAndBack();
        }
    }
    EXPECT_TRUE(styles.contains({"brandSix", "editorial", "featured", "heroInline", "franchise", "genre"}));
}

TEST_F(Showcase, OnTheTelevisionABrandMakesItsEntranceOnlyOnce) {
    StartAt(System::DeviceFamily::TenFoot, QuickEntrance);
    const UI::BrandCollectionPage* brand = &BeginBrand();
    EXPECT_FALSE(brand->IsEntranceOver());
    ASSERT_TRUE(Reaches(NavigationPage::BrandCollectionPage)) << WhatIsSeen();
    ASSERT_TRUE(Driver::WaitUntil([&] { return FocusedTitle() && brand->SettledAsset() == FocusedTitle(); }));
    const QUrl first = brand->ViewModel()->BackgroundImageUri();
    user_->Press({Qt::Key_Down, Qt::Key_Right});
    EXPECT_EQ(brand->ViewModel()->BackgroundImageUri(), first) << "not while focus hurries on";
    EXPECT_TRUE(Driver::WaitUntil([&] { return brand->ViewModel()->BackgroundImageUri() != first; }));

    GoThereAndBack();
    brand = dynamic_cast<UI::BrandCollectionPage*>(Navigation()->GetCurrentPageInstance());
    EXPECT_EQ(brand->Entrance(), UI::BrandEntrance::None);
    Navigation()->NavigateBack();
    EXPECT_TRUE(Driver::WaitUntil([&] { return user_->Focused() == "northlight"; }));
}

TEST_F(Showcase, AnEntranceDoesNotWaitForSlowRowsAndGivesWayToAFailure) {
    StartAt(System::DeviceFamily::TenFoot, QuickEntrance);
    AddFault(R"({"where": "content/getCollection", "delay": 4, "times": 1})");
    const UI::BrandCollectionPage& brand = BeginBrand();
    ASSERT_TRUE(Driver::WaitUntil([&] { return brand.IsEntranceOver(); }));
    EXPECT_FALSE(brand.IsReady());
    EXPECT_TRUE(brand.SplashImage()->isVisible());
    user_->SavePicture("brand-loading");
    EXPECT_TRUE(Driver::WaitUntil([&] { return bool(FocusedTitle()); })) << user_->Focused().toStdString();

    Navigation()->NavigateBack();
    ASSERT_TRUE(Reaches(NavigationPage::HomePage));
    EXPECT_TRUE(Driver::WaitUntil([&] { return user_->Focused() == "northlight"; }));
    AddFault(R"({"where": "content/getCollection", "status": 503})");
    user_->Press(Qt::Key_Return);
    EXPECT_TRUE(Driver::WaitUntil([&] {
        const auto* failed = dynamic_cast<UI::BrandCollectionPage*>(&*Navigation()->GetCurrentPageInstance());
        return failed && !failed->SplashImage()->isVisible();
    }));
}

TEST_F(Showcase, AnEntranceDoesWithoutItsFilmAndGivesWayToAKey) {
    service_->Options.Films = LocalService::KeptFilms(0.1);
    AddFault(R"({"where": "/clips/*", "delay": 60})");
    StartAt(System::DeviceFamily::TenFoot, QuickEntrance);
    const UI::BrandCollectionPage& brand = BeginBrand();
    EXPECT_EQ(brand.Entrance(), UI::BrandEntrance::VideoLoading);
    EXPECT_TRUE(Driver::WaitUntil([&] { return brand.IsReady() && brand.IsEntranceOver() && FocusedTitle(); })
    );

    brand.ViewModel()->Configuration()->IsBrandSplashVideoTimeOutEnabled = false; // only a key ends the next
    Navigation()->NavigateBack();
    ASSERT_TRUE(Reaches(NavigationPage::HomePage));
    user_->Press(Qt::Key_Return);
    ASSERT_TRUE(Reaches(NavigationPage::BrandCollectionPage));
    user_->Press(Qt::Key_Return);
    EXPECT_TRUE(FocusedTitle());
    EXPECT_EQ(Navigation()->GetCurrentPage(), NavigationPage::BrandCollectionPage);
}

TEST_F(Showcase, ABrandsFilmPlaysToItsEndBeforeTheRowsCome) {
    service_->Options.Films = LocalService::KeptFilms(0.1);
    StartAt(
        System::DeviceFamily::TenFoot,
        R"({"configuration": {"content": {"isBrandSplashVideoTimeOutEnabled": false}}})"
    );
    MakeFilm(service_->Origin() + "/clips/the-winter-parade.mp4");
    const UI::BrandCollectionPage& brand = BeginBrand();
    const auto isLoading = [&] { return brand.Entrance() == UI::BrandEntrance::VideoLoading; };
    for (int round = 0; round < 6 && isLoading(); ++round)
        Driver::WaitUntil([&] { return !isLoading(); });
    ASSERT_EQ(brand.Entrance(), UI::BrandEntrance::Video) << WhatIsSeen();
    EXPECT_FALSE(FocusedTitle());
    const auto hasRows = [] { return bool(FocusedTitle()); };
    ASSERT_TRUE(Driver::WaitUntil(hasRows) || Driver::WaitUntil(hasRows));

    // Then comes that of the title on which the focus rests.
    const auto& rows = *brand.ViewModel()->Assets();
    int row = 0;
    while ((*rows[row]->Assets())[0]->BackgroundVideoUri().isEmpty()) // series have none
        ++row;
    const Ref<ContentAsset> title = (*rows[row]->Assets())[0];
    MakeFilm(title->BackgroundVideoUri());
    ASSERT_TRUE(Driver::WaitUntil([&] {
        if (FocusedTitle() != title)
            user_->Press(Qt::Key_Down);
        return FocusedTitle() == title;
    }));
    const auto isPlaying = [&] { return brand.BackgroundVideo()->IsPlaying(); };
    for (int round = 0; round < 6 && !isPlaying(); ++round)
        Driver::WaitUntil(isPlaying);
    EXPECT_TRUE(isPlaying());
    EXPECT_EQ(brand.BackgroundVideo()->Source(), FocusedTitle()->BackgroundVideoUri());
}
