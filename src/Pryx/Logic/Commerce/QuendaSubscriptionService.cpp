#include "QuendaSubscriptionService.h"

namespace Pryx::Logic {

using Kest::Sdk::Subscription::Subscriber::SubscriptionState;

Task<bool> QuendaSubscriptionService::IsSubscriberAsync(CancellationToken cancellation) {
    co_return (co_await session_->GetSessionAsync(cancellation))->IsSubscriber;
}

auto QuendaSubscriptionService::GetEntitledOrPausedBaseSubscriptionsAsync(CancellationToken cancellation)
    -> Task<List<Ref<SubscriberSubscription>>> {
    const auto subscriber = co_await subscriptionService_->GetSubscriberInfoAsync(cancellation);
    auto found = List<Ref<SubscriberSubscription>>::Empty();
    for (const auto& each : subscriber->Subscriptions) {
        const bool isOver =
            each->State == SubscriptionState::Hold || each->State == SubscriptionState::Churned;
        const bool isEarlyAccess = each->Product && each->Product->EarlyAccess == true;
        if (!isOver && !isEarlyAccess)
            found.Add(each);
    }
    co_return found;
}

// A subscription that does not say whether it is an early access does not count.
auto QuendaSubscriptionService::GetActiveBaseSubscriptionAsync(CancellationToken cancellation)
    -> Task<Ref<Subscription>> {
    const auto subscriptions = co_await subscriptionService_->GetSubscriptionsAsync(cancellation);
    for (const auto& each : subscriptions)
        if (each->IsActive && each->EarlyAccess == false)
            co_return each;
    co_return nullptr;
}

} // namespace Pryx::Logic
