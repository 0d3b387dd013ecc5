#pragma once
// TelemetryClient: uploads batches of events. What the service says about a batch is an answer, whatever its
// status; only when there is none, or no token to ask with, it fails.

#include "Kest/Sdk/Net/ServiceCaller.h"

namespace Kest::Sdk {

namespace Services::Telemetry {
FAILURE(TelemetryPostBadRequestException, BadRequestException, "The request body was invalid or incorrect.")
FAILURE(
    TelemetryPostUnauthorizedException,
    UnauthorizedException,
    "The Authorization header is missing or invalid."
)
FAILURE(
    TelemetryPostForbiddenException,
    ForbiddenException,
    "The client is not authorized to send telemetry data."
)
} // namespace Services::Telemetry

using TelemetryBatch = std::vector<Ref<ITelemetryPayload>>;
QByteArray WriteJson(const TelemetryBatch& batch); // for a worker: a batch may be long

struct TelemetryResponse {
    std::optional<TimeSpan> ReplyAfter; // how long the service wants to be left alone
    QString RequestId;
    Caught Error;
};

struct ValidatedTelemetryResponse : TelemetryResponse {
    std::vector<Json> Results; // one for each event: see ValidationResult.h
};

class ITelemetryClient {
public:
    virtual ~ITelemetryClient() = default;

    virtual Task<TelemetryResponse> PostEventsAsync(
        TelemetryBatch samples, CancellationToken cancellation
    ) = 0;
    virtual Task<TelemetryResponse> PostMervoEventsAsync(
        TelemetryBatch events, CancellationToken cancellation
    ) = 0;
    virtual Task<ValidatedTelemetryResponse> ValidateMervoEventsAsync(
        TelemetryBatch events, CancellationToken cancellation
    ) = 0;
};

class TelemetryClient : public Object, public ITelemetryClient {
public:
    explicit TelemetryClient(Ref<ServiceCaller> caller);

    Task<TelemetryResponse> PostEventsAsync(TelemetryBatch samples, CancellationToken cancellation) override;
    Task<TelemetryResponse> PostMervoEventsAsync(TelemetryBatch events, CancellationToken cancellation)
        override;
    Task<ValidatedTelemetryResponse> ValidateMervoEventsAsync(
        TelemetryBatch events, CancellationToken cancellation
    ) override;

private:
    Task<ServiceAnswer> SendAsync(
        const Operation* operation, TelemetryBatch batch, CancellationToken cancellation
    );
    Task<TelemetryResponse> PostAsync(
        const Operation* operation, TelemetryBatch batch, CancellationToken cancellation
    );

    Ref<ServiceCaller> caller_;
};

} // namespace Kest::Sdk
