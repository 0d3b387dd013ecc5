#include "HttpServerDataCollector.h"

namespace Kest::Sdk {

void HttpServerDataCollector::OnAttemptRequest(const QUrl& url, const QByteArray& method) {
    started_ = Clock::Elapsed();
    Method = QString::fromLatin1(method);
    Host = url.host();
    Path = url.path(QUrl::FullyEncoded);
    if (metrics_)
        NetworkType = metrics_->GetNetworkType();
}

void HttpServerDataCollector::OnResponseCompleted(const System::HttpResponse& response) {
    RoundTripTime = Clock::Elapsed() - started_;
    StatusCode = response.Status;
    Status = FetchStatus::Completed;
    const QByteArray id = response.Headers.Value("x-request-id");
    if (!id.isNull())
        RequestId = QString::fromUtf8(id);
}

void HttpServerDataCollector::OnTimeout() {
    Status = FetchStatus::NoNetwork;
    Error = NetworkError::Timeout;
}

void HttpServerDataCollector::OnNetworkError() {
    Status = FetchStatus::NoNetwork;
    Error = NetworkError::Unknown;
}

} // namespace Kest::Sdk
