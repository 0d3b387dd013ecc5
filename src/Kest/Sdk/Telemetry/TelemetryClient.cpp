/*
 * Uploads batches of events as one JSON array each and turns the service's reply into a response
 * or an exception. Both posting methods go through PostAsync, which adds the error and the waiting
 * time to what SendAsync brings back; validation uses SendAsync directly, since it also needs the
 * body. SendAsync needs an access token to be there already.
 */
#include "TelemetryClient.h"

namespace Kest::Sdk {

using namespace Services::Telemetry;

// Every status is an answer, also when the edge rejects the token: a refresh would log events, whose upload
// would be rejected in its turn.
static std::vector<AnswerRow> AnyStatus() {
    // The range takes in each three-digit status, so a 404 or 503 comes back with its headers for
    // FindError and ReadInstructions.
    return {Succeeds(100, 999)};
}

static const Operation postEvents{
    .Service = ServiceEvents::PostEvents,
    .Endpoint = "postEvent",
    .Answers = AnyStatus(),
};
// Events about the upload of events would never end.
static const Operation postMervoEvents{.Endpoint = "mervoEvent", .Answers = AnyStatus()};
static const Operation validateMervoEvents{.Endpoint = "validateMervoEvent", .Answers = AnyStatus()};

template <class F>
static Caught Refusal() {
    return std::make_exception_ptr(F());
}

static Caught FindError(const ServiceAnswer& answer) {
    // Whole division: 200 to 299 give 2 and mean no error.
    if (answer.Status / 100 == 2)
        return {};
    // Comes before the edge is asked, because PostAsync keeps the waiting time only for a
    // ServerErrorException.
    if (answer.Status / 100 == 5)
        return Refusal<Services::ServerErrorException>();
    if (const auto byEdge = FindEdgeException(answer))
        return byEdge;
    switch (answer.Status) {
    case 400: return Refusal<TelemetryPostBadRequestException>();
    case 401: return Refusal<TelemetryPostUnauthorizedException>();
    case 403: return Refusal<TelemetryPostForbiddenException>();
    default: return GetCommonServiceException(answer);
    }
}

static TelemetryResponse ReadInstructions(const ServiceAnswer& answer) {
    TelemetryResponse response;
    bool isNumber = false;
    const int seconds = answer.Headers.Value("x-durvo-reply-after").toInt(&isNumber);
    // A missing header or one that is not a whole number leaves ReplyAfter empty; "120" gives two
    // minutes.
    if (isNumber)
        response.ReplyAfter = std::chrono::seconds(seconds);
    response.RequestId = answer.Headers.Value("x-request-id");
    return response;
}

// Event by event: as a tree, thousands of them would take six times the room of their text.
QByteArray WriteJson(const TelemetryBatch& batch) {
    QByteArray events = "[";
    for (const Ref<ITelemetryPayload>& event : batch) {
        // The opening bracket is already one byte, so the first event gets no comma. An empty
        // batch becomes "[]".
        if (events.size() > 1)
            events += ',';
        events += ToJson(*event).Write();
    }
    return events + ']';
}

TelemetryClient::TelemetryClient(Ref<ServiceCaller> caller) : caller_(std::move(caller)) {
    Require("caller", caller_);
}

// The coroutine keeps only the pointer while it waits, so the operation has to outlive it, as the
// static ones above do.
Task<ServiceAnswer> TelemetryClient::SendAsync(
    const Operation* operation, TelemetryBatch batch, CancellationToken cancellation
) {
    if (!caller_->HasToken()) // asking for one would log events, for whose upload it would be asked again
        throw InvalidOperation("There is no access token yet.");
    const QByteArray body = co_await OnWorker([batch = std::move(batch)] { return WriteJson(batch); });
    ServiceRequest request{.Body = body};
    request.InHeaders["time"] = Clock::Now().ToText(DateTime::Form::RoundTrip);
    co_return co_await caller_->SendAsync(*operation, std::move(request), std::move(cancellation));
}

Task<TelemetryResponse> TelemetryClient::PostAsync(
    const Operation* operation, TelemetryBatch batch, CancellationToken cancellation
) {
    const ServiceAnswer answer = co_await SendAsync(operation, std::move(batch), std::move(cancellation));
    TelemetryResponse response = ReadInstructions(answer);
    response.Error = FindError(answer);
    // A 503 that asks for 30 seconds keeps them; a 403 with the same header loses them.
    if (response.Error && !response.Error.As<Services::ServerErrorException>())
        response.ReplyAfter.reset();
    co_return response;
}

Task<TelemetryResponse> TelemetryClient::PostEventsAsync(
    TelemetryBatch samples, CancellationToken cancellation
) {
    return PostAsync(&postEvents, std::move(samples), std::move(cancellation));
}

Task<TelemetryResponse> TelemetryClient::PostMervoEventsAsync(
    TelemetryBatch events, CancellationToken cancellation
) {
    return PostAsync(&postMervoEvents, std::move(events), std::move(cancellation));
}

Task<ValidatedTelemetryResponse> TelemetryClient::ValidateMervoEventsAsync(
    TelemetryBatch events, CancellationToken cancellation
) {
    const auto answer = co_await SendAsync(&validateMervoEvents, std::move(events), std::move(cancellation));
    // A 400 passes too, and its body is read as results. Other statuses throw, even a 204.
    if (answer.Status != 200 && answer.Status != 400)
        throw Services::ServiceRequestException(Caught(GetCommonServiceException(answer)));
    try {
        // Error stays empty here, also for a 400: the verdicts are in Results.
        co_return ValidatedTelemetryResponse{ReadInstructions(answer), Detail::ParseContents(answer.Body)};
    } catch (const JsonFailure&) {
        throw Services::ServiceRequestException(Caught::Current());
    }
}

} // namespace Kest::Sdk
