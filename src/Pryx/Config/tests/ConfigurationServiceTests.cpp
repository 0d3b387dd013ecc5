#include "LocalService/Server/Server.h"
#include "Platform/Testing/CannedServer.h"
#include "Platform/Testing/Testing.h"
#include "Pryx/Config/AccountConfiguration.h"
#include "Pryx/Config/AnalyticsConfiguration.h"
#include "Pryx/Config/ConfigurationService.h"
#include "Pryx/Config/ContentConfiguration.h"
#include "Pryx/Config/CrantleConfiguration.h"
#include "Pryx/Config/DictionaryConfiguration.h"
#include "Pryx/Config/FeatureConfiguration.h"
#include "Pryx/Config/MediaConfiguration.h"
#include "Pryx/Config/PlaybackConfiguration.h"
#include "Pryx/Config/QueryConfiguration.h"
#include "Pryx/Core/Logger.h"
#include "Pryx/Core/ServiceFailures.h"

using namespace Pryx;
using namespace Pryx::Config;
using namespace Testing;

namespace {
struct WarningSink : Object, Core::ILogSink {
    QStringList Lines;

    int MaxLogEntries() const override { return -1; }
    void SetMaxLogEntries(int) override {}
    void ProcessLogEntry(const Core::LogEntry& entry) override {
        if (entry.Level == Core::LogLevel::Warning)
            Lines += entry.Message;
    }
    void ProcessReportProperty(const Core::ReportProperty&) override {}
    void Clear() override { Lines.clear(); }
};

class ConfigurationServiceTest : public testing::Test {
protected:
    ConfigurationServiceTest() { Core::Logger::Current()->AddSink(warnings_); }
    ~ConfigurationServiceTest() override { Core::Logger::Current()->RemoveSink(warnings_); }

    // Each is like a new start of the application on the same machine.
    Ref<IConfigurationService> Start() { return Start(server_.Url()); }

    Ref<IConfigurationService> Start(const QUrl& service) {
        Deployment deployment = ReadDeployment();
        deployment.Settings->ConfigScheme = "http";
        deployment.Settings->ConfigDomain = service.authority();
        deployment.Add(further_);
        return MakeConfigurationService(machine_, deployment);
    }

    void Refuse(int times) {
        while (times-- > 0)
            server_.Answer("404 Not Found", "");
    }

    // Nobody waits for the copy to be written.
    QString NameOfCopy(const char* form = "config", const char* environment = "prod") const {
        const QString service = server_.Url().authority().replace(':', '-');
        return QStringLiteral("%1-%2-%3-v1.22.json").arg(form, service, environment);
    }

    void WaitForCopy(const char* form = "config", const char* environment = "prod") {
        const QString name = NameOfCopy(form, environment);
        const auto isThere = [&] { return RunToEnd(machine_.Cache->ListAsync()).contains(name); };
        for (int i = 0; i < 500 && !isThere(); ++i)
            RunToEnd(Delay(10ms));
        ASSERT_TRUE(isThere());
    }

    static QString PlayerName(const Ref<Configuration>& configuration) {
        return configuration->Media->Conviva->PlayerName;
    }

    System::Machine machine_ = System::MakeMachine();
    Json further_; // another deployment file
    CannedServer server_;
    AlertLog alerts_;
    Ref<WarningSink> warnings_ = New<WarningSink>();
};

const QByteArray Named =
    R"({"media": {"conviva": {"playerName": "served"}}, "sdk": {"apiKey": "served-key"}})";
} // namespace

