#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddContent(Registry& app);

} // namespace Pryx
