#include "Module.h"

namespace LocalService {

void AddServer(Server& server) {
    AddConfiguration(server);
    AddControl(server);
}

} // namespace LocalService
