#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddExperimentsForProcess(Registry& app);
void AddExperiments(Registry& app);

} // namespace Pryx
