#include "Module.h"

#include "Pryx/Core/UI/Registry.h"

namespace Pryx {

void AddSettings(Registry&) {}

} // namespace Pryx
