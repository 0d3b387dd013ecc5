#include "Module.h"

#include "Pryx/Core/UI/Registry.h"

namespace Pryx {

void AddSignIn(Registry&) {}

} // namespace Pryx
