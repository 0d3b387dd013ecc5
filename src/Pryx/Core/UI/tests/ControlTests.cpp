#include "Platform/Ui/ScrollViewer.h"
#include "Platform/UiTesting/QmlTest.h"

using namespace Testing;

namespace {
class Controls : public QmlTest {
protected:
    static void SetUpTestSuite() { Imports = "import Pryx.Core.UI\n"; }
};
} // namespace

TEST_F(Controls, APictureStandsInForOneThatHasNotLoaded) {
    QQuickItem* image = Show(R"(ProgressiveImage {
        fallbackSource: "data:image/svg+xml,<svg xmlns='http://www.w3.org/2000/svg' width='20' height='10'/>"
    })");
    EXPECT_FALSE(image->property("isLoaded").toBool());
    image->setProperty("source", "file:///nowhere.png");
    EXPECT_TRUE(Driver::WaitUntil([&] { return image->property("hasFailed").toBool(); }));
    EXPECT_TRUE(image->childItems()[0]->isVisible());
}

TEST_F(Controls, AListScrollsByPagesForAMouse) {
    QQuickItem* scroller = Show(R"(Item {
        Box { objectName: "other"; y: 300 }
        PagingScroller {
            objectName: "scroller"
            width: 400
            height: 100
            Row { Repeater { model: 12; Box {} } }
        }
    })");
    scroller = Find("scroller");
    const auto pages = [&] {
        QString sides = scroller->property("hasPreviousPage").toBool() ? "<" : "-";
        return sides += scroller->property("hasNextPage").toBool() ? ">" : "-";
    };
    EXPECT_EQ(pages(), "--"); // nothing for who has keys
    user_.Click(scroller);
    EXPECT_EQ(pages(), "->");
    const struct {
        const char* Step;
        double Offset;
        const char* Pages;
    } cases[] = {
        {"scrollToNextPage", 400, "<>"},
        {"scrollToNextPage", 800, "<-"},
        {"scrollToNextPage", 800, "<-"},
        {"scrollToPreviousPage", 400, "<>"},
    };
    for (const auto& c : cases) {
        QMetaObject::invokeMethod(scroller, c.Step);
        EXPECT_TRUE(Driver::WaitUntil([&] { return Ui::ScrollViewer::Of(scroller)->Offset().x() == c.Offset; }
        ));
        EXPECT_EQ(pages(), c.Pages);
    }
    user_.Click(Find("other"));
    EXPECT_EQ(pages(), "--");
}
