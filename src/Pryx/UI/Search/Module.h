#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddSearch(Registry& app);

} // namespace Pryx
