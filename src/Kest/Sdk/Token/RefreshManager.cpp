#include "RefreshManager.h"

#include "Kest/Sdk/Errors/ServiceExceptions.h"
#include "Kest/Sdk/Helpers/RetryManager.h"

namespace Kest::Sdk {

RefreshManager::RefreshManager(Ref<RetryPolicy> policy, Refresh refresh)
    : policy_(std::move(policy)),
      refresh_(std::move(refresh)) {
    Require("retryPolicy", policy_);
    wait_ = policy_->RetryBasePeriod;
}

Task<> RefreshManager::RefreshAsync(bool force, QString reason, CancellationToken cancellation) {
    const bool mustWait = isRefused_ || Clock::Elapsed() < next_;
    if (mustWait && !force && !run_.IsRunning())
        lastFailure_.Throw();
    co_await run_.Join(cancellation, [this, reason](CancellationToken) { return RunAsync(reason); });
}

Task<bool> RefreshManager::RunAsync(QString reason) {
    const auto refreshed = co_await Settle(refresh_(reason));
    lastFailure_ = refreshed.Failure;
    if (!refreshed.Failure) {
        isRefused_ = false;
        wait_ = policy_->RetryBasePeriod;
        next_ = {};
    } else if (refreshed.Failed<Services::BadRequestException>() ||
               refreshed.Failed<Services::UnauthorizedException>()) {
        isRefused_ = true;
    } else if (refreshed.Failed<Services::ServerErrorException>()) {
        wait_ = Detail::NextRetryWait(*policy_, wait_);
        next_ = Clock::Elapsed() + std::max(wait_, ShortestRetryWait);
    } else if (refreshed.Failed<Services::NetworkException>()) {
        next_ = {};
    }
    co_await refreshed.Work;
    co_return true;
}

} // namespace Kest::Sdk
