#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddSubscribe(Registry& app);

} // namespace Pryx
