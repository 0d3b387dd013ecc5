/*
 * Serves the documents from which an application learns its addresses and settings. They are put
 * together for each request from the data files and the server's current origins: Filled replaces
 * placeholders in the text, and ClientDocument merges the registered routes and the socket into
 * the settings. The "hosts" addresses in the deployment document lead back to routes that
 * AddConfiguration sets up.
 */
#include "LocalService/Accounts/Phone.h"
#include "Module.h"
#include "Server.h"

namespace LocalService {

// Addresses stand in the data as {origin}, {secureOrigin}, {host} and {secureHost}.
static Json Filled(const Json& document, const Server& server) {
    // Works on the written text, so a placeholder is found at any depth, in names as well as in
    // values.
    QByteArray text = document.Write();
    text.replace("{origin}", server.Origin().toUtf8());
    text.replace("{secureOrigin}", server.SecureOrigin().toUtf8());
    // The authority is the origin without its scheme but with its port.
    text.replace("{secureHost}", QUrl(server.SecureOrigin()).authority().toUtf8());
    text.replace("{host}", QUrl(server.Origin()).authority().toUtf8());
    return Json::Parse(text);
}

// Where an application finds this service, in the form of its own file of addresses.
static Json Deployment(const Server& server) {
    // These paths have to match the hosts in AddConfiguration, or the client document is not found
    // there.
    const Json hosts = Fields({
        {"Development", QString(server.Origin() + "/hosts/dev")},
        {"Staging", QString(server.Origin() + "/hosts/staging")},
    });
    const Json settings = Fields({
        {"configScheme", "http"},
        {"configDomain", QUrl(server.Origin()).authority()},
        {"sdkConfigHosts", hosts},
    });
    return Fields({
        {"settings", settings},
        {"staff", Filled(ReadData("staff.json")[u"settings"], server)},
        {"configuration", Filled(ReadData("application.json"), server)},
        {"certificateAuthority", QString::fromLatin1(server.Certificate.Public)},
        {"localAddress", LocalAddress(server).toString()},
    });
}

Json ClientDocument(const Server& server) {
    const Json settings = ReadData("client.json");
    Json services = Json::Object();
    for (const Json& service : settings[u"services"].Members()) {
        // Endpoints are merged two levels down, so whatever else the file says about a service and
        // its client stays.
        const Json endpoints =
            Fields({{"endpoints", server.Routes.Endpoints(service.Name, server.Origin())}});
        services.Add(
            service.Name, Merged(service, Fields({{"client", Merged(service[u"client"], endpoints)}}))
        );
    }
    // The socket has its own address rather than a route, so its endpoint is written by hand in
    // the shape of the others.
    const Json socket =
        Fields({{"local", Fields({{"href", server.Socket.Url().toString()}, {"headers", Json::Object()}})}});
    const Json sockets = Fields({{"socket", Fields({{"client", Fields({{"endpoints", socket}})}})}});
    return Merged(settings, Fields({{"services", Merged(services, sockets)}}));
}

void AddConfiguration(Server& server) {
    server.Routes.Add({.Method = "GET", .Path = "/deployment.json"}, [&server](const Request&) {
        return Deployment(server);
    });
    server.Routes.Add(
        {.Method = "GET", .Path = "/static/uwp/v0.1/debug/{key}.json"},
        [](const Request& request) {
            // Only the key "local" is known, and it has nothing to change: the answer is an empty
            // object.
            if (request.Parts["key"] != "local")
                throw Refusal(404, "not-found");
            return Answer(Json::Object());
        }
    );
    server.Routes.Add(
        {.Method = "GET", .Path = "/configs/v2.0/quenda/{runtime}/{version}/os/{platform}/{environment}.json"
        },
        [&server](const Request&) { return Filled(ReadData("application.json"), server); }
    );
    // The same document under three paths; the empty host serves it at the plain one.
    for (const QString host : {"", "/hosts/dev", "/hosts/staging"})
        server.Routes.Add({.Method = "GET", .Path = host + ClientDocumentPath}, [&server](const Request&) {
            return ClientDocument(server);
        });
}

} // namespace LocalService
