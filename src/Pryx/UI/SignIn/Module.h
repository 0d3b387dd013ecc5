#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddSignIn(Registry& app);

} // namespace Pryx
