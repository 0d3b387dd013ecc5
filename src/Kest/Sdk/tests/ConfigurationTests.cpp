#include "Kest/Sdk/SdkSession.h"
#include "LocalService/Server/Server.h"
#include "Platform/Testing/CannedServer.h"
#include "Platform/Testing/Testing.h"

using namespace Kest::Sdk;
using namespace Testing;

TEST(ConfigurationDocumentTest, ReadsItsOddMembersAndItsOwnCopy) {
    const auto document = FromJson<SdkSessionConfiguration>(Json::Parse(R"({
        "services": {
            "account": {"client": {"endpoints": {"getCurrentAccount": {
                "href": "https://s/", "timeout": 2.5, "headers": {"Authorization": "Bearer {accessToken}"}
            }}}},
            "telemetry": {"extras": {
                "eventBufferConfiguration": {"batchLimit": 5},
                "qosBufferConfiguration": {"disabled": true}
            }},
            "media": {"extras": {"adPartner": "dfp", "resolutionDefaults": ["1280x720"]}},
            "adEngine": {},
            "socket": {"client": {"extras": {"supportedProtocols": ["json", "protobuf", "new"]}}}
        }
    })"));
    const auto check = [](const SdkSessionConfiguration& read) {
        const auto services = read.Services;
        const auto endpoint = services->Account->Client->Endpoints.At("getCurrentAccount");
        EXPECT_TRUE(read.CommonHeaders);
        EXPECT_EQ(endpoint->Method, "GET");
        EXPECT_EQ(endpoint->Timeout, 2500ms);
        EXPECT_TRUE(endpoint->RequiresAuthorizationHeader());
        EXPECT_FALSE(services->Socket->IsEnabled); // only when the document says so
        EXPECT_TRUE(services->AdEngine->IsEnabled);
        EXPECT_TRUE(services->Telemetry->Extras->EventBufferConfiguration->IsEnabled);
        EXPECT_FALSE(services->Telemetry->Extras->QosBufferConfiguration->IsEnabled);
        EXPECT_EQ(services->Media->Extras->AdPartner, AdPartner::Dfp);
        EXPECT_EQ(services->Media->Extras->ResolutionDefault[0], MediaResolution::Res1280X720);
        EXPECT_EQ(int(services->Socket->Client->Extras->SupportedProtocols), 3);
    };
    check(*document);
    check(*FromJson<SdkSessionConfiguration>(Json::Parse(ToJson(*document).Write())));
}

namespace {
class ConfigurationTest : public testing::Test {
protected:
    ConfigurationTest() {
        machine_.Package.Version = {1, 22, 0, 0};
        machine_.Device.SystemVersion = {10, 0, 19041, 0};
        bootstrap_.ClientId = "client";
        bootstrap_.ClientApiKey = "key";
        bootstrap_.Environment = "prod";
        domains_.Prod = server_.Url().toString(QUrl::RemovePath);
    }

    void AnswerDocument(const char* level = "warn") {
        const QByteArray headers =
            R"({"X-Client": "{SDKPlatform} {SDKVersion} {applicationVersion}", "X": "y"})";
        const QByteArray services = R"({"socket": {"client": {"endpoints": {"none": null}}}})";
        server_.Answer(
            "200 OK",
            R"({"commonHeaders": )" + headers + R"(, "services": )" + services +
                R"(, "logger": {"logLevel": ")" + level + R"("}})"
        );
    }

    Task<Ref<SdkSession>> Create() {
        return SdkSessionFactory::CreateAsync(bootstrap_, domains_, {}, {}, {}, &machine_);
    }

    CannedServer server_;
    System::Machine machine_ = System::MakeMachine();
    BootstrapConfiguration bootstrap_;
    ConfigDomains domains_;
};
} // namespace

TEST_F(ConfigurationTest, AsksUnderTheNameOfThisClient) {
    AnswerDocument();
    const auto session = RunToEnd(Create());
    EXPECT_TRUE(
        server_.Requests[0].startsWith("GET /kest-sdk/v3.0/client/microsoft/v12.5/uwp/desktop/prod.json"
                                       "?agt_appde=prod&agt_apprp=release&agt_drp=19041 HTTP")
    ) << server_.Requests[0].constData();
    EXPECT_EQ(
        session->Core.Platform.Http->DefaultHeaders.Value("X-Client"), "microsoft/uwp/desktop 12.5.1 1.22.0"
    );
}

