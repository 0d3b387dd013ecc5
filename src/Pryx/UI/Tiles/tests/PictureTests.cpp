#include "LocalRows.h"

namespace Pryx::UI {

// Pages as a user sees them, for looking at.
struct Scene {
    const char* Name;
    const char* Slug;
    QSize Window = {1920, 1080};
    int Rows = 24;
};

class Pictures : public LocalRows, public testing::WithParamInterface<Scene> {};

TEST_P(Pictures, EveryRowWithFocus) {
    if (!qEnvironmentVariableIsSet("PICTURES"))
        GTEST_SKIP() << "Set PICTURES to a folder.";
    const Scene& scene = GetParam();
    Open(scene.Slug, scene.Window);
    Focus().TryFocus(Find("List"));
    for (int i = 0; i < std::min(scene.Rows, rows_->Count()); ++i) {
        user_.SavePicture(QString("%1-%2").arg(scene.Name).arg(i, 2, 10, QChar('0')));
        user_.Press({Qt::Key_Down});
    }
}

INSTANTIATE_TEST_SUITE_P(
    ,
    Pictures,
    testing::Values(
        Scene{"home", "home"},
        Scene{"small", "home", {1000, 640}, 4},
        Scene{"originals", "originals", {1920, 1080}, 3},
        Scene{"brand", "northlight", {1920, 1080}, 3}
    ),
    [](const auto& scene) { return scene.param.Name; }
);

} // namespace Pryx::UI
