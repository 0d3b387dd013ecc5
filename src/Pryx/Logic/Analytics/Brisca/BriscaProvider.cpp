/*
 * Passes an event to the log and then to the telemetry and, where the configuration asks for it,
 * has the same data checked by a validation service. The check starts after the event has been
 * handed over, and what it finds is only logged, so it cannot hold back or change the event. The
 * two TrackEvent overloads differ in where the URN for the check comes from: one looks it up from
 * the enum, the other is given it.
 */
#include "BriscaProvider.h"

#include "Pryx/Core/HttpExtensions.h"
#include "Pryx/Core/UriExtensions.h"
#include "Pryx/Logic/Analytics/EventVariables.h"

namespace Pryx::Logic {

namespace {
struct BriscaValidationError : RecordOf<BriscaValidationError> {
    QString Message;
    QString ErrorType;

    RECORD(FIELD(Message, "Message"), FIELD(ErrorType, "ErrorType"))
};

struct BriscaValidationSummary : RecordOf<BriscaValidationSummary> {
    QString EventUrn;
    QString ErrorType;
    Ref<BriscaValidationError> Error;
    Json ContextVariables; // the event that was refused

    RECORD(
        FIELD(EventUrn, "EventUrn"),
        FIELD(ErrorType, "ErrorType"),
        FIELD(Error, "Error"),
        FIELD(ContextVariables, "ContextVariables")
    )
};

void LogEvent(const QString& name, BriscaTrackingCategory category, const Values& data) {
    const char* generation = category == BriscaTrackingCategory::Legacy ? "BRISCA v1" : "BRISCA v2";
    Core::Logger::Current()->Log(name, generation, Core::LogLevel::Information, SortedByName(data));
}

// As the validator knows it; empty when it does not.
QString ValidatedUrnOf(BriscaEvent event) {
    if (event == BriscaEvent::BackgroundPlaybackStarted)
        return "urn:pryx:event:fed:media:playback:background:started";
    // Relies on the order in which BriscaEvent is declared: values up to PurchaseCompleted take
    // their URN from the enum's Wire text, while a later one is logged and gets an empty URN, for
    // which Validate does nothing.
    if (event <= BriscaEvent::PurchaseCompleted)
        return InfoOf<BriscaEvent>().Find(int(event))->Wire;
    LogFlaw(QString("The BRISCA event \"%1\" is not currently being tracked.").arg(NameOf(event)));
    return {};
}

void LogRefusal(const QByteArray& body, const Json& event) {
    try {
        const auto summary = FromJson<BriscaValidationSummary>(Json::Parse(body));
        // Set after parsing, so that the log shows the event as it was sent, whatever the answer
        // held in this field.
        summary->ContextVariables = event;
        LogFlaw("BRISCA validation failure", Core::LogLevel::Error, summary);
    } catch (const Failure&) {
        Alert("Failed to deserialize BRISCA validation message.", Caught::Current());
    }
}
} // namespace

void BriscaProvider::TrackEvent(BriscaEvent event, const Values& data) {
    LogEvent(NameOf(event), BriscaTrackingCategory::Legacy, data);
    needs_.UserActivity->TrackEvent(event, Value(data).ToJson());
    if (needs_.Configuration->Brisca->IsEventValidationEnabled)
        Validate(ValidatedUrnOf(event), data);
}

void BriscaProvider::TrackEvent(
    const QString& eventUrn, BriscaTrackingCategory category, const Values& data
) {
    LogEvent(eventUrn, category, data);
    needs_.UserActivity->TrackEvent(eventUrn, Value(data).ToJson());
    if (needs_.Configuration->Brisca->IsEventValidationEnabled)
        Validate(eventUrn, data);
}

void BriscaProvider::Validate(const QString& eventUrn, const Values& data) {
    if (!eventUrn.isEmpty())
        Detach(TryValidateEventAsync(eventUrn, data), "Unable to validate " + eventUrn);
}

// The URN and the data are taken by value because the coroutine can go on after the caller has
// returned, when references to its arguments could be gone.
Task<> BriscaProvider::TryValidateEventAsync(QString eventUrn, Values data) {
    const Json event = Value(data).ToJson();
    const System::HttpRequest request{
        .Method = "POST",
        .Url = Core::AppendQueryString(QUrl(needs_.Configuration->Brisca->ValidationUrl), "type", eventUrn),
        .Headers = {{"Content-Type", "application/json; charset=utf-8"}, {"accept", "application/json"}},
        .Body = event.Write(),
    };
    const auto sent = co_await Settle(Core::HttpExtensions::SendAsync(needs_.Http, request));
    if (sent.Failure) {
        // A cancelled request ends here too, but without an alert.
        if (!sent.Failed<Cancelled>())
            Alert("Failed to communicate with the BRISCA validation service.", sent.Failure);
        co_return;
    }
    const auto response = co_await sent.Work;
    // A 400 carries the reasons in its body. Any other status outside 200 to 299 is logged by
    // number: 204 / 100 is 2 and passes, 503 / 100 is 5 and does not.
    if (response->Status == 400)
        LogRefusal(co_await response->Body(), event);
    else if (response->Status / 100 != 2)
        LogFlaw(QString("BRISCA validation service failed with status code %1").arg(response->Status));
}

} // namespace Pryx::Logic
