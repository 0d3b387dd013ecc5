#include "MervoEvents.h"

namespace Kest::Sdk {

static constexpr struct {
    const char* Category;
    LogLevel Level;
} Kinds[]{
    // in the order of MervoKind
    {"urn:kesttech:mervo:kestsdk:event:sdk", LogLevel::Info},
    {"urn:kesttech:mervo:kestsdk:error:sdk", LogLevel::Error},
    {"urn:kesttech:mervo:kestsdk:event:service", LogLevel::Info},
    {"urn:kesttech:mervo:kestsdk:error:service", LogLevel::Error},
    {"urn:kesttech:mervo:kestsdk:event:app", LogLevel::Info},
    {"urn:kesttech:mervo:kestsdk:event:brisca", LogLevel::Info},
    {"urn:kesttech:mervo:kestsdk:event:qos", LogLevel::Info},
};

MervoLogEvent::MervoLogEvent(
    LogSource source, MervoKind kind, QString event, Json extraData, Ref<MervoServerData> serverData
)
    : LogEvent(
          source,
          "MERVO:" + QLatin1StringView(Kinds[int(kind)].Category) + ":" + event,
          std::move(extraData),
          Kinds[int(kind)].Level
      ),
      Kind(kind),
      Event(std::move(event)),
      ServerData(std::move(serverData)) {}

QString MervoLogEvent::Category() const {
    return Kinds[int(Kind)].Category;
}

Ref<MervoTelemetryPayload> MervoLogEvent::GetPayload(
    const EnvironmentInfo& environment, const QString& deviceModel, const QString& deviceBrand
) const {
    const auto client = New<MervoClientData>();
    client->Device = New<TelemetryDeviceData>();
    client->Device->OperatingSystem = environment.SystemVersion;
    client->Device->Model = deviceModel;
    client->Device->Brand = deviceBrand;
    client->Application = New<TelemetryApplicationData>();
    client->Application->Id = environment.ApplicationId;
    client->Application->Version = environment.ApplicationVersion;
    client->Application->Name = environment.ApplicationName;
    client->Sdk = New<TelemetrySdkData>();
    client->Sdk->Version = environment.Version();
    client->Sdk->Platform = environment.ApplicationRuntime;
    client->Timestamp = Timestamp;
    client->EventId = EventId.toString(QUuid::WithoutBraces);
    client->Category = Category();
    client->Event = Event;
    client->CorrelationIds = CorrelationIds ? CorrelationIds : Dict<QString>::Empty();
    client->Data = ExtraData.IsNull() ? Json::Object() : ExtraData;

    const auto payload = New<MervoTelemetryPayload>();
    payload->Client = client;
    payload->Server = ServerData;
    return payload;
}

static Ref<MervoServerData> GetMervoServerData(const Ref<HttpServerDataCollector>& collector) {
    if (!collector)
        return {};
    const auto data = New<MervoServerData>();
    data->Method = collector->Method;
    data->Host = collector->Host;
    data->Path = collector->Path;
    data->RequestId = collector->RequestId;
    data->RoundTripTime = collector->RoundTripTime.value_or(TimeSpan());
    data->StatusCode = collector->StatusCode.value_or(0);
    return data;
}

MervoServiceObserver::MervoServiceObserver(
    Ref<Logger> logger, LogSource source, QString event, Json extraData
)
    : logger_(std::move(logger)),
      source_(source),
      event_(std::move(event)),
      extraData_(std::move(extraData)) {}

void MervoServiceObserver::OnSuccess(const Ref<HttpServerDataCollector>& collector) {
    ServerDataCollector = collector;
    const auto data = GetMervoServerData(collector);
    logger_->Log(New<MervoLogEvent>(source_, MervoKind::Service, event_, extraData_, data));
}

void MervoServiceObserver::OnFailure(const Ref<HttpServerDataCollector>& collector, const Caught& failure) {
    ServerDataCollector = collector;
    const auto data = GetMervoServerData(collector);
    const auto event = New<MervoLogEvent>(source_, MervoKind::ServiceError, event_, Json(), data);
    event->TellsOfCancellation = failure.As<Cancelled>();
    logger_->Log(event);
}

Task<> ExecuteAsync(Ref<MervoServiceObserver> observer, ObservedCall call, CancellationToken cancellation) {
    if (!observer) {
        co_await call({}, cancellation);
        co_return;
    }
    const auto collector = observer->CreateHttpObserver();
    try {
        co_await call(collector, cancellation);
        observer->OnSuccess(collector);
    } catch (...) {
        observer->OnFailure(collector, Caught::Current());
        throw;
    }
}

void LogMervoEvent(
    const Ref<Logger>& logger, LogSource source, MervoKind kind, QString event, Json extraData
) {
    REQUIRE(logger);
    logger->Log(New<MervoLogEvent>(source, kind, std::move(event), std::move(extraData)));
}

void LogMervoApiError(const Ref<Logger>& logger, LogSource source, QString event, const Caught& failure) {
    REQUIRE(logger);
    const auto* api = failure.As<ApiException>();
    const auto* service = failure.As<ServiceException>();
    Json reasons = Json::Array();
    if (service)
        for (const Ref<ErrorReason>& reason : service->Reasons)
            reasons.Add(ToJson(*reason));
    Json error = Json::Object();
    error.Add("case", api ? Json(api->Case) : Json());
    error.Add("reasons", std::move(reasons));
    Json data = Json::Object();
    data.Add("error", std::move(error));
    LogMervoEvent(logger, source, MervoKind::ApiError, std::move(event), std::move(data));
}

} // namespace Kest::Sdk
