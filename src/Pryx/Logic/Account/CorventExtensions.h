#pragma once
// What the identity service says, as the user is shown it.

#include "PpuAssertions.h"
#include "Pryx/Core/Authentication/Corvent/ICorventService.h"

namespace Pryx::Logic {

QString GetErrorMessage(const Ref<Corvent::CorventServiceError>& error); // a general text when it has none

// Absent when there is nothing to agree to.
Ref<PpuAssertions> GetPpuAssertions(const Ref<Corvent::VannicError>& error);
Ref<PpuAssertions> GetPpuAssertions(const Corvent::SiteConfigData& site); // fails for an incomplete one

} // namespace Pryx::Logic
