/*
 * Drives service requests from the public API through ServiceCaller and HttpStack to a test server
 * and back. The base fixture talks to a canned server, whose answer is set before the call and
 * whose Requests hold the raw text that was sent; FaultTest points the account endpoint at a local
 * service with faults added as JSON. The tests compare what was sent, the typed answer or the
 * exception, and the telemetry events in EventLog. The last one measures how long requests hold up
 * the event loop.
 */
#include "Kest/Sdk/Account/AccountApi.h"
#include "Kest/Sdk/Token/TokenClient.h"
#include "LocalService/Server/Server.h"
#include "Platform/Testing/CannedServer.h"
#include "Platform/Testing/Testing.h"
#include "TestAccess.h"

using namespace Kest::Sdk;
using namespace Testing;

namespace {
struct EventLog : Object, ILogSink {
    void Log(const Ref<LogEvent>& event) override {
        if (const auto mervo = event.As<MervoLogEvent>()) {
            // Leaves out the first four parts between colons, so a:b:c:d:api:account:getAccount is
            // kept as api:account:getAccount.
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

    // An endpoint of the same name is replaced. The returned Ref is the one stored in the
    // configuration, so a test can still change headers, address or time limit afterwards.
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
        // Settle turns a failure into a value, so RunToEnd does not throw and the test can look at
        // the exception.
        return RunToEnd(Settle(std::move(task))).Failure;
    }

    CannedServer server_;
    Ref<ClientConfiguration> configuration_ = New<ClientConfiguration>();
    Ref<Logger> logger_ = New<Logger>(LogLevel::Info);
    Ref<EventLog> log_ = New<EventLog>();
    Ref<TestAccess> access_ = New<TestAccess>();
    // Members are initialised in the order they stand in, so configuration_, access_ and logger_
    // have to come before caller_, and caller_ before api_.
    Ref<ServiceCaller> caller_ =
        New<ServiceCaller>(configuration_, New<HttpStack>(System::MakeHttpClient()), access_, logger_);
    Ref<Account::AccountApi> api_ = New<Account::AccountApi>(caller_, nullptr);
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

    // One call leaves two events, the public method first and then the endpoint it used; the
    // request details are in the second.
    EXPECT_EQ(log_->Lines, QStringList({"api:account:getAccount", "service:account:getCurrentAccount"}));
    const Ref<MervoServerData> data = log_->Events[1]->ServerData;
    EXPECT_EQ(data->RequestId, "r1");
    EXPECT_EQ(data->Path, "/accounts/me");
    EXPECT_EQ(data->StatusCode, 200);
}

TEST_F(ServiceCallerTest, MapsStatusAndReasonsToWhatTheApplicationKnows) {
    // Failure is what the application gets, Inner is the service exception it was made from. The
    // body and headers count as well as the status: a 403 in HTML means RequestBlockedException,
    // but with an x-request-ID header it is unexpected. A 503 with client.unsupported-feature
    // needs a description that is not blank. A 200 with a readable body fails too, as this
    // operation does not accept that status.
    const struct {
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
        {"500 Broken", "", "TemporarilyUnavailableException", "ServerErrorException"},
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
        // Only the 503 with the body "busy" is transient; the 500 gives the same public exception
        // without the flag.
        EXPECT_EQ(failure->IsTransient, expected.Body == "busy"); // any other is a fault to be reported
    }
}

TEST_F(ServiceCallerTest, FillsAddressHeadersAndBody) {
    const auto endpoint = AddEndpoint("find", "POST", "/{kind}/{id}?q={query}&{unknown}");
    endpoint->Headers["X-Kind"] = "{kind}";
    endpoint->OptionalHeaders = {{"X-Country", "in {country}"}, {"X-Time", "{time}"}, {"X-Kind-2", "{kind}"}};
    // An optional header goes out only if the endpoint offers it, the operation names it and the
    // request has a value that is not blank. X-Country passes all three: the key country gives NL,
    // and the template makes it "in NL".
    static const Operation find{
        .Endpoint = "find",
        .OptionalHeaders = {{"X-Country", "country"}, {"X-Time", "time"}, {"X-None", "kind"}},
        .Answers = {Succeeds(200, 299)},
    };
    // Values are escaped and not expanded again: a/b becomes a%2Fb and stays one path segment, and
    // {query} as an id stays text. Spare headers only fill gaps, whatever the letter case, so
    // authorization yields to the endpoint's and X-Spare is sent.
    const ServiceRequest request{
        .InAddress = {{"kind", "a/b"}, {"id", "{query}"}, {"query", "x&y=ü"}},
        .InHeaders = {{"kind", "a/b"}, {"country", "NL"}, {"time", " "}},
        .Body = "text",
        .Headers = {{"x-kind", "own"}},
        .SpareHeaders = {{"authorization", "none"}, {"X-Spare", "1"}},
    };
    server_.Answer("204 Done", "");
    RunToEnd(caller_->SendAsync(find, request));
    const QByteArray sent = server_.Requests[0];
    EXPECT_TRUE(sent.startsWith("POST /a%2Fb/%7Bquery%7D?q=x%26y%3D%C3%BC&%7Bunknown%7D HTTP"))
        << sent.constData();
    EXPECT_TRUE(sent.contains("Bearer token-1\r\n") && !sent.contains("none"));
    EXPECT_TRUE(sent.contains("X-Country: in NL\r\n"));
    for (const char* missing : {"X-Time", "X-Kind-2", "X-None"}) // without a value, a wish, an offer
        EXPECT_FALSE(sent.contains(missing)) << missing;
    EXPECT_TRUE(sent.contains("x-kind: own\r\n"));
    EXPECT_TRUE(sent.contains("X-Spare: 1\r\n"));
    EXPECT_TRUE(sent.endsWith("\r\n\r\ntext"));
}

TEST_F(ServiceCallerTest, SendsNothingWithoutWhatItNeeds) {
    static const Operation unknown{.Endpoint = "unknown"};
    static const Operation open{.Endpoint = "open"};
    static const Operation openWithItsOwn{.Endpoint = "open", .Token = TokenUse::Own};
    static const Operation relative{.Endpoint = "relative"};
    AddEndpoint("open", "GET", "/")->Headers.Clear();
    // With no value for {host} the address remains relative, which ends in ArgumentFailure.
    AddEndpoint("relative", "GET", "/")->Href = "{host}/path";
    EXPECT_TRUE(Throws<KeyNotFound>(caller_->SendAsync(unknown)));
    EXPECT_TRUE(Throws<KeyNotFound>(caller_->SendAsync(open))); // nowhere to put the access token
    // TokenUse::Own is no way round this: without the Authorization header the body stays unsent.
    EXPECT_TRUE(Throws<KeyNotFound>(caller_->SendAsync(openWithItsOwn, {.Body = "password"})));
    EXPECT_TRUE(Throws<ArgumentFailure>(caller_->SendAsync(relative)));
    EXPECT_TRUE(Throws<ArgumentNull>(api_->CreateAccountAsync(QString(), {})));
    EXPECT_TRUE(server_.Requests.isEmpty());
}

TEST_F(ServiceCallerTest, TakesTheTokenThatTheOperationWants) {
    static const Operation stored{
        .Endpoint = "any", .Token = TokenUse::Stored, .Answers = {GivesListOf<Account::Identity>(200)}
    };
    static const Operation asConfigured{
        .Endpoint = "any", .Token = TokenUse::AsConfigured, .Answers = {Succeeds(200)}
    };
    const auto endpoint = AddEndpoint("any", "GET", "/");
    QByteArray longList = R"([{"identityId":"first"})"; // long enough for a worker
    for (int i = 0; i < 2000; ++i)
        longList += R"(,{"identityId":"other"})";

    server_.Answer("200 OK", longList + "]");
    EXPECT_EQ(RunToEnd(caller_->SendAsync(stored)).AsListOf<Account::Identity>()[0]->IdentityId, "first");
    // From here on no token is available. TokenUse::Stored still sends, just without the
    // Authorization header; AsConfigured fails as long as the endpoint's header asks for
    // {accessToken}, and sends once that header is gone. So three requests reach the server, and
    // the refused call is not among them.
    access_->Token = nullptr;
    server_.Answer("200 OK", longList); // the end is missing
    EXPECT_TRUE(Throws<Services::ServiceRequestException>(caller_->SendAsync(stored)));
    EXPECT_TRUE(Throws<ArgumentNull>(caller_->SendAsync(asConfigured)));
    endpoint->Headers.Clear();
    server_.Answer("200 OK", "");
    RunToEnd(caller_->SendAsync(asConfigured));

    const char* header = "Authorization";
    EXPECT_TRUE(server_.Requests[0].contains(header));
    EXPECT_FALSE(server_.Requests[1].contains(header));
    EXPECT_FALSE(server_.Requests[2].contains(header));
}

TEST_F(ServiceCallerTest, WhoWantsOnlyTheHeadersHasTimeForTheBody) {
    const auto http = New<HttpStack>(System::MakeHttpClient());
    // Promises four bytes and sends two, so the body never gets complete and a time limit or a
    // cancellation has to end the wait.
    server_.AnswerRaw("HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\nab");
    // Until::Headers makes the 50 ms count up to the headers only. The last call of this test
    // leaves it out and runs into the limit.
    const auto response =
        RunToEnd(http->RequestAsync({.Url = server_.Url()}, 50ms, {}, {}, System::Until::Headers));
    EXPECT_EQ(response->Status, 200);
    const CancellationSource patience;
    patience.CancelAfter(100ms);
    EXPECT_TRUE(Throws<Cancelled>(response->Body(patience.Token()))); // the limit of the request is long over
    EXPECT_TRUE(Throws<Services::NetworkTimeoutException>(http->RequestAsync({.Url = server_.Url()}, 50ms)));
}

TEST_F(ServiceCallerTest, CancellingReachesTheCallerAsSuch) {
    const CancellationSource source;
    source.CancelAfter(20ms);
    EXPECT_TRUE(Throws<Cancelled>(api_->GetAccountAsync(source.Token()))); // the server stays silent
    EXPECT_EQ(log_->Lines, QStringList({"api:account:getAccount", "service:account:getCurrentAccount"}));
    // A cancelled call still gets its service event, as a ServiceError, though the caller sees
    // Cancelled and not an ApiException.
    EXPECT_EQ(log_->Events[1]->Kind, MervoKind::ServiceError);
}

// ---- Against the local service with its faults on

namespace {
class FaultTest : public ServiceCallerTest {
protected:
    FaultTest() {
        // Gives the Authorization header back as the account id, so a test can read from the
        // answer which token arrived.
        service_->Routes.Add(
            {.Method = "GET", .Path = "/accounts/me"},
            [](const LocalService::Request& request) {
                const QString token = QString::fromLatin1(request.Headers.Value("Authorization"));
                return LocalService::Fields({{"accountId", token}});
            }
        );
        // The base constructor used its own AddEndpoint, which is not virtual, so its entry still
        // leads to server_. This call overwrites it with the address of service_.
        AddEndpoint("getCurrentAccount", "GET", "/accounts/me");
    }