TEST_F(ConfigurationTest, AClientThatNeedsItsPlaceFailsWhenItIsRefused) {
    struct Refusal : Object, System::ILocator {
        Task<std::optional<System::Location>> LocateAsync(CancellationToken) override {
            co_return std::nullopt;
        }
    };
    machine_.Locator = New<Refusal>();
    AnswerDocument();
    const auto session =
        RunToEnd(SdkSessionFactory::CreateAsync("client", "key", "prod", domains_, {}, &machine_));
    EXPECT_TRUE(Throws<LocationAcquisitionException>(session->Core.Platform.Geo->GetGeoLocationAsync()));
}

TEST_F(ConfigurationTest, OverridesReplacePartsOfTheAddress) {
    bootstrap_.ConfigOverrides = New<ConfigOverrides>();
    bootstrap_.ConfigOverrides->Environment = "a/../b"; // a text stays one part of the path
    AnswerDocument();
    RunToEnd(Create());
    EXPECT_TRUE(server_.Requests[0].contains("/uwp/desktop/a%2F..%2Fb.json?agt_appde=a%2F..%2Fb&"))
        << server_.Requests[0].constData();
    bootstrap_.ConfigOverrides->ConfigUrl = server_.Url("/mine").toString();
    AnswerDocument();
    RunToEnd(Create());
    EXPECT_TRUE(server_.Requests[1].startsWith("GET /mine HTTP"));
}

TEST_F(ConfigurationTest, StartsFromTheCopyWhenTheServiceFails) {
    const AlertLog alerts;
    AnswerDocument();
    RunToEnd(Create());

    server_.Answer("503 Busy", "");
    machine_.Package.Version = {1, 23, 0, 0};
    const auto updated = RunToEnd(Create()); // the copy serves the newer version under its own name
    EXPECT_EQ(
        updated->Core.Platform.Http->DefaultHeaders.Value("X-Client"), "microsoft/uwp/desktop 12.5.1 1.23.0"
    );

    AnswerDocument("loud"); // a level that nobody knows: this document must not replace the good one
    RunToEnd(Create());
    server_.Answer("200 OK", "{broken");
    RunToEnd(Create());

    server_.Answer("404 None", ""); // no such client: an old copy would hide it
    EXPECT_TRUE(Throws<Configuration::ConfigurationNotFoundException>(Create()));
}

TEST_F(ConfigurationTest, ADocumentFetchedWithOverridesIsNobodyElses) {
    bootstrap_.ConfigOverrides = New<ConfigOverrides>();
    bootstrap_.ConfigOverrides->Environment = "test";
    AnswerDocument();
    RunToEnd(Create());
    server_.Answer("503 Busy", "");
    RunToEnd(Create());
    bootstrap_.ConfigOverrides = nullptr;
    server_.Answer("503 Busy", "");
    EXPECT_TRUE(Throws<TemporarilyUnavailableException>(Create()));
}

TEST_F(ConfigurationTest, AnUnreadableCopyNeverBlocksAStart) {
    const AlertLog alerts;
    const QString file = "kest.sdk.client.prod/Sdk.Configuration.Production.v3.0.v12.5.json";
    RunToEnd(machine_.Cache->WriteAsync(file, "half a fi", {}));
    server_.Answer("503 Busy", "");
    EXPECT_TRUE(Throws<TemporarilyUnavailableException>(Create())); // not what is wrong with the copy
    AnswerDocument();
    RunToEnd(Create());
    server_.Answer("503 Busy", "");
    RunToEnd(Create());
}

TEST_F(ConfigurationTest, AStartWithoutTheNeededNamesFailsAtOnce) {
    bootstrap_.ClientApiKey = QString();
    EXPECT_TRUE(Throws<ArgumentNull>(Create()));
    EXPECT_TRUE(server_.Requests.isEmpty());
}

TEST_F(ConfigurationTest, TheLocalServiceConfiguresASession) {
    const auto service = New<LocalService::Server>();
    domains_.Prod = service->Origin();
    const auto session = RunToEnd(Create());
    EXPECT_TRUE(session->Logging->PermitAppMervoEvents);
    const auto services = session->Core.Configuration->Services;
    EXPECT_EQ(services->Token->Client->Endpoints.At("exchange")->Method, "POST");
    EXPECT_FALSE(services->Socket->Client->Endpoints.empty());
    for (const auto& [name, endpoint] : services->Socket->Client->Endpoints)
        EXPECT_EQ(endpoint->Headers.At("X-Application-Version"), "1.22.0");
}
