#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddMediaSession(Registry& app);

} // namespace Pryx
