#pragma once

#include "Kest/Sdk/Orchestration/Models/Account.h"

namespace Pryx::Logic {

// From the map in which the REST service names them. What is missing or of another kind stays absent.
Ref<Kest::Sdk::Orchestration::Models::AccountAttributes> ReadAccountAttributes(const Dict<Json>& attributes);

} // namespace Pryx::Logic
