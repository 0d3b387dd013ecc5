/*
 * Checks the local server from outside: its configuration documents, its tokens, the form of its
 * refusals, bad input, faults set on request and the order of answers. Each test makes its own
 * Client, whose Server member gives the addresses to ask. Bare TCP sockets serve where the bytes
 * themselves matter, as for broken requests or two requests on one connection.
 */
#include "Client.h"

#include <QNetworkInterface>
#include <QTcpSocket>

using namespace LocalService;

static const QString clientDocument =
    "/kest-sdk/v3.0/quillon/microsoft/v12.5/uwp/desktop/prod.json?agt_appde=prod";

TEST(ServerTest, TellsTheClientWhereEverythingIs) {
    const Client client;
    EXPECT_EQ(client.Send("GET", "/configs/v2.0/quenda/uwp/v1.22/os/desktop/prod.json").Status, 200);

    const Json services = client.Send("GET", clientDocument).Content[u"services"];
    EXPECT_EQ(services.Members().size(), 16);
    for (const Json& service : services.Members())
        EXPECT_EQ(At(service, "client.endpoints").GetKind(), Json::Kind::Object)
            << service.Name.toStdString();
    const Json& exchange = At(services, "token.client.endpoints.exchange");
    EXPECT_EQ(exchange[u"href"].ToText(), client.Server->Origin() + "/token");
    EXPECT_EQ(At(exchange, "headers.Authorization").ToText(), "Bearer {apiKey}");
}

TEST(ServerTest, IsFoundWhereItWasWhenItIsStartedAgain) {
    // The temporary client is gone at the end of this statement, and only its port number is kept.
    const quint16 port = Client().Server->Url({}).port();
    const auto addresses = [port] {
        // Each call starts a client on that port and ends it before returning, so the second call
        // is a restart.
        const Client client({.Port = port});
        return client.Server->Socket.Url().toString() + ' ' + client.Server->SecureOrigin();
    };
    const QString before = addresses();
    EXPECT_EQ(addresses(), before);
}

// The device proves itself step by step: its assertion buys a refresh token, that buys an access
// token, and the session found with it must name the device that was registered.
TEST(ServerTest, RegistersADeviceAndExchangesItsGrant) {
    const Client client;
    const Json sdk = client.Ask("registerDevice", Json::Object(), "key").Content[u"sdk"];
    const QString form = "grant_type=urn:ietf:params:oauth:grant-type:token-exchange"
                         "&subject_token_type=urn:kesttech:params:oauth:token-type:device&subject_token=";
    const QString assertion = At(sdk, "grant.device.assertion").ToText();
    const Json tokens = client.Send("POST", "/token", (form + assertion).toLatin1(), "key").Content;
    const QString refresh = "grant_type=refresh_token&refresh_token=" + tokens[u"refresh_token"].ToText();
    const Json renewed = client.Send("POST", "/token", refresh.toLatin1(), "key").Content;

    const Json session = client.Ask("activeSession", {}, renewed[u"access_token"].ToText()).Content;
    EXPECT_EQ(TextAt(session, "device.id"), TextAt(sdk, "session.device.id"));
    EXPECT_TRUE(session[u"inSupportedLocation"].ToBool());
}

TEST(ServerTest, RefusesInTheFormOfEachAddress) {
    const Client client;
    // A lifetime of minus one second makes the token expired from the start, without any waiting.
    const QString expired = client.Server->Tokens().Issue(TokenKind::Access, {}, -1s);
    struct Case {
        Reply Reply;
        int Status;
        const char* Code;
    };
    // The requests are sent while this table is filled, from top to bottom; the loop below only
    // compares. A login without any fields answers 200 and carries the refusal in the body, while
    // a bad token gives 401.
    const Case cases[] = {
        {client.Send("GET", "/nowhere"), 404, "not-found"},
        {client.Send("GET", "/token"), 405, "method.not-allowed"},
        {client.Send("GET", "/account", {}, client.Register()), 403, "account.required"},
        {client.Ask("activeSession", {}, "wrong"), 401, "access-token.invalid"},
        {client.Ask("activeSession", {}, expired), 401, "access-token.invalid"},
        {client.Ask("activeSession", {}, ""), 401, "access-token.invalid"},
        {client.Ask("login", {}, client.Register()), 200, "request.invalid"},
        {client.Send("POST", "/token", "grant_type=refresh_token&refresh_token=x", "key"),
         400,
         "invalid_grant"},
        {client.Send("POST", "/token", "grant_type=other", "key"), 400, "unsupported_grant_type"},
        {client.Send("POST", "/token", "grant_type=other"), 401, "invalid_client"},
        {client.Send("GET", "/identity"), 401, "idp.error.auth.missing"},
    };
    for (const Case& refused : cases) {
        EXPECT_EQ(refused.Reply.Status, refused.Status) << refused.Reply.Body.toStdString();
        EXPECT_EQ(client.Code(refused.Reply), refused.Code) << refused.Reply.Body.toStdString();
    }
}

