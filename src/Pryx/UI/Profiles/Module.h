#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddProfiles(Registry& app);

} // namespace Pryx
