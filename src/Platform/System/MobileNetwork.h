#pragma once
// MobileNetwork: what the modem that is connected speaks.

#include "Platform/Foundation/Foundation.h"

namespace System {

enum class MobileGeneration { Unknown, Third, Fourth };

// Asks ModemManager. Without it, or when it speaks of several at once, none is known.
Task<MobileGeneration> FindMobileGenerationAsync();

// At once: the last known answer. A call has ModemManager asked again when that is older than a minute.
MobileGeneration KnownMobileGeneration();

} // namespace System
