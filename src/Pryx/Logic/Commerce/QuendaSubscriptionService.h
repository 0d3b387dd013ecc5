#pragma once
// IQuendaSubscriptionService: whether, and by which subscription, the user may watch. A base subscription is
// one to the service itself, not the early access to one title.

#include "Kest/Sdk/SdkSession.h"
#include "SubscriptionService.h"

namespace Pryx::Logic {

class IQuendaSubscriptionService {
public:
    using Subscription = Kest::Sdk::Subscription::Subscription;
    using SubscriberSubscription = Kest::Sdk::Subscription::Subscriber::Subscription;

    virtual ~IQuendaSubscriptionService() = default;

    virtual Task<bool> IsSubscriberAsync(CancellationToken cancellation) = 0;
    virtual Task<List<Ref<SubscriberSubscription>>> GetEntitledOrPausedBaseSubscriptionsAsync(
        CancellationToken cancellation
    ) = 0;
    virtual Task<Ref<Subscription>> GetActiveBaseSubscriptionAsync(CancellationToken cancellation) = 0;
};

class QuendaSubscriptionService : public Object, public IQuendaSubscriptionService {
public:
    QuendaSubscriptionService(
        Ref<Kest::Sdk::SdkSession> session, Ref<ISubscriptionService> subscriptionService
    )
        : session_(std::move(session)),
          subscriptionService_(std::move(subscriptionService)) {}

    Task<bool> IsSubscriberAsync(CancellationToken cancellation) override;
    Task<List<Ref<SubscriberSubscription>>> GetEntitledOrPausedBaseSubscriptionsAsync(
        CancellationToken cancellation
    ) override;
    Task<Ref<Subscription>> GetActiveBaseSubscriptionAsync(CancellationToken cancellation) override;

private:
    Ref<Kest::Sdk::SdkSession> session_;
    Ref<ISubscriptionService> subscriptionService_;
};

} // namespace Pryx::Logic
