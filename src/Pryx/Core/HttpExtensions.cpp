#include "HttpExtensions.h"

using namespace System;

namespace Pryx::Core {

TimeSpan HttpExtensions::DefaultRequestTimeout = 30s;

std::function<Ref<IRetryStrategy>()> HttpExtensions::DefaultRetryStrategyFactory = [] {
    return New<NoRetryStrategy>();
};

IRetryStrategy::Answer StandardRetryStrategy::OnHttpFailureAsync(
    Ref<HttpResponse> response, CancellationToken cancellation
) {
    if (response->Status < 500)
        co_return FailureInstruction::Continue;
    co_return co_await OnRetryAsync(cancellation);
}

IRetryStrategy::Answer StandardRetryStrategy::OnRetryAsync(CancellationToken cancellation) {
    if (totalAttempts_ >= MaxAttempts)
        co_return FailureInstruction::Continue;
    co_await Delay(RetryDelay, cancellation);
    co_return FailureInstruction::Retry;
}

static bool IsSuccess(const HttpResponse& response) {
    return response.Status / 100 == 2;
}

// A request that is wrong in itself never gets better.
static bool IsCallersFault(const Caught& caught) {
    constexpr quint32 InvalidArgument = 0x80070057;
    constexpr quint32 IllegalMethodCall = 0x8000000E;
    const auto* failure = caught.As<Failure>();
    return failure && (failure->Code == InvalidArgument || failure->Code == IllegalMethodCall);
}

Task<Ref<HttpResponse>> HttpExtensions::SendAsync(
    Ref<IHttpClient> http, HttpRequest request, CancellationToken cancellation, SendOptions options
) {
    const auto strategy = options.RetryStrategy ? options.RetryStrategy : DefaultRetryStrategyFactory();
    const TimeSpan limit = options.RequestTimeout.value_or(DefaultRequestTimeout);
    const CancellationSource timeout;
    if (limit != Forever)
        timeout.CancelAfter(limit);
    const CancellationSource either(cancellation, timeout.Token());
    request.Limit = Forever;

    for (;;) {
        strategy->OnAttempting(request);
        const auto sent = co_await Settle(http->Send(request, either.Token(), options.CompletionOption));
        if (!sent.Failure) {
            const Ref<HttpResponse> response = co_await sent.Work;
            if (IsSuccess(*response))
                co_return response;
            if (co_await strategy->OnHttpFailureAsync(response, cancellation) == FailureInstruction::Continue)
                co_return response;
        } else if (cancellation.stop_requested() || IsCallersFault(sent.Failure)) {
            sent.Failure.Throw();
        } else if (timeout.IsCancelled()) {
            if (co_await strategy->OnTimeoutAsync(cancellation) == FailureInstruction::Continue)
                throw NetworkTimeoutException(sent.Failure);
        } else {
            const auto instruction = co_await strategy->OnNetworkConnectionFailureAsync(cancellation);
            if (instruction == FailureInstruction::Continue)
                throw NetworkFailedException(sent.Failure);
        }
    }
}

Task<> HttpExtensions::PingAsync(
    Ref<IHttpClient> http, QUrl uri, CancellationToken cancellation, SendOptions options
) {
    const auto response = co_await SendAsync(http, {.Url = uri}, cancellation, options);
    if (!IsSuccess(*response))
        throw Failure(QStringLiteral("The status %1 does not indicate success.").arg(response->Status));
}

Task<QString> HttpExtensions::ReadAsStringAsync(
    Ref<HttpResponse> response, QStringConverter::Encoding encoding, CancellationToken cancellation
) {
    const QByteArray body = co_await response->Body(cancellation);
    co_return QStringDecoder(encoding).decode(body);
}

} // namespace Pryx::Core
