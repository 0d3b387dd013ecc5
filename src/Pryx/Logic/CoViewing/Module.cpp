#include "Module.h"

#include "Pryx/Core/UI/Registry.h"

namespace Pryx {

void AddCoViewing(Registry&) {}

} // namespace Pryx
