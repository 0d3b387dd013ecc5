#pragma once
// IPaywallService: what is on offer. It is the session's own service.

#include "Kest/Sdk/Commerce/PaywallApi.h"

namespace Pryx::Logic {

using IPaywallService = Kest::Sdk::Paywall::IPaywallApi;

} // namespace Pryx::Logic
