/*
 * Answers a client's analytics calls and remembers what it sent, so that it can be looked at
 * afterwards. Beacons come in by their own address and events through the function that
 * AddAnalytics returns; both end in one Collected, which /control/analytics shows. Validation
 * stands apart: it checks an event's fields and stores nothing.
 */
#include "Module.h"

#include "LocalService/Server/Server.h"

namespace LocalService {

namespace {
// The newest come last.
struct Collected : Object {
    std::vector<Json> Events;
    std::vector<Json> Beacons;
};

// Holds a list to its newest 1000 items by dropping the first, which is the oldest, before the
// next is added.
void Keep(std::vector<Json>& kept, Json item) {
    constexpr std::size_t MostKept = 1000;
    if (kept.size() >= MostKept)
        kept.erase(kept.begin());
    kept.push_back(std::move(item));
}

Answer TakeBeacon(Collected& collected, const Request& request) {
    // A beacon must name a page or, failing that, carry pev2.
    if (request.Value("pageName").isEmpty())
        request.Needed("pev2");
    Json beacon = Json::Object();
    // The parameters are stored decoded, as a reader of the list expects them.
    for (const auto& [name, value] : request.Query.queryItems(QUrl::FullyDecoded))
        beacon.Add(name, value);
    Keep(collected.Beacons, beacon);
    return Answer(Json::Object());
}

// By the last segment of the event's name.
QStringList RequiredFieldsOf(const QString& eventUrn) {
    // The lists build on each other: a container needs the six fields of a page and two more, and
    // an interaction those eight and three of its own.
    const QStringList page{"timestamp", "activitySessionId", "pageName", "pageViewId", "pageId", "pageKey"};
    const QStringList container = page + QStringList{"containerType", "containerViewId"};
    const QHash<QString, QStringList> fields{
        {"pageView", page},
        {"containerView", container + QStringList{"containerKey", "elementsPerWidth"}},
        {"interaction", container + QStringList{"elementType", "interactionType", "interactionId"}},
        {"input", container + QStringList{"elementType", "inputType", "inputId"}},
    };
    // A type that ends in ":pageView" finds the list for pageView; an ending that is not in the
    // table needs a timestamp and nothing else.
    return fields.value(eventUrn.section(u':', -1), {"timestamp"});
}

// Stops at the first missing field in the order of the list, so an event that lacks several is
// told of one at a time. A field that is present but null counts as missing.
Answer Validate(const Request& request) {
    const QString eventUrn = request.Needed("type");
    const Json event = request.Content();
    for (const QString& field : RequiredFieldsOf(eventUrn))
        if (event[field].IsNull()) {
            const Json error =
                Fields({{"Message", QString(field + " is missing.")}, {"ErrorType", "MissingField"}});
            Answer refusal(Fields({{"EventUrn", eventUrn}, {"ErrorType", "Schema"}, {"Error", error}}));
            refusal.Status = 400;
            return refusal;
        }
    return Answer(Json::Object());
}

// Events whose name does not begin with "urn:pryx:" are passed over. Of the rest, the name and the
// data are kept, without the envelope.
void CollectEvent(Collected& collected, const Json& event) {
    const Json& client = event[u"client"];
    if (client[u"event"].ToText().startsWith("urn:pryx:"))
        Keep(collected.Events, Fields({{"event", client[u"event"]}, {"data", client[u"data"]}}));
}
} // namespace

std::function<void(const Json& event)> AddAnalytics(Server& server) {
    // The handlers and the returned function each capture this reference by value, so the lists
    // outlast this call and are the same for all of them.
    const auto collected = New<Collected>();
    const auto add = [&server](const char* method, const char* path, auto run) {
        server.Routes.Add({.Method = method, .Path = path}, run);
    };
    add("GET", "/id", [](const Request& request) {
        request.Needed("d_orgid");
        // The id is fixed, so every visitor is the same one.
        return Answer(Fields({{"d_mid", "1"}, {"id_sync_ttl", 3600}}));
    });
    add("GET", "/b/ss/{suite}/0", [collected](const Request& request) {
        return TakeBeacon(*collected, request);
    });
    add("POST", "/validate/event", Validate);
    add("GET", "/control/analytics", [collected](const Request&) {
        return Answer(
            Fields({{"events", Json::Array(collected->Events)}, {"beacons", Json::Array(collected->Beacons)}})
        );
    });
    return [collected](const Json& event) { CollectEvent(*collected, event); };
}

} // namespace LocalService
