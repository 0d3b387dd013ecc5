/*
 * Declares the two steps that register navigation with a Registry.
 */
#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddNavigationForProcess(Registry& app);
void AddNavigation(Registry& app);

} // namespace Pryx
