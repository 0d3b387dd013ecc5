#include "Module.h"

namespace LocalService {

void AddTelemetry(Server& server) {
    AddEvents(server);
    AddReports(server);
}

} // namespace LocalService
