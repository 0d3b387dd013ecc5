#include "KidProofExit.h"

#include "Pryx/Logic/Diagnostics/Exceptions.h"

namespace Pryx::Logic {

// A child stays one offline, and on a line that is silent.
Task<bool> KidProofExit::MayLeaveAsync(CancellationToken cancellation) {
    if (!pcon_->IsKidProofExitEnabled)
        co_return true;
    constexpr TimeSpan Patience = 2s;
    const auto read =
        co_await Settle(Wait(profiles_->GetActiveProfileAsync(cancellation), cancellation, Patience));
    if (read.Failed<ActiveProfileNotFoundException>())
        co_return true;
    const auto active = co_await Try(read.Work, "Unable to get active profile.", profiles_->ActiveProfile());
    if (!active || !active->IsKidsModeEnabled || !active->IsKidProofExitEnabled)
        co_return true;
    const auto answer =
        co_await modals_->OpenAsync<IKidProofExit>(ModalView::KidProofExitPage, {}, cancellation);
    co_return answer && answer->IsPinCodeVerified();
}

} // namespace Pryx::Logic
