#include "LocalService/Server.h"
#include "Platform/Testing/Testing.h"

using namespace LocalService;

namespace {
class ServerTest : public testing::Test {
protected:
    struct Reply {
        int Status;
        Json Content;
        QByteArray Body;
    };

    Reply Send(QByteArray method, const QString& path, QByteArray body = {}, const QString& token = {})
        const {
        System::HttpRequest request{.Method = method, .Url = server_->Url(path), .Body = body, .Limit = 10s};
        if (!token.isNull())
            request.Headers.Add("Authorization", "Bearer " + token.toLatin1());
        const auto response = RunToEnd(http_->Send(request));
        const QByteArray answer = RunToEnd(response->Body());
        return {response->Status, answer.startsWith('{') ? Json::Parse(answer) : Json(), answer};
    }

    Reply Ask(const QString& query, const Json& input, const QString& token) const {
        const Json body = Fields({{"query", query}, {"variables", Fields({{"input", input}})}});
        return Send("POST", "/graph", body.Write(), token);
    }

    Json Register() const {
        const Reply reply =
            Ask("mutation registerDevice($input: X) { registerDevice { grant } }", Fields({}), "key");
        return At(reply.Content, "extensions.sdk");
    }

    Ref<Server> server_ = New<Server>();
    Ref<System::IHttpClient> http_ = System::MakeHttpClient();
};
} // namespace

TEST_F(ServerTest, TellsTheClientWhereEverythingIs) {
    EXPECT_EQ(Send("GET", "/configs/v2.0/quenda/uwp/v1.22/os/desktop/prod.json").Status, 200);

    const QString address = "/kest-sdk/v3.0/quillon/microsoft/v12.5/uwp/desktop/prod.json?agt_appde=prod";
    const Json services = Send("GET", address).Content[u"services"];
    EXPECT_EQ(services.Members().size(), 16);
    for (const Json& service : services.Members())
        EXPECT_TRUE(At(service, "client.endpoints").GetKind() == Json::Kind::Object)
            << service.Name.toStdString();
    const Json& exchange = At(services, "token.client.endpoints.exchange");
    EXPECT_EQ(exchange[u"href"].ToText(), server_->Url("/token").toString());
    EXPECT_EQ(At(exchange, "headers.Authorization").ToText(), "Bearer {apiKey}");
}

TEST_F(ServerTest, RegistersADeviceAndExchangesItsGrant) {
    const Json sdk = Register();
    const QString form = "grant_type=urn:ietf:params:oauth:grant-type:token-exchange"
                         "&subject_token_type=urn:kesttech:params:oauth:token-type:device&subject_token=";
    const QString assertion = At(sdk, "grant.device.assertion").ToText();
    const Json tokens = Send("POST", "/token", (form + assertion).toLatin1(), "key").Content;
    const QString refresh = "grant_type=refresh_token&refresh_token=" + tokens[u"refresh_token"].ToText();
    const Json renewed = Send("POST", "/token", refresh.toLatin1(), "key").Content;

    const Reply session = Ask("{ activeSession { sessionId } }", {}, renewed[u"access_token"].ToText());
    EXPECT_EQ(TextAt(session.Content, "data.activeSession.device.id"), TextAt(sdk, "session.device.id"));
    EXPECT_TRUE(At(session.Content, "data.activeSession.inSupportedLocation").ToBool());
}

TEST_F(ServerTest, RefusesInTheFormOfEachAddress) {
    const QString access = At(Register(), "token.accessToken").ToText();
    const auto expired = server_->Tokens().Issue(TokenKind::Access, {}, -1s);
    struct Case {
        Reply Answer;
        int Status;
        const char* Path;
        const char* Code;
    };
    const Case cases[] = {
        {Send("GET", "/nowhere"), 404, "errors", "not-found"},
        {Send("GET", "/token"), 405, "errors", "method.not-allowed"},
        {Ask("{ activeSession }", {}, "wrong"), 401, "errors", "access-token.invalid"},
        {Ask("{ activeSession }", {}, expired), 401, "errors", "access-token.invalid"},
        {Ask("mutation { registerDevice }", {}, "key"), 200, "errors", "request.invalid"},
        {Send("POST", "/token", "grant_type=refresh_token&refresh_token=x", "key"),
         400,
         "error",
         "invalid_grant"},
        {Send("POST", "/token", "grant_type=other", "key"), 400, "error", "unsupported_grant_type"},
    };
    for (const Case& refused : cases) {
        const QByteArray body = refused.Answer.Body;
        EXPECT_EQ(refused.Answer.Status, refused.Status) << body.toStdString();
        EXPECT_TRUE(body.contains(refused.Code)) << body.toStdString();
    }
}
