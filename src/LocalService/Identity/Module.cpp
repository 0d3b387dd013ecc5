#include "Module.h"

namespace LocalService {

void AddIdentity(Server& server) {
    AddSite(server);
    AddGuests(server);
    AddRecovery(server);
    AddPairing(server);
}

} // namespace LocalService
