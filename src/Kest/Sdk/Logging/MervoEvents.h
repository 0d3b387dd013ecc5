#pragma once
// Mervo, the service's log of what clients do: every public call, every request behind it, and what the
// application adds. Its events go through the log; a sink turns them into telemetry.

#include "HttpServerDataCollector.h"
#include "Kest/Sdk/Environment/EnvironmentInfo.h"
#include "Kest/Sdk/Errors/ApiExceptions.h"
#include "Kest/Sdk/Telemetry/TelemetryPayloads.h"
#include "Logger.h"

namespace Kest::Sdk {

ENUM(MervoKind, Api, ApiError, Service, ServiceError, UserActivity, Brisca, Qos)

class MervoLogEvent : public LogEvent {
public:
    MervoLogEvent(
        LogSource source,
        MervoKind kind,
        QString event,
        Json extraData = {},
        Ref<MervoServerData> serverData = {}
    );

    QString Category() const;
    Ref<MervoTelemetryPayload> GetPayload(
        const EnvironmentInfo& environment, const QString& deviceModel, const QString& deviceBrand
    ) const;

    const MervoKind Kind;
    const QString Event;
    const Ref<MervoServerData> ServerData;
    const DateTime Timestamp = Clock::Now();
    const QUuid EventId = QUuid::createUuid();
};

// Tells telemetry about one request, or about each attempt at it.
class MervoServiceObserver : public Object {
public:
    MervoServiceObserver(Ref<Logger> logger, LogSource source, QString event, Json extraData = {});

    Ref<HttpServerDataCollector> CreateHttpObserver() const { return New<HttpServerDataCollector>(); }
    void OnSuccess(const Ref<HttpServerDataCollector>& collector);
    void OnFailure(const Ref<HttpServerDataCollector>& collector, const Caught& failure);

    Ref<HttpServerDataCollector> ServerDataCollector; // of the last attempt that has ended

private:
    Ref<Logger> logger_;
    LogSource source_;
    QString event_;
    Json extraData_;
};

// Runs one request under an observer, which may be absent. Failures pass on unchanged.
using ObservedCall = std::function<Task<>(Ref<HttpServerDataCollector>, CancellationToken)>;
Task<> ExecuteAsync(Ref<MervoServiceObserver> observer, ObservedCall call, CancellationToken cancellation);

void LogMervoEvent(
    const Ref<Logger>& logger, LogSource source, MervoKind kind, QString event, Json extraData = {}
);
void LogMervoApiError(const Ref<Logger>& logger, LogSource source, QString event, const Caught& failure);

namespace Detail {
template <class T>
Task<T> ReportFailure(Ref<Logger> logger, LogSource source, QString event, Task<T> work) {
    const auto settled = co_await Settle(work);
    if (settled.template Failed<ApiException>())
        LogMervoApiError(logger, source, event, settled.Failure);
    co_return co_await work;
}
} // namespace Detail

// Runs a public call: an event before it starts, another one when it fails with an ApiException.
//     return RunAsMervoEventAsync(logger, this, ApiEvents::Reset, [this]() -> Task<> { … });
template <class Work>
auto RunAsMervoEventAsync(
    const Ref<Logger>& logger, const Object* owner, const QString& event, Work work, Json extraData = {}
) {
    LogMervoEvent(logger, owner, MervoKind::Api, event, std::move(extraData));
    return Detail::ReportFailure(logger, owner, event, Async(owner, std::move(work)));
}

} // namespace Kest::Sdk
