#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddAccount(Registry& app);

} // namespace Pryx
