/*
 * Declares how the tiles' services get into the registry.
 */
#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddTiles(Registry& app);

} // namespace Pryx
