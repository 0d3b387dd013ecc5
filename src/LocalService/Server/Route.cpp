#include "Route.h"

namespace LocalService {

static const QString graphPath = "/graph";

static QRegularExpression PatternOf(const QString& path) {
    static const QRegularExpression variable(R"(\\\{(\w+)\\\})");
    const QString escaped = QRegularExpression::escape(path.section('?', 0, 0));
    QString pattern = escaped;
    return QRegularExpression('^' + pattern.replace(variable, "(?<\\1>[^/]+)") + '$');
}

void Routes::Add(Route route, std::function<Answer(const Request& request)> run) {
    route.Run = std::move(run);
    const QRegularExpression pattern = PatternOf(route.Path);
    entries_.push_back(std::make_unique<Entry>(Entry{std::move(route), pattern}));
}

// Clients write null for what they leave open: it must not replace what is there.
static Json WithoutNulls(const Json& json) {
    if (json.GetKind() != Json::Kind::Object)
        return json;
    Json rest = Json::Object();
    for (const Json& member : json.Members())
        if (!member.IsNull())
            rest.Add(member.Name, WithoutNulls(member));
    return rest;
}

static Answer AnswerOperation(
    const QString& operation, const std::function<Json(GraphCall& call)>& run, const Request& request
) {
    try {
        const Json content = request.Content();
        GraphCall call{.Http = request, .Variables = WithoutNulls(content[u"variables"])};
        Json data = run(call);
        Json body = Json::Object();
        body.Add("data", Json::Object()).Add(operation, std::move(data));
        if (!call.Sdk.Members().empty())
            body.Add("extensions", Fields({{"sdk", call.Sdk}}));
        Answer answer = body;
        answer.Headers.Add("x-kesttech-region", "local"); // of the tokens in it
        return answer;
    } catch (const Refusal& refusal) {
        return Fields({
            {"data", {}},
            {"errors",
             Items(std::vector<Json>{Fields({
                 {"message", refusal.Message},
                 {"extensions", Fields({{"code", refusal.Reason}})},
                 {"path", Items(QStringList{operation})},
             })})},
        });
    }
}

void Routes::Add(const QString& operation, Caller who, std::function<Json(GraphCall& call)> run) {
    const Route route{
        .Endpoint = "orchestration/" + operation,
        .Method = "POST",
        .Path = graphPath + '/' + operation,
        .Who = who,
    };
    Add(route, [operation, run = std::move(run)](const Request& request) {
        return AnswerOperation(operation, run, request);
    });
}

// The first field that a document asks for: many have no name of their own.
static QString RootFieldOf(const Request& request) {
    static const QRegularExpression field(R"(\{\s*(\w+))");
    try {
        return field.match(request.Content()[u"query"].ToText()).captured(1);
    } catch (const Refusal&) {
        return {};
    }
}

Routes::Match Routes::Find(const Request& request) const {
    const QString path = request.Path == graphPath ? graphPath + '/' + RootFieldOf(request) : request.Path;
    const QByteArray method = request.Method == "HEAD" ? "GET" : request.Method;
    Match match;
    for (const auto& entry : entries_) {
        const QRegularExpressionMatch found = entry->Pattern.match(path);
        if (!found.hasMatch())
            continue;
        if (entry->Route.Method != method) {
            match.IsOtherMethod = true;
            continue;
        }
        match.Route = &entry->Route;
        for (const QString& name : entry->Pattern.namedCaptureGroups())
            if (!name.isEmpty())
                match.Parts.insert(name, found.captured(name));
        break;
    }
    return match;
}

static Json HeadersOf(const Route& route) {
    Json headers = Fields({{"Accept", "application/json"}});
    switch (route.Who) {
    case Caller::Anyone: break;
    case Caller::Application: headers.Add("Authorization", "Bearer {apiKey}"); break;
    case Caller::Device:
    case Caller::Account: headers.Add("Authorization", "Bearer {accessToken}"); break;
    case Caller::Identity: headers.Add("Authorization", "Bearer {identityToken}"); break;
    }
    if (route.Method != "GET" && route.Method != "DELETE")
        headers.Add("Content-Type", QString::fromLatin1(route.BodyType));
    return headers;
}

static Json EndpointAt(const QString& address, const Route& route) {
    Json endpoint = Fields({
        {"method", QString::fromLatin1(route.Method)},
        {"templated", address.contains('{')},
        {"href", address},
        {"timeout", 30},
        {"headers", HeadersOf(route)},
    });
    if (route.Endpoint.startsWith("content/"
        )) // the day for which a tester asks; the catalogue has only today
        endpoint.Add("optionalHeaders", Fields({{"X-DELOREAN", "{time}"}}));
    return endpoint;
}

Json Routes::Endpoints(const QString& service, const QString& origin) const {
    Json endpoints = Json::Object();
    if (service == "orchestration")
        endpoints.Add("query", EndpointAt(origin + graphPath, {.Method = "POST", .Who = Caller::Device}));
    for (const auto& entry : entries_) {
        const Route& route = entry->Route;
        if (route.Endpoint.section('/', 0, 0) == service)
            endpoints.Add(route.Endpoint.section('/', 1), EndpointAt(origin + route.Path, route));
    }
    return endpoints;
}

} // namespace LocalService
