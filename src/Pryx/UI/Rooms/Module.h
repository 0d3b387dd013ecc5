#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddRooms(Registry& app);

} // namespace Pryx
