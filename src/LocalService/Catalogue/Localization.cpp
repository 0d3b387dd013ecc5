#include "LocalService/Accounts/People.h"
#include "LocalService/Accounts/Sessions.h"
#include "Module.h"

namespace LocalService {

// Of the languages that the service speaks, the first that the client prefers.
static QString ChosenLanguage(const Json& supported, const Json& preferred) {
    for (const Json& wanted : preferred.Members())
        for (const Json& language : supported.Members())
            if (wanted.ToText().section('-', 0, 0) == language.ToText().section('-', 0, 0))
                return language.ToText();
    return "en";
}

// A prepared device is told so with the first answer that it asks the graph for.
static void TellPrepared(Server& server, GraphCall& call) {
    const Ref<Device>* found = server.State.Devices.Find(call.Http.Caller->Device);
    const Ref<Device> device = found ? *found : Ref<Device>();
    if (!device || device->SignsInto.isNull())
        return;
    const Ref<Account> account = server.State.FindAccount(std::exchange(device->SignsInto, QString()));
    server.State.Changed();
    if (!account || !call.Http.Caller->Account.isEmpty())
        return;
    const Claims claims = SignedIn(*account, *call.Http.Caller);
    call.Sdk.Add("token", SessionTokens(server, claims));
    call.Sdk.Add("session", SessionOf(server, claims));
}

void AddLocalization(Server& server) {
    server.Routes.Add("globalization", Caller::Device, [&server](GraphCall& call) {
        TellPrepared(server, call);
        const Json document = ReadData("globalization.json");
        const QString chosen =
            ChosenLanguage(document[u"supportedUiLanguages"], call.Variables[u"preferredLanguages"]);
        return Merged(document, Fields({{"uiLanguage", chosen}}));
    });
}

} // namespace LocalService
