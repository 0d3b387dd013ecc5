#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddStringsForProcess(Registry& app);
void AddStrings(Registry& app);

} // namespace Pryx
