#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddTracking(Registry& app);

} // namespace Pryx
