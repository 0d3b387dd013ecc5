/*
 * Declares the call that adds pairing to an application's registry.
 */
#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddPairing(Registry& app);

} // namespace Pryx
