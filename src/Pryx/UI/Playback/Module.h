/*
 * Declares AddPlayback, which takes the app's registry by reference.
 */
#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddPlayback(Registry& app);

} // namespace Pryx
