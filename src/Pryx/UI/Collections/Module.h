/*
 * Declares the call that enters the collection pages and their services.
 */
#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddCollections(Registry& app);

} // namespace Pryx
