/*
 * Declares the function that registers the details pages and their services.
 */
#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddDetails(Registry& app);

} // namespace Pryx
