#pragma once
// RefreshManager: when to ask for a new token. However many callers want one, one request is under way, and
// after a failure the next waits its time.

#include "Kest/Sdk/Configuration/ServiceConfiguration.h"

namespace Kest::Sdk {

class RefreshManager : public Object {
public:
    using Refresh = std::function<Task<>(QString reason)>;

    RefreshManager(Ref<RetryPolicy> policy, Refresh refresh);

    // Joins the refresh under way or starts one. While it is too early for the next, or when the service has
    // refused, callers get the last failure again; only force asks anew. A caller that cancels ends its
    // waiting, never the refresh.
    Task<> RefreshAsync(bool force, QString reason = {}, CancellationToken cancellation = {});
    bool IsRefreshing() const { return run_.IsRunning(); }
    Caught Refusal() const { return isRefused_ ? lastFailure_ : Caught(); }

private:
    Task<bool> RunAsync(QString reason);

    Ref<RetryPolicy> policy_;
    Refresh refresh_;
    SharedRun<bool> run_;
    Caught lastFailure_;
    bool isRefused_ = false;
    TimeSpan wait_;   // after the next failure of the server, times the multiplier
    TimeSpan next_{}; // when it may be asked again, by Clock::Elapsed
};

} // namespace Kest::Sdk
