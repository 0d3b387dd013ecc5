#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddDeveloper(Registry& app);

} // namespace Pryx
