#include "Pryx/Logic/Strings/tests/German.h"
#include "Pryx/Testing/ShellTest.h"
#include "Pryx/UI/Developer/GalleryPage.h"

using namespace Testing;

namespace {
class Gallery : public ShellTest {
protected:
    void SetUp() override {
        ShellTest::SetUp();
        services_.Table->Make<Pryx::UI::GalleryViewModel>();
    }

    void Open(QSize size, bool isTenFoot) {
        Window().resize(size);
        QCoreApplication::processEvents();
        const QQuickItem* stage = Show(
            QByteArray("ScaledLayout { Frame { anchors.fill: parent } isTenFoot: ") +
            (isTenFoot ? "true }" : "false }")
        );
        auto* frame = stage->findChild<Ui::Frame*>();
        frame->Navigate<Pryx::UI::GalleryPage>();
        scroller_ = frame->Content()->findChild<QQuickItem*>("Scroller");
    }

    void TearDown() override {
        ShellTest::TearDown();
        Window().resize(1000, 600);
    }

    QQuickItem* scroller_ = nullptr;
};
} // namespace

// Whoever has only arrow keys gets past every section, down to the last and back to the first.
TEST_F(Gallery, EverySectionIsReachedByArrowKeys) {
    Open({1920, 1080}, true);
    const auto walk = [this](Qt::Key key) {
        QStringList seen;
        for (int i = 0; i < 60; ++i) {
            seen += user_.Focused();
            user_.Press(key);
        }
        return seen;
    };
    const QStringList down = walk(Qt::Key_Down);
    for (const char* control : {"Play", "Films", "Language", "Data saver", "OK", "Mo"})
        EXPECT_TRUE(down.contains(control)) << control << " in " << down.join(' ').toStdString();
    EXPECT_FALSE(down.contains("Not available here"));
    EXPECT_EQ(walk(Qt::Key_Up).last(), "Details"); // beside Play
}

TEST_F(Gallery, Pictures) {
    if (!qEnvironmentVariableIsSet("PICTURES"))
        GTEST_SKIP() << "Set PICTURES to a folder.";
    struct Form {
        const char* Name;
        QSize Size;
        bool IsTenFoot;
        StringServices Strings = StringServices::Current();
    };
    const StringServices usual = StringServices::Current();
    for (const Form& form :
         {Form{"ten-foot", {1920, 1080}, true},
          Form{"desktop", {1200, 900}, false},
          Form{"small", {800, 600}, false},
          Form{"german", {1920, 1080}, true, German()}}) {
        StringServices::Use(form.Strings);
        Open(form.Size, form.IsTenFoot);
        const double step = scroller_->height() * 0.9;
        const double end = scroller_->property("contentHeight").toDouble() - scroller_->height();
        for (int part = 0; part == 0 || (part - 1) * step < end; ++part) {
            scroller_->setProperty("contentY", std::min(end, part * step));
            user_.SavePicture(QString("gallery-%1-%2").arg(form.Name).arg(part + 1));
        }
        QmlTest::TearDown();
    }
    StringServices::Use(usual);
}
