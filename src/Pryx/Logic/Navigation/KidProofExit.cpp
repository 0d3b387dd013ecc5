#include "KidProofExit.h"

namespace Pryx::Logic {

// A child stays one offline, on a line that is silent, and after its profile was deleted on another device.
Task<bool> KidProofExit::MayLeaveAsync(CancellationToken cancellation) {
    if (!pcon_->IsKidProofExitEnabled)
        co_return true;
    const auto read = Wait(profiles_->GetActiveProfileAsync(cancellation), cancellation, 2s);
    const auto active = co_await Try(read, "Unable to get active profile.", profiles_->ActiveProfile());
    if (!active || !active->IsKidsModeEnabled || !active->IsKidProofExitEnabled)
        co_return true;
    const auto answer =
        co_await modals_->OpenAsync<IKidProofExit>(ModalView::KidProofExitPage, {}, cancellation);
    co_return answer && answer->IsPinCodeVerified();
}

} // namespace Pryx::Logic
