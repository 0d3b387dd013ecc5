#include "EntitlementService.h"

#include "Pryx/Logic/Diagnostics/MediaExceptions.h"

namespace Pryx::Logic {

using namespace Kest::Sdk::Entitlement;

// Of several reasons, the first that is tested here counts. A refusal without any of them stays as it is.
[[noreturn]] static void ThrowRefusal(const Caught& refusal) {
    using enum EntitlementFailures;
    const auto descriptionsOf = [&](EntitlementFailures reason) {
        QStringList descriptions;
        for (const EntitlementFailureError& error : refusal.As<EntitlementFailureException>()->Errors)
            if (error.Reason == reason)
                descriptions += error.Description;
        return descriptions;
    };
    const auto has = [&](EntitlementFailures reason) { return !descriptionsOf(reason).isEmpty(); };
    if (has(NotEntitled))
        throw Media::NotEntitledException(refusal);
    if (has(Blackout))
        throw Media::BlackoutException(refusal, descriptionsOf(Blackout));
    if (has(KidsModeEnabled))
        throw Media::KidsModeEnabledException(refusal);
    if (has(LoginRequired))
        throw Media::LoginRequiredException(refusal);
    if (has(ParentalControlsRestricted))
        throw Media::ParentalControlsRestrictedException(refusal);
    if (has(ProfileMissing))
        throw Kest::Sdk::UserProfile::UserProfileNotFoundException(refusal);
    refusal.Throw();
}

Task<> EntitlementService::VerifyMediaRightsAsync(QString mediaId, CancellationToken cancellation) {
    try {
        co_await api_->VerifyMediaRightsAsync(mediaId, cancellation);
    } catch (const EntitlementFailureException&) {
        ThrowRefusal(Caught::Current());
    }
}

} // namespace Pryx::Logic
