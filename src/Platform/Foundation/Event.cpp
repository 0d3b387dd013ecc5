#include "Event.h"

#include <algorithm>
#include <QScopeGuard>

namespace Foundation {

Detail::Subscription::Subscription(Lifetime lifetime, const Object* owner, Handler handler)
    : lifetime_(lifetime),
      owner_(owner),
      handler_(std::move(handler)) {}

bool Detail::Subscription::IsActive() const {
    return !ended_ && (lifetime_ == Lifetime::OfConnection || owner_.Lock());
}

// What an ended handler holds may hold the event. It goes as soon as no handler is running any more.
void Detail::Subscription::Run(void* args) {
    static int running = 0;
    static std::vector<Ref<Subscription>> ended;
    const AnyRef owner = owner_.Lock(); // kept while its handler runs
    const auto leave = qScopeGuard([this] {
        if (ended_)
            ended.emplace_back(this);
        if (--running == 0)
            for (const auto& subscription : std::exchange(ended, {}))
                subscription->handler_ = {};
    });
    ++running;
    handler_(args);
}

Connection& Connection::operator=(Connection&& other) noexcept {
    Connection moved(std::move(other)); // ends the old subscription
    std::swap(subscription_, moved.subscription_);
    return *this;
}

Connection::~Connection() {
    if (subscription_)
        subscription_->End();
}

bool EventBase::HasHandlers() const {
    return std::ranges::any_of(subscriptions_, [](auto& subscription) { return subscription->IsActive(); });
}

void EventBase::Add(Ref<Detail::Subscription> subscription) {
    std::erase_if(subscriptions_, [](auto& old) { return !old->IsActive(); });
    subscriptions_.push_back(std::move(subscription));
}

void EventBase::Run(void* args) const {
    // A copy: a handler that is added meanwhile is called from the next time on, and one that was removed is
    // not called any more.
    const auto subscriptions = subscriptions_;
    for (auto& subscription : subscriptions)
        if (subscription->IsActive())
            subscription->Run(args);
}

} // namespace Foundation
