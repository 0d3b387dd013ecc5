#include "Module.h"

#include "Pryx/Core/UI/Registry.h"

namespace Pryx {

void AddPairing(Registry&) {}

} // namespace Pryx
