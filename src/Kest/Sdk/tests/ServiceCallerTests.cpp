#include "Kest/Sdk/Account/AccountApi.h"
#include "Platform/Testing/CannedServer.h"
#include "Platform/Testing/Testing.h"
#include "TestAccess.h"

using namespace Kest::Sdk;
using namespace Testing;

namespace {
struct EventLog : Object, ILogSink {
    void Log(const Ref<LogEvent>& event) override {
        if (const auto mervo = event.As<MervoLogEvent>()) {
            Lines += mervo->Event.section(u':', 4);
            Events.push_back(mervo);
        }
    }

    QStringList Lines;
    std::vector<Ref<MervoLogEvent>> Events;
};

QByteArray Errors(const char* code, const char* description = "why") {
    return QByteArray(R"({"errors":[{"code":"%1","description":"%2"}]})")
        .replace("%1", code)
        .replace("%2", description);
}

class ServiceCallerTest : public testing::Test {
protected:
    ServiceCallerTest() {
        logger_->AddSink(log_);
        AddEndpoint("createAccount", "POST", "/accounts");
        AddEndpoint("getCurrentAccount", "GET", "/accounts/me");
    }

    Ref<ServiceEndpoint> AddEndpoint(const QString& name, const QString& method, const QString& href) {
        const auto endpoint = New<ServiceEndpoint>();
        endpoint->Method = method;
        endpoint->Href = server_.Url().toString(QUrl::RemovePath) + href;
        endpoint->Headers = {{"Authorization", "Bearer {accessToken}"}};
        configuration_->Endpoints[name] = endpoint;
        return endpoint;
    }

    // What the call failed with; absent when it succeeded.
    template <class T>
    Caught FailureOf(Task<T> task) {
        return RunToEnd(Settle(std::move(task))).Failure;
    }

    CannedServer server_;
    Ref<ClientConfiguration> configuration_ = New<ClientConfiguration>();
    Ref<Logger> logger_ = New<Logger>(LogLevel::Info);
    Ref<EventLog> log_ = New<EventLog>();
    Ref<ServiceCaller> caller_ = New<ServiceCaller>(
        configuration_, New<HttpStack>(System::MakeHttpClient()), New<TestAccess>(), logger_
    );
    Ref<Account::AccountApi> api_ = New<Account::AccountApi>(caller_);
};
} // namespace

TEST_F(ServiceCallerTest, GivesTheTypedAnswerAndTellsTelemetry) {
    server_.Answer(
        "200 OK", R"({"accountId":"a1","identities":[{"identityId":"i1"}]})", "X-Request-ID: r1\r\n"
    );
    const auto account = RunToEnd(api_->GetAccountAsync());
    EXPECT_EQ(account->AccountId, "a1");
    EXPECT_EQ(account->Identities[0]->IdentityId, "i1");
    EXPECT_TRUE(server_.Requests[0].startsWith("GET /accounts/me HTTP/1.1\r\n"));
    EXPECT_TRUE(server_.Requests[0].contains("Authorization: Bearer token-1\r\n"));

    EXPECT_EQ(log_->Lines, QStringList({"api:account:getAccount", "service:account:getCurrentAccount"}));
    const Ref<MervoServerData> data = log_->Events[1]->ServerData;
    EXPECT_EQ(data->RequestId, "r1");
    EXPECT_EQ(data->Path, "/accounts/me");
    EXPECT_EQ(data->StatusCode, 200);
}

TEST_F(ServiceCallerTest, MapsStatusAndReasonsToWhatTheApplicationKnows) {
    struct {
        QByteArray Status;
        QByteArray Body;
        QString Failure;
        QString Inner;
        QByteArray Headers = "";
    } cases[]{
        {"400 Bad",
         Errors("payload.fields.incorrect"),
         "Account.AttributeValidationException",
         "Account.CreateAccountBadRequestException"},
        {"400 Bad",
         Errors("payload.id-token.validation.failed"),
         "Account.InvalidTokenException",
         "Account.CreateAccountBadRequestException"},
        {"400 Bad", "{}", "UnexpectedErrorException", "Account.CreateAccountBadRequestException"},
        {"400 Bad", "<html>", "UnexpectedErrorException", "ServiceRequestException"},
        {"400 Bad",
         Errors("platform.client.upgrade.required"),
         "ClientUpgradeRequiredException",
         "ClientUpgradeRequiredException"},
        {"401 No", Errors("other"), "UnexpectedErrorException", "Account.CreateAccountUnauthorizedException"},
        {"403 No",
         "<p>blocked</p>",
         "RequestBlockedException",
         "RequestBlockedException",
         "Content-Type: text/html\r\n"},
        {"403 No",
         "<p>by a service</p>",
         "UnexpectedErrorException",
         "ServiceRequestException",
         "Content-Type: text/html\r\nx-request-ID: r\r\n"},
        {"403 No", Errors("forbidden"), "RequestTemporarilyBlockedException", "RequestBlockedException"},
        {"404 No", "", "UnexpectedErrorException", "ServiceRequestException"},
        {"429 Slow", Errors("throttled"), "TemporarilyThrottledException", "TemporarilyThrottledException"},
        {"503 Busy",
         Errors("client.unsupported-feature", "hdr"),
         "ClientUnsupportedFeatureException",
         "ClientUnsupportedFeatureException"},
        {"503 Busy",
         Errors("client.unsupported-feature", " "),
         "UnexpectedErrorException",
         "ServiceRequestException"},
        {"503 Busy", "busy", "TemporarilyUnavailableException", "ServerErrorException"},
        {"200 OK", R"({"accountId":"a1"})", "UnexpectedErrorException", "ServiceRequestException"},
        {"201 Made", "{broken", "UnexpectedErrorException", "ServiceRequestException"},
        {"201 Made", "", "UnexpectedErrorException", "ServiceRequestException"},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE((expected.Status + " " + expected.Body).constData());
        server_.Answer(expected.Status, expected.Body, expected.Headers);
        const Caught failure = FailureOf(api_->CreateAccountAsync("id", {}));
        ASSERT_TRUE(failure.As<ApiException>());
        EXPECT_EQ(failure->FullName(), "Kest.Sdk." + expected.Failure);
        EXPECT_EQ(failure->Inner->FullName(), "Kest.Sdk.Services." + expected.Inner);
    }
}
