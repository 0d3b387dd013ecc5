#include "Capabilities.h"
#include "Server.h"

namespace LocalService {

static Json AllOf(const Faults& faults) {
    Json all = Json::Array();
    for (const auto& fault : faults.All())
        all.Add(ToJson(*fault));
    return all;
}

static Json NewestOf(const Dict<QString>& passcodes) {
    Json newest = Json::Object();
    for (const auto& [email, passcode] : passcodes)
        newest = Fields({{"email", email}, {"passcode", passcode}});
    return newest;
}

void AddControl(Server& server) {
    server.Routes.Add(Route{.Method = "GET", .Path = "/control/passcodes", .Run = [&server](const Request&) {
        return NewestOf(server.Passcodes);
    }});
    const QString path = "/control/faults";
    server.Routes.Add(Route{.Method = "GET", .Path = path, .Run = [&server](const Request&) {
                                return AllOf(server.Faults);
                            }});
    server.Routes.Add(Route{.Method = "POST", .Path = path, .Run = [&server](const Request& request) {
                                try {
                                    server.Faults.Add(*FromJson<Fault>(request.Content()));
                                } catch (const JsonFailure& failure) {
                                    throw Refusal(400, "payload.invalid", failure.Message);
                                }
                                return AllOf(server.Faults);
                            }});
    server.Routes.Add(Route{.Method = "DELETE", .Path = path, .Run = [&server](const Request&) {
                                server.Faults.Clear();
                                return Answer(204);
                            }});
}

} // namespace LocalService
