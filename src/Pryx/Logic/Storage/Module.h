#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddStorageForProcess(Registry& app);
void AddStorage(Registry& app);

} // namespace Pryx
