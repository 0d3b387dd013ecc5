#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddCommerce(Registry& app);

} // namespace Pryx