    Ref<ServiceEndpoint> AddEndpoint(const QString& name, const QString& method, const QString& href) {
        const auto endpoint = ServiceCallerTest::AddEndpoint(name, method, href);
        endpoint->Href = service_->Url(href).toString();
        endpoint->Timeout = 20s;
        return endpoint;
    }

    void AddFault(const char* fault) {
        service_->Faults.Add(*FromJson<LocalService::Fault>(Json::Parse(fault)));
    }

    std::chrono::nanoseconds LongestTurn();

    Ref<LocalService::Server> service_ = New<LocalService::Server>();
};
} // namespace

TEST_F(FaultTest, EachFaultIsTheFailureThatTheApplicationExpects) {
    // A 401 with auth.expired is reported and not answered with a new token, unlike
    // auth.invalidated in the next test. Reasons hold the code that the service sent and stay
    // empty where none came, as with a dropped connection or a broken body.
    const struct {
        const char* Fault;
        QString Name;
        QString Case;
        quint32 Code;
        QStringList Reasons;
        QString Inner;
    } cases[]{
        {R"({"delay":5})",
         "NetworkConnectionException",
         "networkConnectionError",
         0x80040004,
         {},
         "NetworkTimeoutException"},
        {R"({"drop":true})",
         "NetworkConnectionException",
         "networkConnectionError",
         0x80040004,
         {},
         "NetworkException"},
        {R"({"status":401,"code":"access-token.invalid","description":"auth.expired"})",
         "UnexpectedErrorException",
         "unexpectedError",
         0x80040005,
         {"access-token.invalid"},
         "EdgeUnauthorizedException"},
        {R"({"status":403,"code":"forbidden"})",
         "RequestTemporarilyBlockedException",
         "requestTemporarilyBlocked",
         0x80040006,
         {"forbidden"},
         "RequestBlockedException"},
        {R"({"status":404,"code":"account.not.found"})",
         "Account.AccountNotFoundException",
         "accountNotFound",
         0x80040054,
         {"account.not.found"},
         "Account.GetCurrentAccountNotFoundException"},
        {R"({"status":429,"code":"throttled"})",
         "TemporarilyThrottledException",
         "throttled",
         0x80040006,
         {"throttled"},
         "TemporarilyThrottledException"},
        {R"({"status":503})",
         "TemporarilyUnavailableException",
         "temporarilyUnavailable",
         0x80040003,
         {},
         "ServerErrorException"},
        {R"({"broken":true})",
         "UnexpectedErrorException",
         "unexpectedError",
         0x80040005,
         {},
         "ServiceRequestException"},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.Inner.toStdString());
        service_->Faults.Clear();
        AddFault(expected.Fault);
        // The delay has to outlast the limit, so that case alone gets 200 ms; the others keep 20
        // s, so that a slow machine does not turn them into timeouts.
        configuration_->Endpoints["getCurrentAccount"]->Timeout =
            expected.Inner == "NetworkTimeoutException" ? 200ms : 20s;
        const Caught failure = FailureOf(api_->GetAccountAsync());
        ASSERT_TRUE(failure.As<ApiException>());
        EXPECT_EQ(failure->FullName(), "Kest.Sdk." + expected.Name);
        EXPECT_EQ(failure.As<ApiException>()->Case, expected.Case);
        EXPECT_EQ(failure->Code, expected.Code);
        EXPECT_EQ(failure->Inner->FullName(), "Kest.Sdk.Services." + expected.Inner);
        QStringList reasons;
        if (const auto* service = failure.As<ServiceException>())
            for (const Ref<ErrorReason>& reason : service->Reasons)
                reasons += reason->Code;
        EXPECT_EQ(reasons, expected.Reasons);
    }
}

TEST_F(FaultTest, ATokenThatTheEdgeRejectsIsRenewedOnce) {
    // With times set to 1 the fault hits the first request only. The caller gets a new token and
    // asks again, and the echoed header shows token-2.
    AddFault(R"({"status":401,"code":"access-token.invalid","description":"auth.invalidated","times":1})");
    EXPECT_EQ(RunToEnd(api_->GetAccountAsync())->AccountId, "Bearer token-2");
}

TEST_F(FaultTest, ExchangesAGrantForAnAccessToken) {
    const auto configuration = New<TokenClientConfiguration>();
    const auto endpoint = New<ServiceEndpoint>();
    endpoint->Method = "POST";
    endpoint->Href = server_.Url("/token").toString();
    endpoint->Headers = {{"Authorization", "Bearer {apiKey}"}};
    configuration->Endpoints["exchange"] = endpoint;
    configuration->Extras->PlatformId = "desktop";
    const auto client =
        New<TokenClient>(configuration, New<HttpStack>(System::MakeHttpClient()), logger_, "key");

    const QByteArray token =
        R"({"access_token":"a","refresh_token":"r","expires_in":3600,"region":"us","issued_at":null})";
    // issued_at is cut out for this answer, so its absence must do no harm. The header says EU and
    // the body us: the header wins.
    server_.Answer(
        "200 OK", QByteArray(token).replace(R"(,"issued_at":null)", ""), "X-KESTTECH-REGION: EU\r\n"
    );
    // The grant goes into the form as it is, with + and = not percent-encoded. That is why the
    // values at the end, with & or a line break, have to be refused: they would add a field or a
    // line.
    TokenRequest request = RefreshGrant("a+b=");
    request.Location = GeoLocation{52.5, 4};
    const auto context = RunToEnd(client->ExchangeAsync(request));
    EXPECT_TRUE(server_.Requests[0].contains("Bearer key\r\n"));
    EXPECT_TRUE(server_.Requests[0].endsWith(
        "\r\n\r\ngrant_type=refresh_token&refresh_token=a+b=&longitude=4&latitude=52.5&platform=desktop"
    ));
    EXPECT_EQ(context->Token, "a");
    EXPECT_EQ(context->Region, "EU");
    EXPECT_EQ(context->ExpiresIn, 1h);
    EXPECT_TRUE(context->HasCorrectDeviceId);

    server_.Answer("400 Bad", R"({"error":"invalid_grant","error_description":"expired-token"})");
    const Caught refused = FailureOf(client->ExchangeAsync(RefreshGrant("r")));
    const auto* reason = refused.As<Services::Token::TokenExchangeBadRequestException>();
    ASSERT_TRUE(reason);
    EXPECT_TRUE(reason->HasReason(u"invalid_grant", u"expired-token"));
    EXPECT_EQ(log_->Lines, QStringList({"service:token:exchange", "service:token:exchange"}));

    for (const char* forged : {"a&grant_type=other", "a\r\nb"})
        EXPECT_TRUE(FailureOf(client->ExchangeAsync(RefreshGrant(forged))).As<ArgumentFailure>());
    EXPECT_EQ(server_.Requests.size(), 2);
}

// 1,000 requests, 8 at a time. The processor time of the thread counts, because others use this machine too.
// The longest turn of the event loop, in processor time, while eight callers ask a thousand times.
std::chrono::nanoseconds FaultTest::LongestTurn() {
    // Counts the time this thread spends computing; waiting for the network or for other processes
    // is not in it.
    const auto processorTime = [] {
        timespec now{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
        return std::chrono::seconds(now.tv_sec) + std::chrono::nanoseconds(now.tv_nsec);
    };
    std::chrono::nanoseconds longest{};
    bool ended = false;
    const auto watch = Async([&]() -> Task<> {
        while (!ended) {
            // Taken anew in each round, so a span runs from one resumption to the next and not
            // over the whole run.
            const auto begun = processorTime();
            co_await NextTurn();
            longest = std::max(longest, processorTime() - begun);
        }
    });
    const auto ask = [this](int count) -> Task<> {
        for (int i = 0; i < count; ++i)
            co_await api_->GetAccountAsync();
    };
    std::vector<AnyTask> askers;
    for (int i = 0; i < 8; ++i)
        askers.push_back(Async(caller_.Get(), ask, 125));
    RunToEnd(WhenAll(askers));
    // The watch holds references to ended and longest. It must be told to stop and then awaited,
    // or it would run on with locals that are gone.
    ended = true;
    RunToEnd(watch);
    return longest;
}

TEST_F(FaultTest, ManyRequestsLeaveTheEventLoopFree) {
    // A busy machine lengthens a turn now and then, a fault lengthens it every time.
    auto longest = LongestTurn();
    // Up to five measurements, of which the smallest counts; the first below 10 ms ends the loop.
    for (int i = 0; i < 4 && longest >= 10ms; ++i)
        longest = std::min(longest, LongestTurn());
    EXPECT_LT(longest, __has_feature(address_sanitizer) ? 250ms : 10ms);
    if (qEnvironmentVariableIsSet("FIGURES"))
        qInfo("longest turn %.2f ms", longest.count() / 1e6);
}
