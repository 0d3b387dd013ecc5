#include "SuspensionService.h"

namespace Pryx::Logic {

Task<> SuspensionService::SuspendAsync() {
    suspension_ = SaveAllAsync();
    return *suspension_;
}

// A service that fails keeps neither the others from saving nor the state from being written. Nor does a page
// or a token that waits for a silent network: the machine sleeps in some 5 s, of which leaving a co-viewing
// group may have taken 2 s.
Task<> SuspensionService::SaveAllAsync() {
    constexpr TimeSpan Patience = 1s;
    const auto pages = Try(manager_->SuspendAsync(), "Unable to suspend a page", Also::Cancellations);
    co_await Settle(Wait(pages, {}, Patience));
    const auto services = ForEachAsync(&Core::UI::ISuspendable::SuspendAsync);
    co_await Settle(Wait(services, {}, Patience));
    const auto saved = co_await Settle(manager_->SaveAsync());
    co_await services;
    if (exit_->IsExitDue())
        co_await exit_->ExitAppAsync();
    if (saved.Failure)
        saved.Failure.Throw();
}

// The machine may have slept in the middle of a suspension. Its rest would silence what has just resumed.
Task<> SuspensionService::ResumeAsync() {
    constexpr TimeSpan Patience = 10s;
    if (suspension_)
        co_await Settle(Wait(*suspension_, {}, Patience));
    co_await ForEachAsync(&Core::UI::ISuspendable::ResumeAsync);
    co_await manager_->ResumeAsync();
}

Task<> SuspensionService::ForEachAsync(Task<> (Core::UI::ISuspendable::*step)()) {
    std::vector<AnyTask> steps;
    for (const auto& item : items_->All)
        steps.push_back((item.Get()->*step)());
    co_await Try(WhenAll(steps), "Unable to suspend or resume a service", Also::Cancellations);
}

} // namespace Pryx::Logic
