#include "Module.h"

#include "Pryx/Core/UI/Registry.h"

namespace Pryx {

void AddRooms(Registry&) {}

} // namespace Pryx
