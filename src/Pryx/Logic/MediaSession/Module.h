/*
 * Declares the two functions that register playback services in a Registry.
 */
#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddMediaSessionForProcess(Registry& app);
void AddMediaSession(Registry& app);

} // namespace Pryx
