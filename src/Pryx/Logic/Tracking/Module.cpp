#include "Module.h"

#include "ActivitySessionService.h"
#include "Pryx/Core/UI/Registry.h"
#include "TrackingService.h"

namespace Pryx {

using namespace Logic;

void AddTracking(Registry& app) {
    app.Share<ActivitySessionService>();
    app.Share<TrackingService>();
    app.Same<ITrackingService, TrackingService>();
}

} // namespace Pryx
