#include "Module.h"

#include "Pryx/Core/UI/Registry.h"

namespace Pryx {

void AddDetails(Registry&) {}

} // namespace Pryx
