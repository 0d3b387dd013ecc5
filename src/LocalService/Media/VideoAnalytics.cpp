#include "LocalService/Server/Server.h"
#include "Module.h"

namespace LocalService {

static Json ReportIn(const Request& request) {
    try {
        Json report = Json::Parse(request.Body);
        if (report[u"sessionId"].IsText() && report[u"events"].GetKind() == Json::Kind::Array)
            return report;
    } catch (const JsonFailure&) {
        // Refused like every other body that is no report.
    }
    throw Refusal(400, "payload.invalid", "The body is not a report of a session.");
}

// The gateway that hears how playbacks went. Its control address shows the latest reports, the newest last.
void AddVideoAnalytics(Server& server) {
    const auto reports = std::make_shared<std::vector<Json>>();
    const auto take = [reports](const Request& request) {
        constexpr std::size_t MostKept = 100;
        Json report = ReportIn(request);
        if (report[u"customerKey"].ToText() != "local")
            throw Refusal(403, "customer-key.invalid");
        if (reports->size() == MostKept)
            reports->erase(reports->begin());
        reports->push_back(std::move(report));
        return Answer(Json::Object());
    };
    const auto show = [reports](const Request&) { return Answer(Json::Array(*reports)); };
    server.Routes.Add({.Method = "POST", .Path = "/video-analytics"}, take);
    server.Routes.Add({.Method = "GET", .Path = "/control/video-analytics"}, show);
}

} // namespace LocalService
