#pragma once
// ISubscriptionApi: the subscriptions of the account that is signed in. Nothing is cached.

#include "SubscriberModels.h"
#include "SubscriptionModels.h"

namespace Kest::Sdk {
class ServiceCaller;
}

namespace Kest::Sdk::Account {
class ISubscriptionManager;
}

namespace Kest::Sdk::Subscription {

struct SubscriberInfoRequestParameters {
    std::optional<Subscriber::SubscriptionState> SubscriptionState; // only the subscriptions in it
    std::optional<bool> IncludeChurnedSubscriptions;
};

class ISubscriptionApi {
public:
    virtual ~ISubscriptionApi() = default;

    virtual Task<List<Ref<Subscription>>> GetSubscriptionsAsync(CancellationToken cancellation = {}) = 0;

    // These fail with SubscriptionNotFoundException when there is none.
    virtual Task<Ref<Subscriber::SubscriberInfo>> GetSubscriberInfoAsync(
        SubscriberInfoRequestParameters parameters, CancellationToken cancellation
    ) = 0;
    virtual Task<Ref<Subscriber::Subscription>> GetAccountSubscriptionAsync(
        QString subscriptionId, CancellationToken cancellation = {}
    ) = 0;

    Task<Ref<Subscriber::SubscriberInfo>> GetSubscriberInfoAsync(CancellationToken cancellation = {}) {
        return GetSubscriberInfoAsync({}, std::move(cancellation));
    }
};

Ref<ISubscriptionApi> MakeSubscriptionApi(Ref<ServiceCaller> service);
Ref<Account::ISubscriptionManager> MakeSubscriptionManager(Ref<ServiceCaller> service);

} // namespace Kest::Sdk::Subscription
