#include "Pryx/Config/StaffSettings.h"
#include "Pryx/Core/tests/LogLines.h"
#include "Pryx/Logic/Strings/StringServices.h"
#include "Pryx/Logic/Strings/tests/German.h"
#include "Pryx/Logic/Strings/tests/World.h"
#include "Pryx/Testing/DesignTimeServices.h"
#include "Pryx/Testing/ShellTest.h"
#include "Pryx/UI/Developer/TestHarnessPage.h"

#include <QScopedValueRollback>

using namespace Testing;

namespace {
class TestHarness : public ShellTest {
protected:
    void SetUp() override {
        ShellTest::SetUp();
        services_.Table->Make<TestHarnessPageViewModel>([this](auto&) { return MakeViewModel(); });
    }

    Ref<TestHarnessPageViewModel> MakeViewModel() const {
        using namespace Pryx::UI::DesignTime;
        PageNeeds page = *services_.Page;
        page.NavigationService = New<DesignTimeNavigationService>();
        const StringServices& strings = StringServices::Current();
        return New<TestHarnessPageViewModel>(TestHarnessPageViewModel::Needs{
            .Page = New<PageServices>(page),
            .Decorations = strings.Decorations,
            .Accessibility = strings.Accessibility,
            .Formatter = world_.Formatter,
            .Modals = New<DesignTimeModalService>(),
            .Images = New<Pryx::Config::CrantleConfiguration>(),
            .Staff = New<Pryx::Config::StaffSettings>(),
        });
    }

    void Open(QSize size, bool isTenFoot) {
        Window().resize(size);
        QCoreApplication::processEvents();
        const QQuickItem* stage = Show(
            QByteArray("ScaledLayout { Frame { anchors.fill: parent } isTenFoot: ") +
            (isTenFoot ? "true }" : "false }")
        );
        auto* frame = stage->findChild<Ui::Frame*>();
        frame->Navigate<Pryx::UI::TestHarnessPage>();
        scroller_ = frame->Content()->findChild<QQuickItem*>("Scroller");
    }

    void TearDown() override {
        ShellTest::TearDown();
        Window().resize(1000, 600);
    }

    Pryx::Logic::Tests::World world_;
    QQuickItem* scroller_ = nullptr;
};
} // namespace

// A user with only arrow keys gets past every section, down to the last and back to the first.
TEST_F(TestHarness, EverySectionIsReachedByArrowKeys) {
    Open({1920, 1080}, true);
    const auto walk = [this](Qt::Key key) {
        QStringList seen;
        for (int i = 0; i < 120; ++i) {
            seen += user_.Focused();
            user_.Press(key);
        }
        return seen;
    };
    const QStringList down = walk(Qt::Key_Down);
    for (const char* control :
         {"Rich text with images", "Show progress", "Long content", "Language", "Text styles", "Brand colours"
         })
        EXPECT_TRUE(down.contains(control)) << control << " in " << down.join(' ').toStdString();
    EXPECT_FALSE(down.contains("Not available here"));
    EXPECT_TRUE(walk(Qt::Key_Up).last().contains(" on ")); // a promotion
}

TEST_F(TestHarness, ReportsTheOneEventThatItKnows) {
    const auto harness = MakeViewModel();
    RunToEnd(harness->InitializeAsync());
    harness->RaiseAnalyticsEventCommand()->Execute("app:page:lumraOnboardingSuccess");
    EXPECT_TRUE(services_.Tracking->Events.empty());
    EXPECT_EQ(world_.Alerts.Lines.size(), 1);

    const QUuid before = harness->PageViewId();
    harness->RaiseAnalyticsEventCommand()->Execute("app:page:lumraOnboardingSuccess:state:Activated");
    EXPECT_EQ(services_.Tracking->Names(), QStringList{"Activated"});
    EXPECT_NE(harness->PageViewId(), before);
}

TEST_F(TestHarness, TracesValuesStatesAndFocus) {
    const QScopedValueRollback imports(Imports, QByteArray(Imports + "import Pryx.UI.Developer\n"));
    QQuickItem* page = Show(R"(Row {
        id: page
        property int count: 1
        DebugAttachedProperties.isVisualStateTrackingEnabled: true
        DebugBehavior { objectName: "trace"; name: "Count"; logValue: page.count; logActionText: "clicked" }
        DebugConverter { id: spy }
        FocusTrackingBehavior { objectName: "focus"; target: page; isEnabled: true }
        Chip { objectName: "a"; text: spy.convert(page.count); states: State { name: "on" } }
        Chip { objectName: "b" }
    })");
    Focus().TryFocus(Find("a"));
    QCoreApplication::processEvents();
    const Pryx::LogLines log;
    page->setProperty("count", 2);
    QMetaObject::invokeMethod(page->findChild<QObject*>("trace"), "execute");
    Find("a")->setState("on");
    user_.Press({Qt::Key_Right, Qt::Key_Right});
    page->findChild<QObject*>("focus")->setProperty("isEnabled", false);
    user_.Press(Qt::Key_Left);

    QStringList lines = log.Lines();
    lines.replaceInStrings("Information: ", "").sort();
    const QStringList expected{
        "Count Action clicked",
        "Count Binding updated from '1' to '2'",
        "Debug Convert value of `2` of type `int`",
        "Element Gained Focus: Chip ('b')",
        "Element Losing Focus: Chip ('a') to Chip ('b')",
        "No Focus Candidate Found: Chip ('b'), Right, Keyboard",
        "Visual State Change on Element a from '' to 'on'",
    };
    EXPECT_EQ(lines.join('\n').toStdString(), expected.join('\n').toStdString());
    EXPECT_EQ(Find("a")->property("text"), "2");
}

TEST_F(TestHarness, Pictures) {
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
            user_.SavePicture(QString("harness-%1-%2").arg(form.Name).arg(part + 1));
        }
        QmlTest::TearDown();
    }
    StringServices::Use(usual);
}
