#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddStartupForProcess(Registry& app);
void AddStartup(Registry& app);

} // namespace Pryx
