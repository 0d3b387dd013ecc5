/*
 * Calls each module once, so that the server knows all their addresses. A new module needs its
 * include and its call here, or its addresses are not served.
 */
#include "Modules.h"

#include "Accounts/Module.h"
#include "Catalogue/Module.h"
#include "Commerce/Module.h"
#include "CoViewing/Module.h"
#include "Identity/Module.h"
#include "Media/Module.h"
#include "Server/Module.h"
#include "Staff/Module.h"
#include "Telemetry/Module.h"

namespace LocalService {

void AddModules(Server& server) {
    AddServer(server);
    AddAccounts(server);
    AddCatalogue(server);
    AddMedia(server);
    AddTelemetry(server);
    AddIdentity(server);
    AddCommerce(server);
    AddCoViewing(server);
    AddStaff(server);
}

} // namespace LocalService
