/*
 * Adds nothing to the registry, so calling it has no effect.
 */
#include "Module.h"

#include "Pryx/Core/UI/Registry.h"

namespace Pryx {

void AddForms(Registry&) {}

} // namespace Pryx
