/*
 * Checks what TelemetryClient makes of the answers of a server that are laid down in advance.
 * Posting reports a refusal in the Error of its response, while a validation that brings no
 * results throws. The answers are used in the order in which they were added, so each must be
 * there before its call. The requests are kept as text, in which the tests look for the path, the
 * headers and the body.
 */
#include "Kest/Sdk/Telemetry/TelemetryClient.h"
#include "Kest/Sdk/tests/TestAccess.h"
#include "Platform/Testing/CannedServer.h"
#include "Platform/Testing/Testing.h"

using namespace Kest::Sdk;
using namespace Services;
using namespace Services::Telemetry;
using namespace Testing;

namespace {
class TelemetryClientTest : public testing::Test {
protected:
    TelemetryClientTest() {
        // The name of an endpoint is its path as well, so the first line of a request tells which
        // one was chosen.
        for (const char* name : {"postEvent", "mervoEvent", "validateMervoEvent"}) {
            const auto endpoint = New<ServiceEndpoint>();
            endpoint->Method = "POST";
            endpoint->Href = server_.Url().toString() + name;
            // The placeholders are filled in for each request; the tests look for token-1 and for
            // a date in their place.
            endpoint->Headers = {
                {"Authorization", "Bearer {accessToken}"}, {"X-Kesttech-Event-Transport-Timestamp", "{time}"}
            };
            configuration_->Endpoints[name] = endpoint;
        }
        const auto client = New<MervoClientData>();
        client->Event = "urn:1";
        event_->Client = client;
    }

    CannedServer server_;
    Ref<ClientConfiguration> configuration_ = New<ClientConfiguration>();
    Ref<TelemetryClient> client_ = New<TelemetryClient>(New<ServiceCaller>(
        configuration_, New<HttpStack>(System::MakeHttpClient()), New<TestAccess>(), New<Logger>()
    ));
    Ref<MervoTelemetryPayload> event_ = New<MervoTelemetryPayload>();
};

// Has the same signature as IsNone, so that the table of cases can hold a pointer to either.
template <class F>
bool Is(const Caught& failure) {
    return failure.As<F>();
}

bool IsNone(const Caught& failure) {
    return !failure;
}
} // namespace

TEST_F(TelemetryClientTest, EveryStatusIsAnAnswer) {
    // Of these cases only 200 and 503 pass the wait on: 503 with 120 gives 120 s, while 400 with
    // 30 gives none. The request identifier is expected from all of them, and so is a response
    // instead of an exception.
    const struct {
        const char* Status;
        const char* Wait;
        std::optional<TimeSpan> ReplyAfter;
        bool (*Error)(const Caught& failure);
    } cases[]{
        {"200 OK", "30", 30s, IsNone},
        {"204 No Content", "1.5", {}, IsNone},
        {"503 Service Unavailable", "120", 120s, Is<ServerErrorException>},
        {"400 Bad Request", "30", {}, Is<TelemetryPostBadRequestException>},
        {"401 Unauthorized", "30", {}, Is<TelemetryPostUnauthorizedException>},
        {"403 Forbidden", "30", {}, Is<TelemetryPostForbiddenException>},
        {"418 Teapot", "30", {}, Is<ServiceRequestException>},
    };
    for (const auto& [status, wait, replyAfter, error] : cases) {
        // The body can't be parsed, which must not matter for a post: status and headers are
        // enough.
        server_.Answer(
            status, "no JSON", QByteArray("X-Request-Id: r1\r\nX-DURVO-Reply-After: ") + wait + "\r\n"
        );
        const auto response = RunToEnd(client_->PostMervoEventsAsync({event_}, {}));
        EXPECT_EQ(response.ReplyAfter, replyAfter) << status;
        EXPECT_EQ(response.RequestId, "r1") << status;
        EXPECT_TRUE(error(response.Error)) << status << response.Error.Text().toStdString();
    }
    EXPECT_TRUE(server_.Requests[0].startsWith("POST /mervoEvent "));
    EXPECT_TRUE(server_.Requests[0].contains("Authorization: Bearer token-1\r\n"));
    // The name of the header ends in Timestamp, and its value starts with the year.
    EXPECT_TRUE(server_.Requests[0].contains("Timestamp: 20"));
    EXPECT_TRUE(server_.Requests[0].contains(R"([{"client":{"category":null,"event":"urn:1")"));
}

// A refresh would log events, whose upload would be rejected in its turn. The rejected batch is lost.
TEST_F(TelemetryClientTest, ARejectedTokenForcesNoRefresh) {
    // One refusal for the post and one for the validation. If either fetched a new token or tried
    // again, the third request would not be the one expected below.
    for (int i = 0; i < 2; ++i)
        server_.Answer(
            "401 Unauthorized", R"({"errors":[{"code":"access-token.invalid","description":"auth.expired"}]})"
        );
    server_.Answer("200 OK", "");
    // The error code in the body leads to this class. The 401 without JSON in the test above gave
    // TelemetryPostUnauthorizedException.
    EXPECT_TRUE(Is<EdgeUnauthorizedException>(RunToEnd(client_->PostEventsAsync({event_}, {})).Error));
    EXPECT_TRUE(Throws<ServiceRequestException>(client_->ValidateMervoEventsAsync({event_}, {})));
    EXPECT_FALSE(RunToEnd(client_->PostEventsAsync({event_}, {})).Error);
    // Still the first token, so neither refusal has led to a new one.
    EXPECT_TRUE(server_.Requests[2].contains("Authorization: Bearer token-1\r\n"));
}

TEST_F(TelemetryClientTest, ValidationAnswersForEachEvent) {
    // A 400 with an array is an answer too, since the service may use it to say which events are
    // wrong. The results follow the items of the answer, null included: one event was sent, and
    // two results come back.
    for (const char* status : {"200 OK", "400 Bad Request"}) {
        server_.Answer(status, R"([{"_type":"a"},null])");
        EXPECT_EQ(RunToEnd(client_->ValidateMervoEventsAsync({event_}, {})).Results.size(), 2) << status;
    }
    // None of these gives results: no JSON, no body, and with 201 not even a proper array is
    // accepted.
    for (const auto& [status, body] :
         {std::pair{"400 Bad Request", "<html>"}, {"204 No Content", ""}, {"201 Created", "[]"}}) {
        server_.Answer(status, body);
        EXPECT_TRUE(Throws<ServiceRequestException>(client_->ValidateMervoEventsAsync({event_}, {})))
            << status;
    }
}
