#include "KidProofExit.h"

namespace Pryx::Logic {

// About a child, the service is asked: a parent may have switched the question on just now. It stays a child
// offline, on a line that is silent, and after its profile was deleted on another device.
Task<bool> KidProofExit::MayLeaveAsync(CancellationToken cancellation) {
    if (!pcon_->IsKidProofExitEnabled)
        co_return true;
    if (const auto known = profiles_->ActiveProfile(); known && !known->IsKidsModeEnabled)
        co_return true;
    const auto read = Wait(profiles_->GetProfilesAsync(cancellation), cancellation, 2s);
    co_await Try(read, "Unable to read the profiles anew", {});
    const auto active = profiles_->ActiveProfile();
    if (!active || !active->IsKidsModeEnabled || !active->IsKidProofExitEnabled)
        co_return true;
    const auto answer =
        co_await modals_->OpenAsync<IKidProofExit>(ModalView::KidProofExitPage, {}, cancellation);
    co_return answer && answer->IsPinCodeVerified();
}

} // namespace Pryx::Logic
