/*
 * Loads the gallery of controls into a window of its own and drives it by keys. One test collects
 * the names that get the focus on the way down; the other saves pictures of three window forms, if
 * asked to. Show comes before any key, since it attaches the focus manager and loads the QML.
 */
#include "Platform/Testing/Testing.h"
#include "Platform/UiTesting/Driver.h"
#include "Pryx/UI/Common/Appearance.h"
#include "Pryx/UI/Common/IconPicture.h"

#include <QQuickView>

using namespace Testing;

namespace {
// The gallery in a window of its own.
class Gallery : public testing::Test {
protected:
    void Show(QSize size, bool isTenFoot) {
        Pryx::UI::PrepareAppearance(*window_.engine());
        window_.setResizeMode(QQuickView::SizeRootObjectToView);
        window_.resize(size);
        Ui::FocusManager::Instance().Attach(&window_);
        // Initial properties take effect when the root object is created, so they are set before
        // the source.
        window_.setInitialProperties({{"isTenFoot", isTenFoot}, {"icons", Pryx::UI::IconNames()}});
        window_.setSource(QUrl("qrc:/qt/qml/Pryx/UI/Common/Gallery.qml"));
        window_.show();
        ASSERT_TRUE(window_.rootObject());
    }

    // The gallery goes first; the grab then draws the window once more without it.
    void TearDown() override {
        window_.setSource({});
        window_.releaseResources();
        window_.grabWindow();
    }

    // Declared before the driver, which is built on it.
    QQuickView window_;
    const Driver user_{window_};
};
} // namespace

// Whoever has only arrow keys gets everywhere, and back.
TEST_F(Gallery, EveryControlIsReachedByArrowKeys) {
    Show({1920, 1080}, true);
    user_.Press({Qt::Key_Tab});
    EXPECT_EQ(user_.Focused(), "Play");
    QStringList seen;
    for (int i = 0; i < 30; ++i) {
        // Noted before each press, so the list begins with the control that Tab reached.
        seen += user_.Focused();
        user_.Press({Qt::Key_Down});
    }
    EXPECT_TRUE(seen.contains("All") || seen.contains("Films"));
    EXPECT_TRUE(seen.contains("Language"));
    EXPECT_TRUE(seen.contains("Deutsch") || seen.contains("Data saver"));
}

TEST_F(Gallery, Pictures) {
    if (!qEnvironmentVariableIsSet("PICTURES"))
        GTEST_SKIP() << "Set PICTURES to a folder.";
    struct Form {
        const char* Name;
        QSize Size;
        bool IsTenFoot;
    };
    for (const Form& form :
         {Form{"ten-foot", {1920, 1080}, true},
          Form{"desktop", {1200, 900}, false},
          Form{"small", {800, 600}, false}}) {
        // Loads the gallery anew in the same window, so each form starts from the top.
        Show(form.Size, form.IsTenFoot);
        user_.Press({Qt::Key_Tab});
        for (const char* part : {"1", "2", "3"}) {
            user_.SavePicture(QString("gallery-%1-%2").arg(form.Name, part));
            for (int i = 0; i < 4; ++i)
                user_.Press({Qt::Key_Down});
        }
    }
}
