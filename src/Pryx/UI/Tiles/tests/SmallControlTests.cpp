#include "LocalRows.h"

namespace Pryx::UI {

class SmallControls : public LocalRows {};

TEST_F(SmallControls, ATickingTextBeginsAtOnceAndEndsWithTheNewestAlone) {
    QQuickItem* ticker = QmlTest::Show(R"(TextAnimatingControl {})");
    const auto shown = [&] {
        QStringList texts;
        for (const QQuickItem* line : ticker->childItems())
            if (line->opacity() > 0)
                texts += line->property("text").toString() + (line->y() > 0 ? " rises" : "");
        return texts;
    };
    ticker->setProperty("text", "10");
    EXPECT_EQ(shown(), QStringList("10"));
    for (const char* text : {"9", "8", "7"}) // faster than they tick
        ticker->setProperty("text", text);
    EXPECT_TRUE(Testing::Driver::WaitUntil([&] { return shown() == QStringList("7"); }));
}

TEST_F(SmallControls, TilesOfTheWallStandOutOrStepBack) {
    QQuickItem* tile = QmlTest::Show(R"(InfiniteWallTileControl { width: 200; height: 280 })");
    const QQuickItem* face = tile->childItems().first();
    const auto becomes = [&](const char* state, auto isSo) {
        tile->setProperty("currentVisualState", state);
        return Testing::Driver::WaitUntil([&] { return isSo(); });
    };
    EXPECT_TRUE(becomes("FamilyDimmedState", [&] { return face->opacity() < 0.5; }));
    EXPECT_TRUE(becomes("MatureState", [&] { return face->opacity() == 1 && face->scale() > 1; }));
    EXPECT_TRUE(becomes("DefaultState", [&] { return face->scale() == 1; }));
}

} // namespace Pryx::UI
