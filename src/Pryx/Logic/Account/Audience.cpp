/*
 * Takes a snapshot of the active profile's identity, language and content limits; later changes to
 * the profile need a new call.
 */
#include "Audience.h"

#include "ProfileService.h"

namespace Pryx::Logic {

Audience Audience::Of(const IProfileService& profiles) {
    const Ref<Profile> active = profiles.ActiveProfile();
    // Without an active profile the result keeps its default values.
    if (!active)
        return {};
    return {
        .ProfileId = active->Id,
        .Language = active->ApplicationLanguage,
        .MaturityRating = active->MaturityRating ? active->MaturityRating->ContentMaturityRating : QString(),
        .IsInKidsMode = active->IsKidsModeEnabled,
        .IsLiveAndUnratedContentEnabled = active->IsLiveAndUnratedContentEnabled,
    };
}

} // namespace Pryx::Logic
