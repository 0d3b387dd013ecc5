#include "Module.h"

#include "Pryx/Core/UI/Registry.h"

namespace Pryx {

void AddDeveloper(Registry&) {}

} // namespace Pryx
