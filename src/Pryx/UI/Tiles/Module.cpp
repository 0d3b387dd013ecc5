/*
 * Registers the services that tiles share across the application.
 */
#include "Module.h"

#include "Pryx/Core/UI/Registry.h"
#include "ViewTracking.h"

namespace Pryx {

using namespace Logic;
using namespace UI;

void AddTiles(Registry& app) {
    app.Share<TileServices>();
}

} // namespace Pryx
