/*
 * Adds the visitor's id to each beacon and hands it to the provider. Both Track methods first
 * await GetMidAsync, which joins the run in refresh_ when the id is absent or expired.
 * RefreshAsync alone writes the id, its expiry and the state of failure. A failed request leaves
 * the old id in place.
 */
#include "OmnitureService.h"

namespace Pryx::Logic {

static constexpr TimeSpan PauseAfterFailure = 5min;

OmnitureService::OmnitureService(
    Ref<OmnitureProvider> provider, const Ref<Config::AnalyticsConfiguration>& configuration
)
    : provider_(std::move(provider)),
      configuration_(configuration->Omniture) {}

Task<> OmnitureService::TrackPageViewAsync(QString pageName, Values contextData) {
    const QString mid = co_await GetMidAsync();
    contextData[configuration_->MidKey] = mid;
    co_await Try(
        provider_->TrackPageViewAsync(pageName, contextData), "Omniture tracking exception: " + pageName
    );
}

Task<> OmnitureService::TrackActionAsync(QString actionName, Values contextData) {
    const QString mid = co_await GetMidAsync();
    contextData[configuration_->MidKey] = mid;
    co_await Try(
        provider_->TrackActionAsync(actionName, contextData), "Omniture tracking exception: " + actionName
    );
}

Task<QString> OmnitureService::GetMidAsync() {
    // There is no expiry until a request has succeeded, and a failure does not move it, so the
    // next beacon asks again.
    if (!midExpiration_ || Clock::Now() > *midExpiration_)
        co_await refresh_.Join({}, [this](CancellationToken) { return RefreshAsync(); });
    co_return mid_;
}

Task<QString> OmnitureService::GetKnownMidAsync() {
    // After a failure at minute 10, callers get the id in hand without a request until minute 15.
    if (failedAt_ && Clock::Elapsed() < *failedAt_ + PauseAfterFailure)
        co_return mid_;
    const Task<QString> fresh = GetMidAsync();
    if (hasAsked_)
        Detach(fresh, "Unable to get the visitor id");
    else
        co_await fresh;
    co_return mid_;
}

Task<bool> OmnitureService::RefreshAsync() {
    const auto asked = co_await Settle(provider_->GetOmnitureTrackingIdAsync());
    // Set after a failure too, so that GetKnownMidAsync stops waiting once the first request has
    // ended.
    hasAsked_ = true;
    if (asked.Failure) {
        // A cancellation leaves before failedAt_ is set and so starts no pause and raises no
        // alert.
        if (asked.Failure.IsFatalOrCanceled())
            asked.Failure.Throw();
        if (!failedAt_)
            Alert("Unable to get the visitor id", asked.Failure);
        failedAt_ = Clock::Elapsed();
        co_return false;
    }
    failedAt_.reset();
    const auto identity = co_await asked.Work;
    mid_ = identity->Mid;
    // An id with a lifetime of 3600 is kept for an hour. With 0, the default, it has expired by
    // the next moment.
    midExpiration_ = Clock::Now() + std::chrono::seconds(identity->MidTtl);
    co_return true;
}

} // namespace Pryx::Logic
