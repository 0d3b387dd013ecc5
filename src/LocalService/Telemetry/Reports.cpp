#include "LocalService/Server/Server.h"
#include "Module.h"

namespace LocalService {

// Collects what applications report of their crashes and faults. The newest come last.
void AddReports(Server& server) {
    server.Routes.Add(
        {.Method = "POST", .Path = "/api/{project}/envelope/", .BodyType = "application/x-sentry-envelope"},
        [&server](const Request& request) {
            constexpr int MostKept = 100;
            if (server.Reports.size() >= MostKept)
                server.Reports.removeFirst();
            server.Reports += request.Body;
            return Answer(Fields({{"id", "local"}}));
        }
    );
    server.Routes.Add({.Method = "GET", .Path = "/control/reports"}, [&server](const Request&) {
        Answer answer;
        answer.Body = server.Reports.join('\n');
        answer.Type = "text/plain";
        return answer;
    });
}

} // namespace LocalService
