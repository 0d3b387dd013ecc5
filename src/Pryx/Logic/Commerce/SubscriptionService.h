#pragma once
// ISubscriptionService: the subscriptions of the account. It is the session's own service.

#include "Kest/Sdk/Commerce/SubscriptionApi.h"

namespace Pryx::Logic {

using ISubscriptionService = Kest::Sdk::Subscription::ISubscriptionApi;

} // namespace Pryx::Logic
