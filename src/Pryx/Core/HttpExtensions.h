#pragma once
// Sending a request with one time limit for all its attempts, and a strategy that decides after each failure
// whether to try again.
//     auto response = co_await HttpExtensions::SendAsync(http, {.Url = url}, cancellation);

#include "Platform/System/HttpClient.h"

#include <QStringConverter>

namespace Pryx::Core {

FAILURE(NetworkFailedException, Failure, "No network connection.", GeneralCode, IsTransient = true)
FAILURE(NetworkTimeoutException, NetworkFailedException, "The network connection timed out.")

ENUM(FailureInstruction, Retry, Continue)

// Serves one call of SendAsync.
class IRetryStrategy {
public:
    using Answer = Task<FailureInstruction>;

    virtual ~IRetryStrategy() = default;
    virtual void OnAttempting(const System::HttpRequest& request) = 0; // before each, the first included
    virtual Answer OnTimeoutAsync(CancellationToken cancellation) = 0;
    virtual Answer OnNetworkConnectionFailureAsync(CancellationToken cancellation) = 0;
    virtual Answer OnHttpFailureAsync(Ref<System::HttpResponse> response, CancellationToken cancellation) = 0;
};

class NoRetryStrategy final : public Object, public IRetryStrategy {
public:
    void OnAttempting(const System::HttpRequest&) override {}
    Answer OnTimeoutAsync(CancellationToken) override { co_return FailureInstruction::Continue; }
    Answer OnNetworkConnectionFailureAsync(CancellationToken) override {
        co_return FailureInstruction::Continue;
    }
    Answer OnHttpFailureAsync(Ref<System::HttpResponse>, CancellationToken) override {
        co_return FailureInstruction::Continue;
    }
};

// A few attempts with the same pause between them. A request that the server refuses (4xx) has only one.
class StandardRetryStrategy final : public Object, public IRetryStrategy {
public:
    int MaxAttempts = 3;
    TimeSpan RetryDelay = 2s;

    void OnAttempting(const System::HttpRequest&) override { ++totalAttempts_; }
    Answer OnTimeoutAsync(CancellationToken cancellation) override { return OnRetryAsync(cancellation); }
    Answer OnNetworkConnectionFailureAsync(CancellationToken cancellation) override {
        return OnRetryAsync(cancellation);
    }
    Answer OnHttpFailureAsync(Ref<System::HttpResponse> response, CancellationToken cancellation) override;

private:
    Answer OnRetryAsync(CancellationToken cancellation);

    int totalAttempts_ = 0;
};

struct SendOptions {
    std::optional<TimeSpan> RequestTimeout; // for all attempts and pauses together
    Ref<IRetryStrategy> RetryStrategy;
    System::Until CompletionOption = System::Until::Body;
};

struct HttpExtensions {
    // For calls that bring none of their own.
    static TimeSpan DefaultRequestTimeout;
    static std::function<Ref<IRetryStrategy>()> DefaultRetryStrategyFactory;

    // A status outside 2xx is a response, unless the strategy tries again. Without a response the call fails
    // with NetworkFailedException or NetworkTimeoutException.
    static Task<Ref<System::HttpResponse>> SendAsync(
        Ref<System::IHttpClient> http,
        System::HttpRequest request,
        CancellationToken cancellation = {},
        SendOptions options = {}
    );

    // Fails also with a status outside 2xx.
    static Task<> PingAsync(
        Ref<System::IHttpClient> http, QUrl uri, CancellationToken cancellation = {}, SendOptions options = {}
    );

    static Task<QString> ReadAsStringAsync(
        Ref<System::HttpResponse> response,
        QStringConverter::Encoding encoding = QStringConverter::Utf8,
        CancellationToken cancellation = {}
    );
};

} // namespace Pryx::Core
