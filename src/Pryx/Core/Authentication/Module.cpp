#include "Module.h"

#include "Pryx/Core/UI/Registry.h"

namespace Pryx {

void AddAuthentication(Registry&) {}

} // namespace Pryx
