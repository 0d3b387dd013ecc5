#include "Platform/System/Machine.h"
#include "Pryx/Logic/Content/Presentation/LiveNowService.h"
#include "Pryx/Testing/LocalCatalogue.h"

using namespace Pryx::Logic;

class RowTest : public testing::Test {
protected:
    static Ref<LayoutContainer> Layout(const QString& json) {
        return FromJson<LayoutContainer>(Json::Parse(json.toUtf8()));
    }

    // A row of two titles, of which the service has so many.
    static Ref<LayoutContainer> Layout(
        const char* type, const char* style, int hits, const char* setType = "CuratedSet"
    ) {
        return Layout(QString(R"({"type": "%1", "style": "%2", "set": {"setId": "s", "type": "%4",
            "meta": {"hits": %3, "page_size": 2}, "collection": {"type": "StandardCollection", "collectionId": "c"},
            "items": [{"type": "KavoVideo", "contentId": "a"}, {"type": "KavoVideo", "contentId": "b"}]}})")
                          .arg(type, style)
                          .arg(hits)
                          .arg(setType));
    }

    const Ref<CannedApi> Api = New<CannedApi>();
    const LocalCatalogue Catalogue{Api};
    const ContentAssetContainerFactory& Factory = *Catalogue.Factory;
    Testing::AlertLog Alerts;
};

TEST_F(RowTest, TheStyleDecidesBeforeTheType) {
    for (const auto& [type, style, kind] :
         std::initializer_list<std::tuple<const char*, const char*, RowKind::Kind>>{
             {"GridContainer", "BRAND", RowKind::Brand},
             {"GridContainer", "heroSingle", RowKind::SingleHero},
             {"HeroContainer", "hero", RowKind::Hero},
             {"heroFullBleedContainer", "", RowKind::FullBleedHero},
             {"ShelfContainer", "no such style", RowKind::Shelf},
         }) {
        const auto row = Factory.Create(Layout(type, style, 2), {});
        ASSERT_TRUE(row) << type << style;
        EXPECT_EQ(row->Kind(), kind) << type << style;
    }
    EXPECT_EQ(Alerts.Lines, QStringList());
    EXPECT_FALSE(Factory.Create(Layout("CarouselContainer", "", 2), {}));
    EXPECT_FALSE(Factory.Create(Layout(R"({"type": "ShelfContainer"})"), {})); // without a set
    EXPECT_EQ(Alerts.Lines.size(), 2);
}

TEST_F(RowTest, SomeRowsHaveAPictureBehindThem) {
    EXPECT_EQ(Factory.Create(Layout("ShelfContainer", "editorial", 2), {})->BackgroundImageUri(), QUrl());
    const auto row = Factory.Create(
        Layout(R"({"type": "ShelfContainer", "background": {"url": "https://p/dusk"}, "set": {}})"), {}
    );
    EXPECT_TRUE(row->BackgroundImageUri().toString().startsWith("https://p/dusk/scale?width=1920&"));
}

TEST_F(RowTest, SomeRowsGoOn) {
    const auto pages = [this](Ref<LayoutContainer> layout, bool isLast = false) {
        layout->IsLastContainer = isLast;
        return Factory.Create(layout, {})->Assets()->MaxNumberOfItems() > 0;
    };
    EXPECT_TRUE(pages(Layout("ShelfContainer", "editorial", 3)));
    EXPECT_FALSE(pages(Layout("ShelfContainer", "editorial", 2)));
    EXPECT_FALSE(pages(Layout("ShelfContainer", "editorial", 3, "")));
    EXPECT_FALSE(pages(Layout("GridContainer", "editorial", 3)));
    EXPECT_TRUE(pages(Layout("GridContainer", "editorial", 3), true));
    EXPECT_FALSE(pages(Layout("HeroContainer", "hero", 3), true));
    // What was begun comes as a whole: further pages would bring the same again.
    EXPECT_FALSE(pages(Layout("ShelfContainer", "editorial", 3, "continueWatchingSet")));
    Catalogue.Configuration->Content->IsGridPagingEnabled = false;
    EXPECT_FALSE(pages(Layout("GridContainer", "editorial", 3), true));
}

TEST_F(RowTest, FurtherTitlesKnowTheirRow) {
    Api->Answer = [](const ContentQuery& query) -> QByteArray {
        EXPECT_EQ(std::get<RestQuery>(query.QueryBuilder).Variables.At("page"), "2");
        return R"({"data": {"SetBySetId": {"items": [{"type": "KavoVideo", "contentId": "b"},
                                                     {"type": "KavoVideo", "contentId": "c"}]}}})";
    };
    const auto row = Factory.Create(Layout("ShelfContainer", "editorial", 4), {});
    RunToEnd(row->Assets()->LoadMoreAsync());
    ASSERT_EQ(row->Assets()->Count(), 3);
    EXPECT_EQ((*row->Assets())[2]->Id(), "c");
    EXPECT_EQ((*row->Assets())[2]->ParentContainer().Owner(), row.Owner());
}

TEST_F(RowTest, ReferencesBecomeRowsOfTheirSet) {
    const auto reference = Layout(R"({"type": "ShelfContainer", "style": "BecauseYouSet",
        "set": {"type": "setref", "refId": "r", "refType": "BecauseYouSet"}})");
    ASSERT_TRUE(reference->Set->IsReferenceSet());
    EXPECT_TRUE(Factory.IsReferenceSetEnabled("BecauseYouSet"));
    EXPECT_FALSE(RunToEnd(Factory.BuildReferenceSetAsync(reference, {}, 15, {}))); // the service has none
    Api->Answer = [](auto&) { return R"({"data": {"BecauseYouSet": {"setId": "fetched"}}})"; };
    const auto row = RunToEnd(Factory.BuildReferenceSetAsync(reference, {}, 15, {}));
    EXPECT_EQ(row->Id(), "fetched");
    EXPECT_EQ(row->OriginalLayoutContainer, reference);
    EXPECT_FALSE(row->ShouldRender()); // it is empty
    Catalogue.Configuration->Content->ReferenceSetContainerStyleExcludedList = {"BecauseYouSet"};
    EXPECT_FALSE(Factory.IsReferenceSetEnabled("BecauseYouSet"));
}

