#include "LocalService/Server/Server.h"
#include "Pryx/Logic/Startup/SentryService.h"
#include "Pryx/Testing/FakeProfiles.h"

using namespace Pryx;
using namespace Pryx::Logic;

namespace {
constexpr char Crash[] = "SIGSEGV Segmentation fault\n"
                         "/home/robin/bin/QuillonPlus(_ZN6System5StartEv+0x1f) [0x55d0c0a1]\n"
                         "/lib/libc.so.6(+0x27d68) [0x7f01]\n";

struct Reports : testing::Test {
    Reports() {
        Configuration->ClientKey = "http://public@" + QUrl(Collector->Origin()).authority() + "/19";
        Configuration->LoggingFrequency = 1;
    }

    // One run of the application.
    Ref<SentryService> Run(const QByteArray& lastCrash = {}) {
        const auto origin = New<ReportOrigin>();
        origin->Environment = "prod";
        origin->AppVersion = {1, 2, 3, 4};
        origin->Tags = Tags;
        origin->LastCrash = lastCrash;
        const auto service = New<SentryService>(SentryService::Needs{
            .Machine = New<System::Machine>(Machine),
            .Configuration = Configuration,
            .ProfileService = Profiles,
            .Origin = origin
        });
        RunToEnd(service->InitializeAsync());
        return service;
    }

    std::function<Dict<QString>()> Tags = [] { return Dict<QString>{{"DeviceModel", "Test"}}; };
    Testing::AlertLog Alerts;
    System::Machine Machine = System::MakeMachine();
    Ref<LocalService::Server> Collector = New<LocalService::Server>();
    Ref<Config::SentryConfiguration> Configuration = New<Config::SentryConfiguration>();
    Ref<FakeProfiles> Profiles = New<FakeProfiles>();
};
} // namespace

TEST_F(Reports, OfACrashSurviveADeadCollectorAndNameNobody) {
    Collector->Faults.Add(*FromJson<LocalService::Fault>(Json::Parse(R"({"where": "/api/*", "status": 503})"))
    );
    Run(Crash);
    EXPECT_TRUE(Collector->Reports.isEmpty());

    Collector->Faults.Clear();
    Run();
    Run();
    ASSERT_EQ(Collector->Reports.size(), 1) << "sent once";
    const Json event = Json::Parse(Collector->Reports[0].split('\n')[2]);
    const Json& crash = event[u"exception"][u"values"].Members()[0];
    EXPECT_EQ(crash[u"type"].ToText(), "SIGSEGV");
    EXPECT_EQ(crash[u"stacktrace"][u"frames"].Members()[1][u"function"].ToText(), "_ZN6System5StartEv");
    EXPECT_EQ(event[u"level"].ToText(), "fatal");
    EXPECT_EQ(event[u"tags"][u"DeviceModel"].ToText(), "Test");
    EXPECT_FALSE(Collector->Reports[0].contains("robin"));
}

TEST_F(Reports, HideSecrets) {
    const auto login = New<Kest::Sdk::Orchestration::Models::LoginInput>();
    login->Email = "robin@quillon.example";
    login->Password = "lantern";
    const Core::LogEntry entry{.Message = "Odd", .ExtraData = Values{{"input", login}}};
    RunToEnd(Run()->LogEventAsync(entry));
    ASSERT_EQ(Collector->Reports.size(), 1);
    const Json event = Json::Parse(Collector->Reports[0].split('\n')[2]);
    EXPECT_EQ(event[u"message"][u"formatted"].ToText(), "Odd");
    EXPECT_EQ(event[u"extra"][u"ExtraData"][u"input"][u"password"].ToText(), "***");
    EXPECT_TRUE(Collector->Reports[0].contains("instruction_addr")); // the stack
    EXPECT_FALSE(Collector->Reports[0].contains("lantern"));
}

// Each alert becomes a report: one that a report raises itself would lead to the next.
TEST_F(Reports, GoOutWithoutTagsThatCannotBeRead) {
    Tags = []() -> Dict<QString> { throw InvalidOperation("There is no display."); };
    RunToEnd(Run()->LogEventAsync({.Message = "Odd"}));
    ASSERT_EQ(Collector->Reports.size(), 1);
    EXPECT_TRUE(Collector->Reports[0].contains("Odd"));
    EXPECT_EQ(Alerts.Lines, QStringList());
}

TEST_F(Reports, AreNotMadeForEverybody) {
    const struct {
        const char* Name;
        std::function<void()> Prepare;
    } cases[] = {
        {"switched off", [&] { Configuration->IsEnabled = false; }},
        {"without a key", [&] { Configuration->ClientKey = ""; }},
        {"none of all", [&] { Configuration->LoggingFrequency = 0; }},
        {"of children",
         [&] {
             const auto run = Run();
             Profiles->Active->IsKidsModeEnabled = true;
             Profiles->ProfileUpdated.Raise();
         }},
    };
    const Config::SentryConfiguration usual = *Configuration;
    for (const auto& each : cases) {
        Fill(*Configuration, ToJson(usual));
        Configuration->ClientKey = usual.ClientKey;
        each.Prepare();
        RunToEnd(Run(Crash)->LogEventAsync({.Message = "Odd"}));
        EXPECT_TRUE(Collector->Reports.isEmpty()) << each.Name;
    }
}

// The profile that was active when it crashed counts, not the one that is active now.
TEST_F(Reports, OfACrashBeforeAChildAreNotMade) {
    const auto before = Run();
    const auto child = New<Profile>();
    child->IsKidsModeEnabled = true;
    RunToEnd(Profiles->SetActiveProfileAsync(child, {}, {}));
    Profiles->Active = New<Profile>();
    Run(Crash);
    EXPECT_TRUE(Collector->Reports.isEmpty());

    RunToEnd(Profiles->SetActiveProfileAsync(New<Profile>(), {}, {}));
    Profiles->Active->IsKidsModeEnabled = true; // while it is active
    Profiles->ProfileUpdated.Raise();
    Profiles->Active = New<Profile>();
    Run(Crash);
    EXPECT_TRUE(Collector->Reports.isEmpty());
}
