#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddAuthentication(Registry& app);

} // namespace Pryx
