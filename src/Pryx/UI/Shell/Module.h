#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddShell(Registry& app);

} // namespace Pryx
