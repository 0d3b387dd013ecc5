/*
 * Registers the broadcast and activation services in the application's registry, each under its
 * interface.
 */
#include "Module.h"

#include "CtvActivationService.h"
#include "Pryx/Core/UI/Registry.h"

namespace Pryx {

void AddPairing(Registry& app) {
    app.Share<System::IBroadcastService, System::BroadcastService>();
    app.Share<Logic::ICtvActivationService, Logic::CtvActivationService>();
}

} // namespace Pryx
