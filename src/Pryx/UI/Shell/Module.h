#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddShellForProcess(Registry& app);
void AddShell(Registry& app);

} // namespace Pryx