TEST_F(ConfigurationServiceTest, LoadsTheDocumentOnceAndKeepsACopyForTheNextStart) {
    server_.Answer("200 OK", Named);
    const auto service = Start();
    const auto first = service->GetConfigurationAsync();
    const auto second = service->GetConfigurationAsync(); // joins the one under way
    EXPECT_EQ(PlayerName(RunToEnd(first)), "served");
    EXPECT_EQ(RunToEnd(first), RunToEnd(second));
    EXPECT_EQ(RunToEnd(service->GetConfigurationAsync()), RunToEnd(first));
    ASSERT_EQ(server_.Requests.size(), 1);
    EXPECT_TRUE(server_.Requests[0].startsWith("GET /configs/v2.0/quenda/uwp/v1.22/os/desktop/prod.json "));
    WaitForCopy();
    EXPECT_EQ(alerts_.Lines, QStringList());

    Refuse(1);
    machine_.Secrets = nullptr; // the keyring may be locked
    EXPECT_EQ(PlayerName(RunToEnd(Start()->GetConfigurationAsync())), "served");
    ASSERT_EQ(alerts_.Lines.size(), 1);
    EXPECT_TRUE(alerts_.Lines[0].startsWith("Configuration source 'remote' failed."));
    EXPECT_TRUE(alerts_.Lines[0].contains("HTTP exception: NotFound"));

    Refuse(2); // the copy is not that of another service, as after a change of the deployment
    QUrl other = server_.Url();
    other.setHost("localhost");
    EXPECT_TRUE(Throws<Core::UnexpectedServiceException>(Start(other)->GetConfigurationAsync()));
}

TEST_F(ConfigurationServiceTest, TheCopyHasTheKeysOfItsDocumentAndNothingOfTheDeployment) {
    server_.Answer("200 OK", Named);
    RunToEnd(Start()->GetConfigurationAsync());
    WaitForCopy();
    further_ = Json::Parse(R"({"configuration": {"media": {"userAgent": "changed"}}})");
    Refuse(1);
    const auto fromCopy = RunToEnd(Start()->GetConfigurationAsync());
    EXPECT_EQ(GetPath(*fromCopy, "sdk.apiKey").ToText(), "served-key");
    EXPECT_EQ(fromCopy->Media->UserAgent, "changed");
}

TEST_F(ConfigurationServiceTest, ThereIsNoneUntilTheServiceHasAnsweredOnce) {
    Refuse(2);
    const auto service = Start();
    EXPECT_TRUE(Throws<Core::UnexpectedServiceException>(service->GetConfigurationAsync()));
    EXPECT_EQ(server_.Requests.size(), 2);
    server_.Answer("200 OK", Named);
    EXPECT_EQ(PlayerName(RunToEnd(service->GetConfigurationAsync())), "served");
}

TEST_F(ConfigurationServiceTest, LeavesTheConfigurationInPlaceWhenTheNextOneCannotBeRead) {
    server_.Answer("200 OK", Named);
    const auto service = Start();
    const auto before = RunToEnd(service->GetConfigurationAsync());
    WaitForCopy();
    RunToEnd(machine_.Cache->DeleteAsync(NameOfCopy()));
    server_.Answer("200 OK", R"({"media": {"qos": {"isEnabled": "often"}}})");
    server_.Answer("200 OK", R"({"media":)");
    EXPECT_EQ(RunToEnd(service->GetConfigurationAsync(true)), before);
    EXPECT_EQ(warnings_->Lines.filter("'isEnabled' in 'qos' in 'media'").size(), 1);
    EXPECT_EQ(server_.Requests.size(), 3);
}

namespace {
struct LimitedConfiguration : Configuration, ITimeToLive {};

// Each document has the given time to live, until there are no more.
class LimitedSource : public Object, public IConfigurationSourceAndCache {
public:
    explicit LimitedSource(std::optional<TimeSpan> ttl = {}, int documents = 0)
        : ttl_(ttl),
          documents_(documents) {}

    QString Name() const override { return "limited"; }
    Result GetConfigurationAsync(QString, CancellationToken) override {
        if (Loads == documents_)
            throw Core::ContentException("No more.");
        ++Loads;
        const auto configuration = New<LimitedConfiguration>();
        configuration->Ttl = ttl_;
        co_return LoadedConfiguration{configuration, "{}"};
    }
    Task<> SaveConfigurationAsync(QByteArray, QString, CancellationToken) override { co_return; }

    int Loads = 0;

private:
    std::optional<TimeSpan> ttl_;
    int documents_;
};
} // namespace

