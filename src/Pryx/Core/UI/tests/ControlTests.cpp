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
