#pragma once
// ICommerceService: prices, orders and payment methods. It is the session's own service.

#include "Kest/Sdk/Commerce/CommerceApi.h"

namespace Pryx::Logic {

using ICommerceService = Kest::Sdk::Commerce::ICommerceApi;

} // namespace Pryx::Logic