TEST_F(ConfigurationServiceTest, ADocumentCountsAsLongAsItSays) {
    const struct {
        std::optional<TimeSpan> Ttl;
        TimeSpan Between;
        int Loads;
    } cases[]{
        {std::nullopt, 0s, 3},
        {0s, 0s, 3},
        {1min, 29s, 1},
        {1min, 30s, 2},
        {1min, 1min, 3},
        {Forever, 1000h, 1},
    };
    const FrozenClock clock;
    for (const auto& [ttl, between, loads] : cases) {
        const auto remote = New<LimitedSource>(ttl, 3);
        const auto service =
            New<ConfigurationService>(machine_.Settings, ReadDeployment(), remote, New<LimitedSource>());
        Ref<Configuration> last;
        for (int call = 0; call < 3; ++call) {
            last = RunToEnd(service->GetConfigurationAsync(false, {}));
            Clock::Advance(between);
        }
        EXPECT_EQ(remote->Loads, loads) << (ttl ? ttl->count() : -1) << " after " << between.count();
        if (loads == 3) // none is left: the last one stays
            EXPECT_EQ(RunToEnd(service->GetConfigurationAsync(false, {})), last);
    }
}

TEST_F(ConfigurationServiceTest, LoadsTheDocumentOfTheChosenEnvironmentAndDevice) {
    System::DeviceFamily& family = System::Machine::Current().Device.Family;
    const auto before = std::exchange(family, System::DeviceFamily::TenFoot);
    const auto service = Start();
    family = before;
    EXPECT_EQ(service->Environment(), "prod");
    const auto abandoned = service->GetConfigurationAsync(); // still under way when the environment changes
    service->SetEnvironment("qa");
    server_.Answer("200 OK", Named);
    server_.Answer("200 OK", Named);
    const auto chosen = RunToEnd(service->GetConfigurationAsync());
    RunToEnd(abandoned);
    EXPECT_EQ(RunToEnd(service->GetConfigurationAsync()), chosen);
    ASSERT_EQ(server_.Requests.size(), 2);
    EXPECT_TRUE(server_.Requests.join().contains("/os/xbox/qa.json"));
    WaitForCopy("config-xbox", "qa");
}

TEST_F(ConfigurationServiceTest, EndsAtOnceWhenCancelled) {
    const auto service = Start();
    const CancellationSource page;
    const auto loading = service->GetConfigurationAsync(false, page.Token());
    page.Cancel();
    EXPECT_TRUE(Throws<Cancelled>(loading));
    EXPECT_EQ(alerts_.Lines, QStringList());
    EXPECT_EQ(warnings_->Lines, QStringList());
}

TEST_F(ConfigurationServiceTest, FindsTheDocumentOfTheLocalService) {
    const auto service = New<LocalService::Server>();
    RunToEnd(Start(service->Url())->GetConfigurationAsync());
    EXPECT_EQ(alerts_.Lines, QStringList());
    EXPECT_EQ(warnings_->Lines, QStringList());
}

TEST(ConfigurationAddress, FillsItsTemplate) {
    RemoteConfigurationBuilder remote{.Domain = "host.example", .Platform = "xbox"};
    const QUrl expected("https://host.example/configs/v1.0/app/uwp/v1.0/os/xbox/qa.json");
    EXPECT_EQ(remote.BuildRemoteConfigurationUri("qa"), expected);
    EXPECT_EQ(
        remote.BuildRemoteConfigurationUri("qa/../x?y").path(),
        "/configs/v1.0/app/uwp/v1.0/os/xbox/qa/../x?y.json"
    );
    remote.Domain = "";
    EXPECT_THROW(remote.BuildRemoteConfigurationUri("qa"), ArgumentFailure);
    LocalhostConfigurationBuilder localhost;
    localhost.BaseUriFormat = "{scheme}://{Domain}/{ENVIRONMENT}.json";
    localhost.Domain = "127.0.0.1:8080";
    EXPECT_EQ(localhost.BuildRemoteConfigurationUri("qa"), QUrl("http://127.0.0.1:8080/qa.json"));
    const LocalConfigurationBuilder local{.Path = "cache/", .Filename = "app"};
    EXPECT_EQ(local.BuildLocalConfigurationPath("prod"), "cache/app-prod-v1.0.json");
}
