#include "Platform/UiTesting/Stage.h"
#include "Pryx/UI/Common/Appearance.h"

using namespace Testing;

namespace {
class Appearance : public Stage {
protected:
    static void SetUpTestSuite() {
        Imports = "import Pryx.UI.Common\n";
        Pryx::UI::PrepareAppearance(*Window().engine());
    }

    QImage Draw(const QByteArray& document) {
        Show(document);
        const QImage picture = Window().grabWindow();
        Stage::TearDown();
        return picture;
    }
};
} // namespace

// The same character is written in another way in each of these languages.
TEST_F(Appearance, HanCharactersFollowTheLanguageAndLatinOnesStay) {
    const auto drawIn = [this](const char* family, const char* text) {
        Pryx::UI::UseFontBesides(family);
        return Draw(QByteArray("Label { color: 'black'; font.pixelSize: 200; text: '") + text + "' }");
    };
    EXPECT_NE(drawIn("Noto Sans CJK JP", "直"), drawIn("Noto Sans CJK SC", "直"));
    EXPECT_EQ(drawIn("Noto Sans CJK JP", "Rag"), drawIn("", "Rag"));
}

TEST_F(Appearance, ProfilesForKidsHaveTheirColours) {
    const char* document = "Plate { width: 100; height: 100; color: Theme.accent }";
    const QImage usual = Draw(document);
    Pryx::UI::UseColoursForKids(*Window().engine(), true);
    EXPECT_NE(Draw(document), usual);
    Pryx::UI::UseColoursForKids(*Window().engine(), false);
    EXPECT_EQ(Draw(document), usual);
}
