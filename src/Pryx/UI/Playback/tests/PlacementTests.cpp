/*
 * Checks two pieces of layout arithmetic with tables of cases: where an item lands on a timeline,
 * and how large a frame is drawn to hide its bars.
 */
#include "Platform/Testing/Testing.h"
#include "Pryx/Media/Controls/PositionedItem.h"
#include "Pryx/UI/Playback/ScaleVideoBehavior.h"

using namespace Pryx::Media;
using namespace Pryx::UI;

TEST(PositionedItems, LieWhereTheirValuesAre) {
    struct Case {
        double Position;
        double Duration;
        MarkerAlignment::Alignment Alignment;
        PositionedRange Range;
        QRectF Place;
    };
    constexpr auto Center = MarkerAlignment::Center;
    constexpr auto Stretch = MarkerAlignment::Stretch;
    // The item is 20x10 in an area of 500x40. Position 50 of 100 lies at 250, less half the width
    // gives 240, and 15 centres it vertically. A stretched duration of 20 covers 100 pixels.
    // Positions out of range or out of bounds, and a range without length, give an empty place.
    const Case cases[] = {
        {50, 0, Center, {0, 100}, {240, 15, 20, 10}},
        {10, 20, Stretch, {0, 100}, {50, 15, 100, 10}},
        {1010, 20, Stretch, {1000, 1100}, {50, 15, 100, 10}}, // a line that begins elsewhere
        {101, 0, Center, {0, 100}, {}},
        {40, 0, Center, {0, 100, 40, 60}, {190, 15, 20, 10}}, // a bound is in sight
        {39, 0, Center, {0, 100, 40, 60}, {}},
        {5, 0, Center, {5, 5}, {}},
    };
    for (const Case& c : cases) {
        const auto item = New<PositionedItem>(c.Position, c.Duration);
        item->SetAlignment(c.Alignment);
        EXPECT_EQ(PlaceItem(*item, {20, 10}, {500, 40}, c.Range), c.Place) << c.Position;
    }
}

TEST(ScaledVideo, FillsTheScreenAsFarAsThePictureReaches) {
    struct Case {
        QSizeF Screen;
        double Video;
        double Active;
        QSizeF Drawn;
    };
    // In the fourth case the frame fits as 1440x809 and the picture as 1440x1082.7, so the height
    // sets the factor of 1.338. In the third, the screen is wider than the frame but the picture
    // narrower, so nothing is enlarged.
    const Case cases[] = {
        {{2560, 1080}, 1.78, 2.39, {2560, 1438.2}}, // a wide film on a wide screen: no bars
        {{1920, 1080}, 1.78, 2.39, {1920, 1080}},   // nothing to gain
        {{2560, 1080}, 1.78, 1.33, {2560, 1080}},
        {{1440, 1080}, 1.78, 1.33, {1927.2, 1082.7}}, // an old film in a wide frame on an old screen
        {{2560, 1080}, 1.78, 0, {2560, 1080}},        // not known yet
        {{0, 0}, 1.78, 2.39, {0, 0}},
    };
    for (const Case& c : cases) {
        const QSizeF drawn = ScaleVideo(c.Screen, c.Video, c.Active);
        // One pixel of tolerance absorbs the decimals rounded off in the table.
        EXPECT_NEAR(drawn.width(), c.Drawn.width(), 1) << c.Screen.width() << " " << c.Active;
        EXPECT_NEAR(drawn.height(), c.Drawn.height(), 1) << c.Screen.width() << " " << c.Active;
    }
}
