/*
 * Checks fonts, theme colours, line breaks, colour parsing, narration, painting and blur, mainly
 * through grabbed pictures and through properties of QML items. The fixture prepares the
 * appearance once for the engine of the shared test window, and its tests then show their own QML
 * there. The font and the kids' colours are settings of the whole process, so they outlast the
 * items drawn with them. The screen reader test is a pair: one half runs in a child process and
 * prints what the other half reads.
 */
#include "Platform/Testing/Child.h"
#include "Platform/Testing/ScreenReader.h"
#include "Platform/Testing/XServer.h"
#include "Platform/UiTesting/QmlTest.h"
#include "Pryx/UI/Common/Appearance.h"
#include "Pryx/UI/Common/BackdropBlur.h"
#include "Pryx/UI/Common/ColorHelper.h"

#include <QAccessible>
#include <QGuiApplication>
#include <QPainter>
#include <QTemporaryDir>
#include <QThreadPool>
#include <thread>

using namespace Testing;

namespace {
class Appearance : public QmlTest {
protected:
    static void SetUpTestSuite() {
        Imports = "import Pryx.UI.Common\n";
        Pryx::UI::PrepareAppearance(*Window().engine());
    }

    // Takes the items down before it returns, so one test can draw several versions in turn and
    // compare the pictures.
    QImage Draw(const QByteArray& qml) {
        Show(qml);
        const QImage picture = Window().grabWindow();
        QmlTest::TearDown();
        return picture;
    }
};
} // namespace

// The same character is written in another way in each of these languages.
TEST_F(Appearance, HanCharactersFollowTheLanguageAndLatinOnesStay) {
    const auto drawIn = [this](const char* family, const char* text) {
        // Set before the label is created, so that its text is laid out with this font from the
        // start.
        Pryx::UI::UseFontBesides(family);
        return Draw(QByteArray("Label { color: 'black'; font.pixelSize: 200; text: '") + text + "' }");
    };
    // Both drawings use the same code point, so equal pictures would mean that the family given
    // here has no effect.
    EXPECT_NE(drawIn("Noto Sans CJK JP", "直"), drawIn("Noto Sans CJK SC", "直"));
    EXPECT_EQ(drawIn("Noto Sans CJK JP", "Rag"), drawIn("", "Rag"));
}

// With a render thread, such a change leaves freed faces behind.
TEST_F(Appearance, AnotherLanguageLeavesTheFontDatabaseAlone) {
    int changes = 0;
    const QObject listener;
    // The listener is the context of the connection and is destroyed before the counter, so the
    // lambda cannot run on a dead variable.
    QObject::connect(qGuiApp, &QGuiApplication::fontDatabaseChanged, &listener, [&changes] { ++changes; });
    Pryx::UI::UseFontBesides("Noto Sans CJK JP");
    Pryx::UI::UseFontBesides("");
    EXPECT_EQ(changes, 0);
}

// In a process of its own, where nothing has been shown yet.
TEST(Child, DISABLED_TellsWhatIsShownAfterAnEmptyWindow) {
    // GoogleTest passes over names with DISABLED_ in an ordinary run; the ScreenReader test below
    // starts this one by name in a child.
    QQuickView window;
    Pryx::UI::PrepareEngine(*window.engine());
    window.show();
    // The item may be created only after accessibility has become active on the still empty
    // window, for that order is the case under test.
    Driver::WaitUntil([] { return QAccessible::isActive(); });
    QFocusEvent focus(QEvent::FocusIn); // as the window gets it from the desktop
    QCoreApplication::sendEvent(window.contentItem(), &focus);
    QQmlComponent component(window.engine());
    component.setData("import QtQuick; Item { Accessible.name: 'Play' }", {});
    // Created without a parent, so the pointer owns it; it is destroyed before the component and
    // the window.
    const std::unique_ptr<QObject> play(component.create());
    Child::Say(QAccessible::queryAccessibleInterface(play.get())->text(QAccessible::Name));
}

TEST(ScreenReader, ReadsWhatIsShownAfterAnEmptyWindow) {
    // Bus, display and reader stand before the child starts, and they live until its line has been
    // read.
    const Bus desktop;
    const XServer display;
    const ScreenReader reader(desktop);
    const QTemporaryDir folder;
    EXPECT_EQ(Child(folder.path(), "TellsWhatIsShownAfterAnEmptyWindow").ReadLine(), "Play");
}

TEST_F(Appearance, ProfilesForKidsHaveTheirColours) {
    const char* qml = "RoundedRectangle { width: 100; height: 100; color: Theme.accent }";
    const QImage usual = Draw(qml);
    Pryx::UI::Appearance::Instance().SetIsForKids(true);
    EXPECT_NE(Draw(qml), usual);
    // This also puts the shared instance back for the tests that follow.
    Pryx::UI::Appearance::Instance().SetIsForKids(false);
    EXPECT_EQ(Draw(qml), usual);
}

