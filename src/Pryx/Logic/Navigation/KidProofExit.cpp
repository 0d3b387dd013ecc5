#include "KidProofExit.h"

#include "Pryx/Logic/Diagnostics/Exceptions.h"

namespace Pryx::Logic {

Task<bool> KidProofExit::MayLeaveAsync(CancellationToken cancellation) {
    const auto read = co_await Settle(profiles_->GetActiveProfileAsync(cancellation));
    if (read.Failed<ActiveProfileNotFoundException>())
        co_return true;
    // A child stays one offline.
    const auto active = co_await Try(read.Work, "Unable to get active profile.", profiles_->ActiveProfile());
    if (!pcon_->IsKidProofExitEnabled || !active || !active->IsKidsModeEnabled ||
        !active->IsKidProofExitEnabled)
        co_return true;
    const auto answer =
        co_await modals_->OpenAsync<IKidProofExit>(ModalView::KidProofExitPage, {}, cancellation);
    co_return answer && answer->IsPinCodeVerified();
}

} // namespace Pryx::Logic
