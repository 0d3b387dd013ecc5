/*
 * Declares the one call that registers analytics in a Registry.
 */
#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddAnalytics(Registry& app);

} // namespace Pryx
