#include "ApplicationTest.h"
#include "Pryx/Core/Logger.h"
#include "Pryx/Core/UI/ApplicationService.h"
#include "Pryx/Logic/Navigation/NavigationService.h"
#include "Pryx/Logic/Tracking/TrackingService.h"

using namespace Pryx;

namespace {
struct Reports : Object, Core::ILogSink {
    int MaxLogEntries() const override { return -1; }
    void SetMaxLogEntries(int) override {}
    void ProcessReportProperty(const Core::ReportProperty&) override {}
    void Clear() override {}
    void ProcessLogEntry(const Core::LogEntry& entry) override {
        if (entry.Category == "Tracking")
            Text += entry.Message + ": " + entry.ExtraData.ToText() + '\n';
    }

    QString Text;
};

class ReportTest : public ApplicationTest {
protected:
    ReportTest() { Core::Logger::Current()->AddSink(reports_); }
    ~ReportTest() override { Core::Logger::Current()->RemoveSink(reports_); }

    Ref<Reports> reports_ = New<Reports>();
};
} // namespace

TEST_F(ReportTest, SayOnWhichPageAndInWhichBuildTheyWereMade) {
    Start();
    const auto services = Core::UI::ApplicationService::Current();
    const auto navigation = services->Resolve<Logic::INavigationService>();
    ASSERT_TRUE(Testing::Driver::WaitUntil([&] {
        return navigation->GetCurrentPage() == Logic::NavigationPage::HomePage;
    }));
    services->Resolve<Logic::ITrackingService>()->TrackEvent("app:startup:state:AppLaunchCompleted", {});
    ASSERT_TRUE(Testing::Driver::WaitUntil([&] { return reports_->Text.contains("currentPage: HomePage"); }));
    for (const char* part :
         {"AppLaunchCompleted", "-release-build-in-", "currentPage: HomePage", "windows_desktop"})
        EXPECT_TRUE(reports_->Text.contains(part)) << reports_->Text.toStdString();
    EXPECT_FALSE(alerts_.Lines.join(' ').contains("Variable")) << alerts_.Lines.join('\n').toStdString();
}

TEST_F(ReportTest, TellWhatUsersSeeOfHomeAndWhatTheyChoose) {
    const auto tell = [this](const char* event) {
        return Testing::Driver::WaitUntil([&] { return reports_->Text.contains(event); });
    };
    Start();
    EXPECT_TRUE(tell("app:page:home:state:Activated"));
    EXPECT_TRUE(tell("app:page:home:state:ContainerViewed")) << reports_->Text.toStdString();
    ASSERT_TRUE(Shows("New this month"));
    user_->Press({Qt::Key_Down, Qt::Key_Down, Qt::Key_Return});
    EXPECT_TRUE(tell("app:page:home:interaction:AssetClicked")) << reports_->Text.toStdString();
}
