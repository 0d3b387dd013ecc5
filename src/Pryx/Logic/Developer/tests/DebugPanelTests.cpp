#include "Platform/Testing/Testing.h"
#include "Pryx/Logic/Developer/ApiVersionChoices.h"
#include "Pryx/Logic/Developer/LogSinkDebugPanel.h"
#include "Pryx/Logic/Storage/LocalStorageService.h"

using namespace Pryx;
using namespace Pryx::Logic;

namespace {
template <class Item>
QString Joined(const Ref<Ui::ObservableList<Item>>& items, const char* property) {
    QStringList texts;
    for (int i = 0; i < items->Count(); ++i)
        texts += items->At(i)->property(property).toString();
    return texts.join(' ');
}

class LogPanel : public testing::Test {
protected:
    static void Log(const char* message, const QString& category, const Value& extraData = {}) {
        Core::Logger::Current()->Log(message, category, Core::LogLevel::Information, extraData);
    }
    QString Entries() const { return Joined(panel_.FilteredLogEntries(), "message"); }
    QString Categories() const { return Joined(panel_.LogEntryCategories(), "name"); }

    const AutoLoggingDebugPanel logging_{New<Core::UsageReports>(System::MakeMachine())};
    LogSinkDebugPanel& panel_ = *logging_.Panel;
};
} // namespace

TEST_F(LogPanel, CategoriesComeAndGoWithTheirEntries) {
    Log("n1", "Network");
    Log("x", {});
    Log("a1", "Application");
    EXPECT_EQ(Categories(), "[All] [Null] Application Network");
    EXPECT_EQ(Entries(), "a1 x n1");
    panel_.SetSelectedLogEntryCategory("[Null]");
    EXPECT_EQ(Entries(), "x");

    panel_.SetSelectedLogEntryCategory("Network");
    Log("n2", "Network");
    Log("a2", "Application");
    EXPECT_EQ(Entries(), "n2 n1");
    panel_.SetMaxLogEntries(2);
    EXPECT_EQ(Entries(), "n2");
    Log("a3", "Application");
    EXPECT_EQ(Categories(), "[All] Application");
    EXPECT_EQ(Entries(), "a3 a2"); // its category has gone

    panel_.Clear();
    EXPECT_EQ(Categories() + Entries(), "[All]");
}

TEST_F(LogPanel, ExtraDataAreATree) {
    const std::pair<Value, const char*> cases[]{
        {{}, ""},
        {Values{{"a", Value()}, {"b", Values{{"c", 3}}}}, "a: [Null]|b|>c: 3|"},
        {R"({"request": {"status": 404}})", "request|>status: 404|"},
        {"plain", "(empty): plain|"},
    };
    for (const auto& [data, expected] : cases) {
        Log("entry", {}, data);
        panel_.SetSelectedLogEntry((*panel_.FilteredLogEntries())[0]);
        QString tree;
        for (const auto& node : panel_.ExtraData())
            tree += QString(node->Depth, '>') + node->Text + '|';
        EXPECT_EQ(tree, expected);
    }
}

TEST_F(LogPanel, FiguresAreFreshOnlyWhileItIsShown) {
    const Testing::FrozenClock clock;
    panel_.SetIsShown(true);
    Clock::Advance(2s);
    EXPECT_EQ(Joined(panel_.ReportProperties(), "name"), "Version CPU Usage Memory Usage");
    panel_.Clear();
    Clock::Advance(1s);
    EXPECT_EQ(panel_.ReportProperties()->Count(), 2);
    panel_.SetIsShown(false);
    panel_.Clear();
    Clock::Advance(5s);
    EXPECT_EQ(panel_.ReportProperties()->Count(), 0);
}

TEST(ApiVersions, TheChoiceForAllIsMixedWhileTheyDiffer) {
    const auto storage = New<LocalStorageService>(System::MakeMachine().Settings);
    const auto versions = New<ApiVersionChoices>(storage);
    const auto all = [&] { return versions->All()->Text() + " of " + versions->All()->Choices().join(' '); };
    ASSERT_EQ(versions->Endpoints()->Count(), 22);
    EXPECT_EQ(all(), "Config of Config v5.0 v5.1");

    (*versions->Endpoints())[0]->SetText("v5.1");
    EXPECT_EQ(all(), "(mixed) of (mixed) Config v5.0 v5.1");
    (*versions->Endpoints())[0]->SetText("Config");
    EXPECT_EQ(all(), "Config of Config v5.0 v5.1");

    versions->All()->SetText("v5.0");
    EXPECT_EQ(Joined(versions->Endpoints(), "text").count("v5.0"), 22);
    EXPECT_EQ(storage->ApiVersion("airingApiVersion"), "Config");
    versions->Clear();
    EXPECT_EQ(Joined(versions->Endpoints(), "text").count("v5.0"), 2);
    EXPECT_EQ(
        storage->ApiVersion("siteSearchApiVersion") + storage->ApiVersion("watchlistApiVersion"), "v5.0v5.0"
    );
    EXPECT_EQ(New<ApiVersionChoices>(storage)->All()->Text(), "(mixed)");
}
