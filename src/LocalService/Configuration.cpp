#include "Capabilities.h"
#include "Server.h"

namespace LocalService {

// The settings of data/client.json, with an endpoint for each route that names one.
static Json ClientDocument(const Server& server) {
    const Json settings = ReadData("client.json");
    Json services = Json::Object();
    for (const Json& service : settings[u"services"].Members()) {
        const Json endpoints =
            Fields({{"endpoints", server.Routes.Endpoints(service.Name, server.Origin())}});
        services.Add(
            service.Name, Merged(service, Fields({{"client", Merged(service[u"client"], endpoints)}}))
        );
    }
    return Merged(settings, Fields({{"services", services}}));
}

void AddConfiguration(Server& server) {
    server.Routes.Add(Route{
        .Method = "GET",
        .Path = "/configs/v2.0/quenda/{runtime}/{version}/os/{platform}/{environment}.json",
        .Run = [](const Request&) { return ReadData("application.json"); }
    });
    server.Routes.Add(Route{
        .Method = "GET",
        .Path =
            "/kest-sdk/{configuration}/{client}/{family}/{version}/{runtime}/{profile}/{environment}.json",
        .Run = [&server](const Request&) { return ClientDocument(server); }
    });
}

} // namespace LocalService