TEST_F(RowTest, LayoutsFollowTheWindow) {
    const auto layouts =
        FromJson<ConnectedDevicesContainerConfiguration>(Json::Parse(R"({"configs": {"home": {"sets": {
        "brand": {"render": false},
        "default": {"shelf_grid": {"renderTitle": false, "breakpoints": {
            "all": {"tiles": 5, "images": {"tile": {"aspectRatio": 1.2, "hover": "animate"}}},
            "m": {"tiles": 3, "images": {"tile": {"hover": "spin"}}}
        }}}
    }}}})"));
    const PageLayouts pages(layouts, Catalogue.Configuration->Content, Catalogue.Configuration->Badging);
    EXPECT_EQ(pages.GetTileLayout("home", "any", 1920)->Tiles, 5);
    EXPECT_EQ(pages.GetTileLayout("home", "any", 768)->Tiles, 3); // exactly there it is still the smaller one
    EXPECT_EQ(pages.GetTileLayout("home", "any", 769)->Tiles, 5);
    EXPECT_EQ(pages.GetTileLayout("home", "any", 600)->Images.At("tile")->Hover, ImageHoverBehavior::Unknown);
    EXPECT_FALSE(pages.GetTileLayout("home", "brand", 1920));
    EXPECT_FALSE(pages.GetLayoutSet("home", "brand")->ShouldRender.value());
    EXPECT_FALSE(pages.GetTileLayout("other", "any", 1920));
    EXPECT_TRUE(pages.IsOriginalsBadgeSuppressed("originals", ""));
    EXPECT_TRUE(pages.IsAllowListed("editorial"));
    EXPECT_EQ(Alerts.Lines, QStringList());
    EXPECT_FALSE(pages.IsAllowListed("podcasts"));
    EXPECT_EQ(Alerts.Lines.size(), 1);
}

TEST_F(RowTest, WhatIsLiveNowTakesNoPageAway) {
    Catalogue.Configuration->Content->IsLiveNowServiceEnabled = true;
    const auto liveNow = New<LiveNowService>(Catalogue.Service, Catalogue.Configuration->Content);
    Api->Answer = [](auto&) -> QByteArray { throw InvalidOperation(); };
    EXPECT_TRUE(RunToEnd(liveNow->GetLiveNowAsync({})).empty());
    EXPECT_TRUE(RunToEnd(liveNow->GetLiveNowAsync({})).empty());
    EXPECT_EQ(Api->Asked.size(), 2u); // as soon as it can be had
    EXPECT_EQ(Alerts.Lines.size(), 2);
}

// Both packaged documents: every style that the service uses has pictures of the shape of its tiles.
TEST_F(RowTest, PackagedLayoutsFitEveryStyle) {
    for (const auto family : {System::DeviceFamily::TenFoot, System::DeviceFamily::Desktop}) {
        System::Machine::Current().Device.Family = family;
        const auto layouts = PageLayouts::ReadPackaged();
        for (const auto& set : layouts->Configs.At("default")->Sets)
            for (const auto& breakpoint : set.Value->ShelfAndGridLayout->Breakpoints) {
                const TileLayout& layout = *breakpoint.Value;
                EXPECT_GT(layout.Tiles, 0) << set.Name.toStdString();
                for (const auto& image : layout.Images)
                    for (const QString& purpose : image.Value->Purposes)
                        EXPECT_TRUE(InfoOf<ImagePurpose>().Parse(purpose)) << purpose.toStdString();
                ASSERT_TRUE(layout.Images.Find("tile")) << set.Name.toStdString();
                EXPECT_FALSE(layout.Images.At("tile")->Purposes.empty()) << set.Name.toStdString();
            }
    }
}

TEST_F(RowTest, ReportsSeeOneTreeOfContainersAndTiles) {
    const auto row = Factory.Create(Layout("ShelfContainer", "heroInline", 2), {});
    ASSERT_EQ(row->TileContainers.size(), 1u);
    EXPECT_EQ(row->TileContainers[0]->Title(), "HeroInlineDetailsCta");
    EXPECT_EQ(row->TileContainers[0]->ParentContainer.Lock().Owner(), row.Owner());
    EXPECT_TRUE(row->ContainsAsset(*row->LinkedCollection()->Asset()));

    const QUuid shown = row->ContainerViewId();
    EXPECT_EQ(row->ContainerViewId(), shown);
    EXPECT_TRUE(row->WasContainerViewIdAutogenerated());
    row->SetContainerViewId(QUuid::createUuid());
    EXPECT_FALSE(row->WasContainerViewIdAutogenerated());
    EXPECT_EQ(int(TileElementType::VersionsTab), 70);
    EXPECT_EQ(int(TileContainerType::DetailsVersions), 39);

    VirtualTileContainer buttons(TileContainerType::DetailsMenu);
    const auto play = New<TileElement>(TileElementType::PlayButton);
    const auto resume = New<TileElement>(TileElementType::ResumeButton);
    buttons.Elements = {play, play};
    buttons.ReplaceElement(play, resume);
    buttons.ReplaceElement(New<TileElement>(TileElementType::PlayButton), play);
    EXPECT_EQ(buttons.Elements, List<Ref<ITile>>({resume, play}));
}
