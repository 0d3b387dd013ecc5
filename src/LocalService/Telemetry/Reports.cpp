#include "LocalService/Server/Server.h"
#include "Module.h"

namespace LocalService {

// Collects what applications report of their crashes and faults. The newest come last.
void AddReports(Server& server) {
    server.Routes.Add(Route{
        .Method = "POST",
        .Path = "/api/{project}/envelope/",
        .Run =
            [&server](const Request& request) {
        constexpr int MostKept = 100;
        if (server.Reports.size() >= MostKept)
            server.Reports.removeFirst();
        server.Reports += request.Body;
        return Answer(Fields({{"id", "local"}}));
    },
        .BodyType = "application/x-sentry-envelope"
    });
    server.Routes.Add(Route{.Method = "GET", .Path = "/control/reports", .Run = [&server](const Request&) {
        Answer answer;
        answer.Body = server.Reports.join('\n');
        answer.Type = "text/plain";
        return answer;
    }});
}

} // namespace LocalService
