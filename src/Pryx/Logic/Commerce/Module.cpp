#include "Module.h"

#include "Pryx/Core/UI/Registry.h"

namespace Pryx {

void AddCommerce(Registry&) {}

} // namespace Pryx
