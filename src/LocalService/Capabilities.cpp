#include "Capabilities.h"

namespace LocalService {

void AddCapabilities(Server& server) {
    for (const auto add : {AddConfiguration, AddControl, AddSessions})
        add(server);
}

} // namespace LocalService
