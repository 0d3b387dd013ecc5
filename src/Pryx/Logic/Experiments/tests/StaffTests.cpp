#include "Platform/System/Machine.h"
#include "Platform/Testing/CannedServer.h"
#include "Platform/Testing/Testing.h"
#include "Pryx/Core/ServiceFailures.h"
#include "Pryx/Logic/Experiments/FerrixService.h"
#include "Pryx/Logic/Experiments/PlenarService.h"
#include "Pryx/Logic/Experiments/SsoService.h"
#include "Pryx/Testing/DesignTimeSdkSessionService.h"

using namespace Pryx;
using namespace Pryx::Logic;

namespace {
struct FullVault : Object, System::ISecrets { // takes nothing long
    Task<QString> GetAsync(QString) override { co_return Kept; }
    Task<> SetAsync(QString, QString secret) override {
        if (secret.size() > 10)
            throw System::SecretFailure();
        Kept = secret;
        co_return;
    }
    Task<> RemoveAsync(QString) override { co_return; }
    Task<QByteArray> ProtectAsync(QByteArray content) override { co_return content; }
    Task<QByteArray> UnprotectAsync(QByteArray content) override { co_return content; }
    Task<> UseLateKeyAsync() override { co_return; }

    QString Kept;
};

class Staff : public testing::Test {
protected:
    Ref<SsoService> MakeSso() {
        const auto configuration = New<Config::SsoConfiguration>();
        configuration->AuthenticationUrl = server_.Url("/trust").toString();
        configuration->AuthorizationUrl = server_.Url("/saml").toString();
        const auto sso =
            New<SsoService>(SsoService::Needs{machine_.Http, machine_.Secrets, machine_.Settings, settings_});
        sso->Initialize(configuration);
        return sso;
    }

    bool LogIn(const QString& name, const QByteArray& result) {
        server_.Answer("200 OK", "<Assertion/>");
        server_.Answer("200 OK", result);
        return RunToEnd(MakeSso()->LoginAsync(name, "secret", {}));
    }

    static QByteArray ValidFor(TimeSpan span, const QByteArray& name = "kim") {
        const QByteArray expires = (Clock::Now() + span).ToText().toUtf8();
        return R"({"nameID": ")" + name + R"(", "lifetime": {"expires": ")" + expires + R"("}})";
    }

    Testing::AlertLog alerts_;
    Testing::CannedServer server_;
    System::Machine machine_ = System::MakeMachine();
    const Ref<Config::StaffSettings> settings_ = New<Config::StaffSettings>();
};
} // namespace

TEST_F(Staff, OnlyANameWithTimeLeftIsLetIn) {
    const QByteArray refused[]{
        "{}", "null", "<html>", R"({"nameID": "kim"})", ValidFor(1h, ""), ValidFor(-1s)
    };
    for (const QByteArray& result : refused)
        EXPECT_FALSE(LogIn("kim", result)) << result.toStdString();
    EXPECT_TRUE(MakeSso()->GetStoredUserName().isNull());

    server_.Requests.clear();
    server_.Answer("200 OK", "");
    EXPECT_FALSE(RunToEnd(MakeSso()->LoginAsync("kim", "secret", {})));
    EXPECT_EQ(server_.Requests.size(), 1); // nothing to authorize
}

TEST_F(Staff, TheLastSignOnHoldsUntilItExpires) {
    const Testing::FrozenClock clock;
    EXPECT_FALSE(RunToEnd(MakeSso()->TryLoginWithStoredTokenAsync({})));
    ASSERT_TRUE(LogIn("ana", ValidFor(9h)));
    ASSERT_TRUE(LogIn("kim", ValidFor(1h)));
    EXPECT_TRUE(RunToEnd(MakeSso()->TryLoginWithStoredTokenAsync({})));
    Clock::Advance(2h);
    EXPECT_FALSE(RunToEnd(MakeSso()->TryLoginWithStoredTokenAsync({})));
    EXPECT_EQ(MakeSso()->GetStoredUserName(), "kim");
}

TEST_F(Staff, ASignOnThatCannotBeStoredCountsAndKeepsTheName) {
    machine_.Secrets = New<FullVault>();
    settings_->UserNames = {"KIM"};
    EXPECT_TRUE(LogIn("kim", ValidFor(1h)));
    EXPECT_EQ(alerts_.Lines.size(), 0);
    EXPECT_TRUE(LogIn("ana", ValidFor(1h)));
    EXPECT_EQ(alerts_.Lines.size(), 1);
    EXPECT_EQ(MakeSso()->GetStoredUserName(), "ana");
    EXPECT_FALSE(RunToEnd(MakeSso()->TryLoginWithStoredTokenAsync({})));
}

TEST_F(Staff, OverrideFilesAreFoundByBrandAndEnvironment) {
    settings_->PlenarOrigin = server_.Url("").toString();
    settings_->PlenarAccessKey = "123456";
    const auto plenar = New<PlenarService>(machine_.Http, settings_);
    const auto find = [&](const char* id, const char* environment) {
        server_.Answer("200 OK", R"({"Quillon": {"prod": {"Files": [{"Id": "a"}]}, "qa": {}},
                                     "Lumra": {"prod": {"Files": [{"Id": "b"}]}}})");
        return RunToEnd(
            plenar->GetOverridesAsync(id, environment, Kest::Sdk::ConfigurationHost::Development, {})
        );
    };
    const QByteArray options = R"({"id":"a","partner":"quillon","environment":"prod","accessKey":"123456"})";
    EXPECT_EQ(
        find("a", "prod")->ConfigHost,
        settings_->PlenarOrigin + "/plenar/sdk-config/" + options.toBase64() + "/dev"
    );
    EXPECT_FALSE(find("b", "prod"));
    EXPECT_FALSE(find("a", "qa"));
    EXPECT_FALSE(find("a", "dev"));
    EXPECT_THROW(plenar->GetEnvironment(*New<PlenarConfiguration>(), "Quillon", "prod"), ArgumentFailure);

    server_.Answer("404 Not Found", "");
    EXPECT_EQ(
        RunToEnd(Settle(plenar->GetConfigurationAsync({}))).Failure->Message, "HTTP exception: NotFound"
    );
    server_.Answer("200 OK", "<html>");
    EXPECT_THROW(RunToEnd(plenar->GetConfigurationAsync({})), Core::ContentException);
}

TEST(Experiments, ChangeNothingForThoseWhoTakeNoPart) {
    const auto configuration = New<Config::Configuration>();
    configuration->Ferrix->Features = {FromJson<Config::FerrixFeatureConfiguration>(Json::Parse(
        R"({"isEnabled": true, "featureId": "any", "path": "Version", "variants": [{"variantId": "on", "value": "7"}]})"
    ))};
    const QString version = configuration->Version;
    const Testing::AlertLog alerts;
    FerrixService experiments(
        configuration, New<UI::DesignTime::DesignTimeSdkSessionService>(), New<FerrixOriginals>()
    );
    RunToEnd(experiments.TrySetupExperimentsAsync({}));
    EXPECT_TRUE(experiments.ActiveExperiments().empty() && alerts.Lines.empty());
    EXPECT_EQ(configuration->Version, version);
}
