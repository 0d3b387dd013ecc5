/*
 * Loads a PositionedItemsPanel from QML, gives its Repeater two items from C++, and checks where
 * their elements land and that the drawn width comes back to the item.
 */
#include "Platform/UiTesting/QmlTest.h"
#include "Pryx/Media/Controls/PositionedItemsPanel.h"

using namespace Pryx::Media;

namespace {
class PositionedPanel : public Testing::QmlTest {
protected:
    static void SetUpTestSuite() { Imports = "import Pryx.Media.Controls\n"; }
};
} // namespace

TEST_F(PositionedPanel, PlacesWhatARepeaterMakesOfAList) {
    const auto line = New<Ui::ObservableList<PositionedItem>>();
    line->Reset({New<PositionedItem>(50), New<PositionedItem>(100)});
    Show(R"(
        PositionedItemsPanel {
            Repeater {
                objectName: "Markers"
                PositionedElement { required item; objectName: item.position; implicitWidth: 20; implicitHeight: 10 }
            }
        })");
    Find("Markers")->setProperty("model", QVariant::fromValue<QObject*>(line.Get()));
    Ui::UpdateLayout(Find("50")->parentItem());
    // Across: 50 of 100 is x 500, less half the width of 20, gives 490. Down: (600 - 10) / 2 =
    // 295.
    EXPECT_EQ(Find("50")->position(), QPointF(490, 295)); // in the middle of 1000 × 600
    EXPECT_EQ(Find("100")->position(), QPointF(990, 295));
    EXPECT_EQ((*line)[0]->DrawnWidth(), 20);
}
