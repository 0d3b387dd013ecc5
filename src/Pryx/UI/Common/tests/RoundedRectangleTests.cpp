/*
 * Draws a half-transparent rounded rectangle at several scales and fractional positions, and
 * checks pixel by pixel that no spot is lighter than a single layer.
 */
#include "Platform/UiTesting/QmlTest.h"

using namespace Testing;

namespace {
class RoundedRectangles : public QmlTest {
protected:
    static void SetUpTestSuite() { Imports = "import Pryx.UI.Common\n"; }
};
} // namespace

// Parts of a translucent shape that overlap show as lighter specks.
TEST_F(RoundedRectangles, AreEvenWhereverTheyLieAtEveryScale) {
    QQuickItem* layout = Show(R"(Rectangle {
        color: "black"
        transformOrigin: Item.TopLeft
        RoundedRectangle { objectName: "RoundedRectangle"; width: 157.3; height: 67.6; radius: 12; color: "#80FFFFFF" }
    })");
    QQuickItem* plate = Find("RoundedRectangle");
    for (const double scale : {0.5, 0.66, 0.73, 1.0, 1.37})
        for (double at = 40; at < 44; at += 0.31) {
            layout->setScale(scale);
            plate->setPosition(QPointF(at, at));
            const QImage picture = Window().grabWindow();
            int lightest = 0;
            // The plate ends at 201.3 × 111.6 at most before scaling, so this area covers it.
            for (int x = 0; x < 300 * scale; ++x)
                for (int y = 0; y < 200 * scale; ++y)
                    lightest = std::max(lightest, qRed(picture.pixel(x, y)));
            // White at alpha 128 over black gives 128; where two parts overlap, it would be about
            // 192.
            EXPECT_EQ(lightest, 128) << "at " << at << " and scale " << scale;
        }
}
