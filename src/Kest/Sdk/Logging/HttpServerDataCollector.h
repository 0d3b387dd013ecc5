#pragma once
// HttpServerDataCollector: what is known of the last attempt at one request, for telemetry. The HTTP stack
// fills it.

#include "Kest/Sdk/Environment/PlatformMetrics.h"
#include "Platform/System/HttpClient.h"

namespace Kest::Sdk {

ENUM(FetchStatus, Completed, Cancelled, NoNetwork)
WIRE(FetchStatus, "completed", "cancelled", "noNetwork")
ENUM(NetworkError, Dns, Timeout, Notconnected, Prohibited, Unknown)
WIRE(NetworkError, "dns", "timeout", "notConnected", "prohibited", "unknown")

class HttpServerDataCollector : public Object {
public:
    explicit HttpServerDataCollector(Ref<IPlatformMetricsProvider> metrics = {})
        : metrics_(std::move(metrics)) {}

    QString Method;
    QString Host;
    QString Path;      // without the query
    QString RequestId; // given by the server
    std::optional<TimeSpan> RoundTripTime;
    std::optional<int> StatusCode;
    std::optional<NetworkError> Error;
    FetchStatus Status = FetchStatus::Completed; // of the transfer, not what the service thinks of it
    Sdk::NetworkType NetworkType = Sdk::NetworkType::Unknown;

    void OnAttemptRequest(const QUrl& url, const QByteArray& method);
    void OnResponseCompleted(const System::HttpResponse& response);
    void OnTimeout();
    void OnNetworkError();
    void OnCanceled() { Status = FetchStatus::Cancelled; }

private:
    Ref<IPlatformMetricsProvider> metrics_;
    TimeSpan started_{};
};

} // namespace Kest::Sdk
