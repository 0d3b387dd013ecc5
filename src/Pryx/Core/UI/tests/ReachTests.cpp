#include "Platform/Ui/ItemsPanel.h"
#include "Platform/Ui/ModalHost.h"
#include "ScriptedPage.h"

using namespace Testing;
using namespace Ui;

namespace {
// A page as the application has them: a menu, two buttons, a row, a grid whose last line is not full, a text
// field and a footer; and a modal over it.
class EverythingIsReached : public ScriptedPageTest {
protected:
    void SetUp() override {
        ScriptedPageTest::SetUp();
        Show(R"(Item {
            Component { id: tile; Box { property QtObject item; width: 80; height: 80 } }
            Column {
                Repeater {
                    model: 4
                    Box {
                        required property int index
                        property int taps: 0
                        property alias isHovered: hover.hovered
                        objectName: "menu" + index
                        width: 60
                        height: 60
                        TapHandler { onTapped: ++parent.taps }
                        HoverHandler { id: hover }
                    }
                }
            }
            Flickable {
                objectName: "Page"
                x: 100; width: 900; height: 600
                contentWidth: width
                contentHeight: column.height
                Column {
                    id: column
                    spacing: 20
                    Row {
                        spacing: 20
                        Box { objectName: "play" }
                        Box { objectName: "details" }
                    }
                    Flickable {
                        width: 900; height: 80
                        contentWidth: row.width
                        ItemsPanel { id: row; objectName: "Row"; itemTemplate: tile; spacing: 10 }
                    }
                    ItemsPanel {
                        objectName: "Grid"; itemTemplate: tile; orientation: Qt.Vertical; columns: 4; width: 400; spacing: 10
                    }
                    TextInput { objectName: "search"; width: 300; height: 40; text: "xy"; activeFocusOnTab: true }
                    Box { objectName: "imprint"; x: 700 }
                }
            }
            ModalHost { objectName: "Modals"; anchors.fill: parent }
        })");
        Fill("Row", "r", 15);
        Fill("Grid", "g", 10);
        UpdateLayout(Find("Page"));
        all_ += {"menu0", "menu1", "menu2", "menu3", "play", "details", "search", "imprint"};
        all_.sort();
    }

    void TearDown() override {
        ScriptedPageTest::TearDown();
        lists_.clear();
    }

    void Fill(const QString& name, const QString& letter, int count) {
        QStringList ids;
        for (int i = 0; i < count; ++i)
            ids += letter + QString::number(i);
        all_ += ids;
        lists_.push_back(New<ObservableList<Thing>>());
        lists_.back()->Reset(Things(ids.join(' ')));
        auto* panel = static_cast<ItemsPanel*>(Find(name));
        panel->SetItems(lists_.back().Get());
    }

    static QStringList Sorted(QStringList names) {
        names.sort();
        return names;
    }

    std::vector<Ref<ObservableList<Thing>>> lists_;
    QStringList all_;
};

using Button = GamepadButton;
const std::vector<Qt::Key> Arrows{Qt::Key_Up, Qt::Key_Down, Qt::Key_Left, Qt::Key_Right};
const std::vector<Qt::Key> Tabs{Qt::Key_Tab, Qt::Key_Backtab};
const std::vector<Button> Pad{
    Button::GamepadUp, Button::GamepadDown, Button::GamepadLeft, Button::GamepadRight
};
} // namespace

TEST_F(EverythingIsReached, ByEachWayAlone) {
    for (const char* start : {"menu0", "imprint"}) {
        Focus().TryFocus(Find(start));
        EXPECT_EQ(Sorted(user_.ReachableBy(Arrows)), all_) << start;
        Focus().TryFocus(Find(start));
        EXPECT_EQ(Sorted(user_.ReachableBy(Pad)), all_) << start;
        Focus().TryFocus(Find(start));
        EXPECT_EQ(Sorted(user_.ReachableBy(Tabs)), all_) << start;
    }
    for (const char* name : {"menu2", "details", "menu0"}) {
        user_.Click(Find(name));
        EXPECT_EQ(user_.Focused(), name);
    }
}

TEST_F(EverythingIsReached, ButNothingOutsideOfAModal) {
    Focus().TryFocus(Find("play"));
    auto* modals = static_cast<ModalHost*>(Find("Modals"));
    const auto modal = modals->OpenAsync<ScriptedPage>();
    const QStringList inside{"First", "Second"};
    EXPECT_EQ(Sorted(user_.ReachableBy(Arrows)), inside);
    EXPECT_EQ(Sorted(user_.ReachableBy(Pad)), inside);
    EXPECT_EQ(Sorted(user_.ReachableBy(Tabs)), inside);
    for (const char* name : {"menu0", "details", "search", "imprint"}) {
        user_.Click(Find(name));
        EXPECT_TRUE(inside.contains(user_.Focused())) << name;
    }
    EXPECT_EQ(Find("menu0")->property("taps"), 0);
    EXPECT_EQ(Find("menu0")->property("isHovered"), false);
    modals->CloseCurrent();
    EXPECT_EQ(user_.Focused(), "play");
    user_.Click(Find("menu0"));
    EXPECT_EQ(Find("menu0")->property("taps"), 1);
    EXPECT_EQ(Find("menu0")->property("isHovered"), true);
}
