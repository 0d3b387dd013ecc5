#include "Pryx/Core/HttpExtensions.h"

#include "Platform/Testing/CannedServer.h"
#include "Platform/Testing/Testing.h"

using namespace Pryx::Core;
using namespace System;
using namespace Testing;

namespace {
// Answers with these statuses, one after the other; 0 is no connection. Then it stays silent.
class FakeHttp : public Object, public IHttpClient {
public:
    explicit FakeHttp(std::vector<int> statuses) : statuses_(std::move(statuses)) {}

    Task<Ref<HttpResponse>> Send(HttpRequest, CancellationToken cancellation, Until) override {
        const std::size_t attempt = Attempts++;
        if (attempt >= statuses_.size())
            co_await Delay(1h, cancellation);
        if (!statuses_[attempt])
            throw NetworkFailure();
        const auto response = New<Response>();
        response->Status = statuses_[attempt];
        co_return response;
    }

    std::size_t Attempts = 0;

private:
    struct Response : HttpResponse {
        Task<QByteArray> Body(CancellationToken) override { co_return "body"; }
    };

    std::vector<int> statuses_;
};

class HttpExtensionsTest : public testing::Test {
protected:
    static SendOptions Retrying() { return {.RetryStrategy = New<StandardRetryStrategy>()}; }

    const FrozenClock clock_;
};
} // namespace

TEST_F(HttpExtensionsTest, TheStrategyDecidesAboutAnotherAttempt) {
    struct Case {
        std::vector<int> Statuses;
        int Result; // 0: it fails
        std::size_t Attempts;
    };
    for (const Case& row : std::vector<Case>{
             {{200}, 200, 1},
             {{503, 503, 503}, 503, 3},
             {{0, 503, 204}, 204, 3},
             {{404, 200}, 404, 1},
             {{0, 0, 0}, 0, 3}
         }) {
        const auto http = New<FakeHttp>(row.Statuses);
        const auto sent = HttpExtensions::SendAsync(http, {}, {}, Retrying());
        Clock::Advance(row.Attempts * 2s - 2s - 1ms);
        EXPECT_EQ(sent.IsCompleted(), row.Attempts == 1);
        Clock::Advance(1ms);
        ASSERT_TRUE(sent.IsCompleted());
        EXPECT_EQ(http->Attempts, row.Attempts);
        if (row.Result)
            EXPECT_EQ(RunToEnd(sent)->Status, row.Result);
        else
            EXPECT_TRUE(Throws<NetworkFailedException>(sent));
    }
}

TEST_F(HttpExtensionsTest, OneTimeLimitCoversAllAttempts) {
    const auto silent = New<FakeHttp>(std::vector<int>{});
    const auto sent = HttpExtensions::SendAsync(silent, {}, {}, Retrying());
    Clock::Advance(29s);
    EXPECT_EQ(silent->Attempts, 1u);
    Clock::Advance(1s + 4s);
    EXPECT_EQ(silent->Attempts, 3u);
    EXPECT_TRUE(Throws<NetworkTimeoutException>(sent));
}

TEST_F(HttpExtensionsTest, TheCallersCancellationAndWrongRequestsAreNoNetworkFailures) {
    const CancellationSource caller;
    const auto silent = New<FakeHttp>(std::vector<int>{});
    const auto sent = HttpExtensions::SendAsync(silent, {}, caller.Token(), Retrying());
    caller.Cancel();
    EXPECT_TRUE(Throws<Cancelled>(sent));
    const HttpRequest local{.Url = QUrl("file:///etc/passwd")};
    EXPECT_TRUE(Throws<ArgumentFailure>(HttpExtensions::SendAsync(MakeHttpClient(), local)));
}

TEST(HttpExtensions, PingWantsSuccessAndTextsAreDecoded) {
    CannedServer server;
    server.Answer("500 Oops", "");
    server.Answer("204 No Content", "");
    server.Answer("200 OK", "caf\xe9");
    const auto http = MakeHttpClient();
    EXPECT_TRUE(Throws<Failure>(HttpExtensions::PingAsync(http, server.Url())));
    RunToEnd(HttpExtensions::PingAsync(http, server.Url()));
    const auto response = RunToEnd(HttpExtensions::SendAsync(http, {.Url = server.Url()}));
    EXPECT_EQ(RunToEnd(HttpExtensions::ReadAsStringAsync(response, QStringConverter::Latin1)), "café");
}
