/*
 * Declares the single function that adds co-viewing to a given registry.
 */
#pragma once

#include "Pryx/Core/UI/Module.h"

namespace Pryx {

void AddCoViewing(Registry& app);

} // namespace Pryx
