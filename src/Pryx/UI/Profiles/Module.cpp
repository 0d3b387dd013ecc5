#include "Module.h"

#include "Pryx/Core/UI/Registry.h"

namespace Pryx {

void AddProfiles(Registry&) {}

} // namespace Pryx
