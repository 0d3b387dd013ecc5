/*
 * Answers the "globalization" route with the contents of globalization.json and the interface
 * language chosen from the caller's preferred ones. If the device was prepared for an account, the
 * same answer also carries a token and a session for it.
 */
#include "Catalogue.h"
#include "LocalService/Accounts/People.h"
#include "LocalService/Accounts/Sessions.h"
#include "Module.h"

namespace LocalService {

// A prepared device is told so with the first answer that it asks the graph for.
static void TellPrepared(Server& server, GraphCall& call) {
    const Ref<Device>* found = server.State.Devices.Find(call.Http.Caller->Device);
    const Ref<Device> device = found ? *found : Ref<Device>();
    if (!device || device->SignsInto.isNull())
        return;
    // The exchange empties SignsInto before the checks below, so a device goes through this once,
    // even if the account is gone or the caller already has one.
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
        QStringList preferred;
        for (const Json& language : call.Variables[u"preferredLanguages"].Members())
            preferred += language.ToText();
        return Merged(ReadData("globalization.json"), Fields({{"uiLanguage", ChosenLanguage(preferred)}}));
    });
}

} // namespace LocalService
