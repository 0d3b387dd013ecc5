#include "Module.h"

#include "Pryx/Core/UI/Registry.h"

namespace Pryx {

void AddSubscribe(Registry&) {}

} // namespace Pryx
