#include "Module.h"

#include "ActivitySessionService.h"
#include "Pryx/Core/UI/Registry.h"

namespace Pryx {

using namespace Logic;

void AddTracking(Registry& app) {
    app.Share<ActivitySessionService>();
}

} // namespace Pryx