// The last line is about as long as the others, and there is none more than needed.
TEST_F(Appearance, TextsBreakInTheirMiddle) {
    const QByteArray text = "width: 600; wrapMode: Text.WordWrap; text: 'Once in a lifetime the drowned city "
                            "rises again for one night'";
    Show(
        "Column { Label { objectName: 'Plain'; " + text + "} BalancedLabel { objectName: 'Balanced'; " +
        text + "} }"
    );
    const QQuickItem* plain = Find("Plain");
    QQuickItem* balanced = Find("Balanced");
    // The plain label fills its first line beyond 550 of the 600 pixels. The balanced one must
    // keep its widest line below 450 and still be equally high, so it may not gain a line.
    ASSERT_EQ(plain->property("lineCount"), 2);
    EXPECT_GT(plain->property("contentWidth").toDouble(), 550);
    EXPECT_LT(balanced->property("contentWidth").toDouble(), 450);
    EXPECT_EQ(balanced->height(), plain->height());
    // The new text must be measured against the full 600 pixels, not against the narrower width
    // found for the old text.
    balanced->setProperty("text", "One line stays whole, as long as it has room");
    EXPECT_EQ(balanced->property("lineCount"), 1);
}

TEST(Colours, AreReadAsTheServiceWritesThem) {
    // Six digits mean an opaque colour, and the # may be missing. In 80FFxx00 the bytes 80 and FF
    // are read; from xx on the fallback supplies 20 and 30, although the last pair is readable.
    const struct {
        const char* Text;
        QRgb Colour;
        int Alerts;
    } cases[] = {
        {"#80FF0000", 0x80FF0000, 0},
        {"00ff00", 0xFF00FF00, 0},
        {"#FFF", 0xFF102030, 1},
        {"", 0xFF102030, 1},
        {"80FFxx00", 0x80FF2030, 1}, // as far as it can be read
    };
    for (const auto& c : cases) {
        // A new log for each case, so its count starts at zero.
        const Testing::AlertLog alerts;
        EXPECT_EQ(Pryx::UI::ColorFromHex(c.Text, 0xFF102030).rgba(), c.Colour) << c.Text;
        EXPECT_EQ(alerts.Lines.size(), c.Alerts) << c.Text;
    }
}

TEST_F(Appearance, ANameMayBeReadOnlyOnce) {
    Show("Row {"
         "Box { objectName: 'a'; Accessible.role: Accessible.Button; Accessible.name: 'Welcome'; NarrateOnce "
         "{} }"
         "Box { objectName: 'b' } }");
    // The name is there for the first focus only. The third pass shows that it does not come back;
    // the visit to b makes each focus on a a new one.
    for (const char* name : {"Welcome", "", ""}) {
        Focus().TryFocus(Find("a"));
        EXPECT_EQ(QAccessible::queryAccessibleInterface(Find("a"))->text(QAccessible::Name), name);
        Focus().TryFocus(Find("b"));
    }
}

// While pictures are decoded, above all: a user who scrolls would see the pause.
TEST(Painting, WaitsForNoWorker) {
    std::atomic ended = 0;
    // Twice as many tasks as threads keep the workers busy and leave a queue. Had the fill waited
    // for a worker, at least one task would have ended by then.
    for (int i = 0; i < 2 * QThreadPool::globalInstance()->maxThreadCount(); ++i)
        QThreadPool::globalInstance()->start([&ended] {
            std::this_thread::sleep_for(100ms);
            ++ended;
        });
    QImage picture(400, 400, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::white);
    QPainter(&picture).fillRect(picture.rect(), QColor(0, 0, 0, 128));
    EXPECT_EQ(ended, 0);
    // The tasks hold a reference to the local counter, so they must be done before it goes out of
    // scope.
    QThreadPool::globalInstance()->waitForDone();
}

TEST(Blur, SpreadsThePictureAndLightensItByItsTint) {
    QImage picture(41, 41, QImage::Format_ARGB32);
    picture.fill(Qt::black);
    picture.setPixelColor(20, 20, Qt::white);
    // With radius 1 the white dot reaches its neighbour but not the corner 20 pixels away. A black
    // tint adds nothing.
    EXPECT_GT(Pryx::UI::Blurred(picture, 1, Qt::black).pixelColor(21, 20).red(), 0);
    EXPECT_EQ(Pryx::UI::Blurred(picture, 1, Qt::black).pixelColor(0, 0), QColor(Qt::black));
    // In a picture of one colour the blur changes nothing, so only the tint is measured: value +
    // tint + value × tint. Red gives 100 + 51 + 20 = 171, green stays 100, and blue would be 200 +
    // 204 + 160, which is capped at 255.
    picture.fill(QColor(100, 100, 200));
    const QColor tinted = Pryx::UI::Blurred(picture, 3, QColor(51, 0, 204)).pixelColor(5, 5); // 0.2, 0, 0.8
    EXPECT_NEAR(tinted.red(), 100 + 51 + 20, 1);
    EXPECT_EQ(tinted.green(), 100);
    EXPECT_EQ(tinted.blue(), 255);
}