TEST(ServerTest, SurvivesMalformedRequestsAndListensHereOnly) {
    const Client client;
    const quint16 port = client.Server->Url().port();
    // Requests that are empty or lack a path, a body that is no JSON, a negative length, an
    // encoded path upwards, 200,000 bytes without a line end, and a header that breaks off.
    for (const QByteArray& bytes : {
             QByteArray("\r\n\r\n"),
             QByteArray("GET\r\n\r\n"),
             QByteArray("POST /graph HTTP/1.1\r\nContent-Length: 5\r\n\r\n{{{{{"),
             QByteArray("POST /graph HTTP/1.1\r\nContent-Length: -5\r\n\r\n{}"),
             QByteArray("GET /v1/variant/quillon/..%2f..%2fetc%2fpasswd/scale?width=99999999 HTTP/1.1\r\n\r\n"
             ),
             QByteArray(200'000, 'x'),
             QByteArray("GET / HTTP/1.1\r\nHost"),
         }) {
        QTcpSocket socket;
        socket.connectToHost(QHostAddress::LocalHost, port);
        ASSERT_TRUE(socket.waitForConnected(1000));
        socket.write(bytes);
        socket.waitForBytesWritten(1000);
        RunToEnd(Delay(20ms));
        socket.abort();
        // An ordinary request must still be answered after each of them.
        EXPECT_EQ(client.Send("GET", clientDocument).Status, 200) << bytes.left(60).toStdString();
    }
    for (const QHostAddress& address : QNetworkInterface::allAddresses()) {
        QTcpSocket socket;
        socket.connectToHost(address, port);
        EXPECT_EQ(socket.waitForConnected(200), address == QHostAddress(QHostAddress::LocalHost));
    }
}

TEST(ServerTest, ShowsFaultsOnRequest) {
    const Client client;
    const auto add = [&](const char* fault) { client.Send("POST", "/control/faults", fault); };
    // Every question registers a new device first, which the first two faults spare by naming
    // activeSession.
    const auto ask = [&] { return client.Ask("activeSession", {}, client.Register()); };

    add(R"({"where": "orchestration/activeSession", "status": 503, "code": "busy", "times": 1})");
    EXPECT_EQ(ask().Status, 503);
    EXPECT_EQ(ask().Status, 200);

    add(R"({"where": "*/activeSession", "broken": true, "times": 1})");
    EXPECT_THROW(ask(), JsonFailure);

    // Names no place and no count, so it stays in force until the DELETE, which must itself get
    // through.
    add(R"({"drop": true})");
    EXPECT_THROW(ask(), System::NetworkFailure);
    client.Send("DELETE", "/control/faults");
    EXPECT_EQ(ask().Status, 200);
    EXPECT_EQ(client.Send("POST", "/control/faults", R"({"where": 3, "delay": "soon"})").Status, 400);
}

// As pictures are fetched: several requests on one connection, before the first is answered.
TEST(ServerTest, AnswersKeepTheOrderOfTheirRequests) {
    const Client client;
    QTcpSocket socket;
    socket.connectToHost("127.0.0.1", quint16(client.Server->Url().port()));
    const auto get = [&](const QByteArray& path) {
        // Qt keeps what is written before the connection stands and sends it afterwards, so both
        // requests go out without waiting for an answer.
        socket.write("GET " + path + " HTTP/1.1\r\nHost: here\r\n\r\n");
    };
    get("/v1/variant/quillon/the-salt-almanac~background~1.78/scale?width=1200&format=jpeg");
    get("/no/such/address");
    QByteArray answers;
    // Waits up to 500 times 10 ms, about five seconds, for the refusal, which has to queue behind
    // the picture.
    for (int i = 0; i < 500 && !answers.contains(" 404 "); ++i) {
        RunToEnd(Delay(10ms));
        answers += socket.readAll();
    }
    EXPECT_TRUE(answers.startsWith("HTTP/1.1 200 ")) << answers.left(40).toStdString();
    EXPECT_TRUE(answers.contains("HTTP/1.1 404 "));
}
