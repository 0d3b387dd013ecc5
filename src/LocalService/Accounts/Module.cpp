/*
 * Sets up the account parts of a server, one after the other.
 */
#include "Module.h"

namespace LocalService {

void AddAccounts(Server& server) {
    AddSessions(server);
    AddAccountGraph(server);
    AddProfiles(server);
    AddCredentials(server);
    AddAccountService(server);
    AddPhone(server);
}

} // namespace LocalService
