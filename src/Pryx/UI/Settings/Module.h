#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddSettings(Registry& app);

} // namespace Pryx
