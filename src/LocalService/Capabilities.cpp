/*
 * Adds the capabilities to the server in the order of one list; a function declared in the header
 * has no effect until it is called.
 */
#include "Capabilities.h"

namespace LocalService {

void AddCapabilities(Server& server) {
    // The type of the list can be deduced only while all entries have the same signature.
    const auto all = {
        AddConfiguration,
        AddControl,
        AddSessions,
        AddAccounts,
        AddProfiles,
        AddIdentity,
        AddAccountService,
        AddLocalization,
        AddContent,
        AddFilms,
        AddTelemetry,
        AddPictures,
        AddReports,
    };
    for (const auto add : all)
        add(server);
}

} // namespace LocalService
