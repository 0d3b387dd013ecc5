#pragma once
// What the advisory before a title answers, as an IModalResult. Unless it was completed, the title does not
// start.

#include "Pryx/Logic/Navigation/ModalResults.h"

namespace Pryx::Logic {

ENUM(NegativeStereotypeInterstitialPageResult, None, Completed)

} // namespace Pryx::Logic
