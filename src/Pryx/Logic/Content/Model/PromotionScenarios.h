#pragma once
// The labels that a details page shows in place of its own when the test harness opens it.

#include "KavoAsset.h"

namespace Pryx::Logic {

// Their dates count from now. Absent for an unknown id.
List<Ref<PromotionalLabel>> GetDetailPromotionalLabelsFromTestScenarioId(int id);

} // namespace Pryx::Logic
