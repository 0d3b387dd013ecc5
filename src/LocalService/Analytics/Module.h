#pragma once

#include "Platform/Foundation/Json.h"

#include <functional>

namespace LocalService {

class Server;

// Visitors, beacons, and the validation of events. Telemetry hands its events to the function that this
// gives; those of analytics are kept, and shown at /control/analytics.
std::function<void(const Foundation::Json& event)> AddAnalytics(Server& server);

} // namespace LocalService
