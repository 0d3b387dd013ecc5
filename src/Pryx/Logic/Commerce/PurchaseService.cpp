#include "PurchaseService.h"

namespace Pryx::Logic {

Task<Ref<PurchaseService::AccessStatus>> PurchaseService::RedeemAsync(CancellationToken cancellation) {
    CancelRetryIfActive();
    const auto status = co_await api_->RedeemAsync(cancellation);
    if (status->IsTemporary())
        Detach(RetryAsync(status), "Unable to tell how a purchase has ended");
    co_return status;
}

Task<Ref<PurchaseService::AccessStatus>> PurchaseService::RestoreAsync(CancellationToken cancellation) {
    return api_->RestoreAsync(std::move(cancellation));
}

void PurchaseService::CancelRetryIfActive() {
    if (const auto retry = std::exchange(retry_, std::nullopt))
        retry->Cancel();
}

Task<> PurchaseService::RetryAsync(Ref<AccessStatus> status) {
    CancelRetryIfActive(); // a redemption that ran beside this one may have begun a retry
    const CancellationToken cancellation = retry_.emplace().Token();
    const auto confirmed = co_await Settle(status->MakePermanentAsync(cancellation));
    if (cancellation.stop_requested())
        co_return;
    retry_.reset();
    if (!confirmed.Failure)
        PurchaseRetrySucceeded.Raise();
    else if (!confirmed.Failed<Cancelled>())
        PurchaseRetryFailed.Raise(Caught(confirmed.Failure));
}

} // namespace Pryx::Logic
