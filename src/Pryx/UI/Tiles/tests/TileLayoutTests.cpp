#include "Platform/Testing/Testing.h"
#include "Pryx/UI/Tiles/TileLayout.h"

#include <QMarginsF>
#include <QRectF>

using namespace Pryx::UI;

TEST(TileLayoutTest, ListsHaveAsManyColumnsAsFit) {
    struct Case {
        int Wanted;
        double Width;
        int Columns;
    };
    const Case cases[] = {
        {4, 960, 4},
        {4, 800, 3},
        {4, 400, 2},
        {4, 0, 2},
        {5, 767, 3},
        {5, 768, 4},
        {3, 100, 1},
        {1, 50, 1},
        {0, 960, 1}
    };
    for (const auto& [wanted, width, columns] : cases)
        EXPECT_EQ(ChooseColumns(wanted, 960, width).Columns, columns) << wanted << " in " << width;
    EXPECT_EQ(FindBreakpoint({}, 5), TileBreakpoint());
}

TEST(TileLayoutTest, WhatAJumpPassesOverCountsAsSeen) {
    const TileRange none;
    EXPECT_EQ(FindSeenTiles(none, {0, 4}), (SeenTiles{{0, 4}, false}));
    EXPECT_EQ(FindSeenTiles({0, 4}, {10, 14}), (SeenTiles{{0, 14}, true}));
    EXPECT_EQ(FindSeenTiles({10, 14}, {11, 15}), (SeenTiles{{11, 15}, false}));
    EXPECT_EQ(FindSeenTiles({10, 14}, {2, 6}), (SeenTiles{{2, 14}, true}));
}

TEST(TileLayoutTest, TilesAtTheEdgeFadeOrHide) {
    struct Case {
        double From;
        double To;
        EdgeRules Leading;
        EdgeRules Trailing;
        bool CanFade;
        EdgeState State;
    };
    const EdgeRules plain;
    const EdgeRules fades{.IsFaded = true, .Offset = 100};
    const EdgeRules hides{.IsHidden = true, .IsFaded = true};
    const Case cases[] = {
        {-1, 50, plain, plain, true, EdgeState::Visible},
        {99, 200, fades, plain, true, EdgeState::Faded},
        {99, 200, fades, plain, false, EdgeState::Visible}, // children see all, and placeholders never fade
        {100, 200, fades, fades, true, EdgeState::Visible}, // touching the zone is not being in it
        {800, 901, plain, fades, true, EdgeState::Faded},
        {800, 900, plain, fades, true, EdgeState::Visible},
        {-1, 50, hides, plain, true, EdgeState::Hidden},
        {950, 1001, plain, hides, false, EdgeState::Hidden},
    };
    for (const Case& c : cases)
        EXPECT_EQ(FindEdgeState(c.From, c.To, 1000, c.Leading, c.Trailing, c.CanFade), c.State) << c.From;
}

TEST(TileLayoutTest, ATileComesIntoViewWhereTheListWantsIt) {
    using enum BringIntoViewAlignment;
    const QSizeF tile(300, 200);
    EXPECT_EQ(WidenForView(tile, {}, Center, 600), QRectF(0, -200, 300, 600));
    EXPECT_EQ(WidenForView(tile, {}, Bottom, 600), QRectF(0, -400, 300, 600));
    EXPECT_EQ(WidenForView(tile, {10, 20, 30, 40}, Top, 600), QRectF(-10, -20, 340, 600));
    EXPECT_EQ(WidenForView(tile, {10, 20, 30, 40}, Default, 600), QRectF(-10, -20, 340, 260));
}

TEST(TileLayoutTest, ThePageScrollsByTheRowWithFocus) {
    const PageRules none;
    const PageRules both{.AreNonFirstRowItemsTopAligned = true, .AreNonFirstRowItemsCentered = true};
    const PageRules centred{.AdditionalVerticalOffset = 20, .AreNonFirstRowItemsCentered = true};
    EXPECT_EQ(ChoosePageAlignment(true, both), PageAlignment::FirstRow);
    EXPECT_EQ(ChoosePageAlignment(false, both), PageAlignment::Top);
    EXPECT_EQ(ChoosePageAlignment(false, centred), PageAlignment::Center);
    EXPECT_EQ(ChoosePageAlignment(false, none), PageAlignment::None);
    const QRectF asked(5, 0, 400, 300);
    EXPECT_EQ(PageRect(PageAlignment::FirstRow, none, asked, 300, 1000), QRectF(5, -450, 400, 300));
    EXPECT_EQ(PageRect(PageAlignment::Center, centred, asked, 300, 1000), QRectF(5, -370, 400, 1000));
    EXPECT_EQ(PageRect(PageAlignment::Top, centred, asked, 300, 1000), QRectF(5, -20, 400, 1000));
}
