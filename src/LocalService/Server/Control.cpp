/*
 * Lets a test or a tool steer the running service from outside. The routes under "/control" act on
 * the server's own state: they close or feed its socket, sign a device in, read a passcode, and
 * list, add or clear faults. Nothing is kept here between calls.
 */
#include "LocalService/Accounts/Devices.h"
#include "LocalService/Commerce/Plans.h"
#include "Module.h"

namespace LocalService {

static Json AllOf(const Faults& faults) {
    Json all = Json::Array();
    for (const auto& fault : faults.All())
        all.Add(ToJson(*fault));
    return all;
}

static Json NewestOf(const Dict<QString>& passcodes) {
    Json newest = Json::Object();
    // Each entry replaces the one before, so the last in the order of the dictionary remains.
    // Without passcodes the answer is an empty object.
    for (const auto& [email, passcode] : passcodes)
        newest = Fields({{"email", email}, {"passcode", passcode}});
    return newest;
}

// {"close": 1011} ends all connections, {"type": …, "data": …} tells all devices something.
static Answer ControlSocket(const Server& server, const Json& content) {
    // "close" wins over a message in the same body. A value that is no integer closes with 1011.
    if (const Json* code = content.Find(u"close"))
        server.Socket.Close(int(code->ToInteger().value_or(1011)));
    else
        server.Socket.SendToAll(TextAt(content, "type"), content[u"data"]);
    return Answer(204);
}

// Stands in for the other device, on which somebody types the code that one shows.
static Answer Activate(Server& server, const Json& content) {
    const QString device = DeviceWithPlate(server, TextAt(content, "licensePlate"));
    const Json* email = content.Find(u"email");
    // Without an email the first account signs in. An email that is given but unknown is refused,
    // not replaced by that account.
    const Ref<Account> account = email ? server.State.FindByEmail(email->ToText()) : server.State.Accounts[0];
    if (!account)
        throw Refusal(404, "account.not.found");
    // The standing is set first, so the account is already active when the device hears of the
    // sign-in.
    const bool signsUp = content[u"signUp"].ToBool();
    if (signsUp)
        SetStanding(server, *account, Standing::Active);
    TellSignedIn(server, device, *account, signsUp);
    return Answer(204);
}

void AddControl(Server& server) {
    server.Routes.Add({.Method = "POST", .Path = "/control/socket"}, [&server](const Request& request) {
        return ControlSocket(server, request.Content());
    });
    server.Routes.Add({.Method = "POST", .Path = "/control/activate"}, [&server](const Request& request) {
        return Activate(server, request.Content());
    });
    server.Routes.Add({.Method = "GET", .Path = "/control/passcodes"}, [&server](const Request&) {
        return NewestOf(server.Passcodes);
    });
    const QString path = "/control/faults";
    server.Routes.Add({.Method = "GET", .Path = path}, [&server](const Request&) {
        return AllOf(server.Faults);
    });
    server.Routes.Add({.Method = "POST", .Path = path}, [&server](const Request& request) {
        // A body that does not describe a fault is the caller's mistake and answers 400 with the
        // reason; the list then stays as it was.
        try {
            server.Faults.Add(*FromJson<Fault>(request.Content()));
        } catch (const JsonFailure& failure) {
            throw Refusal(400, "payload.invalid", failure.Message);
        }
        return AllOf(server.Faults);
    });
    server.Routes.Add({.Method = "DELETE", .Path = path}, [&server](const Request&) {
        server.Faults.Clear();
        return Answer(204);
    });
}

} // namespace LocalService
