/*
 * Registers the providers, services and mappers of analytics in the app's registry. SdkSession
 * must be resolvable before this runs, because its UserActivity is taken from it at once.
 */
#include "Module.h"

#include "Pryx/Core/UI/Registry.h"
#include "Pryx/Logic/Content/Presentation/AssetTexts.h"
#include "TrackingSetupService.h"

namespace Pryx {

using namespace Logic;

void AddAnalytics(Registry& app) {
    app.Use(app.Resolve<Kest::Sdk::SdkSession>()->UserActivity);
    app.Share<BriscaProvider>();
    app.Share<BriscaStateService>();
    app.Share<BriscaTrackingMapper>();
    app.Share<LegacyBriscaTrackingMapper>();
    app.Share<OmnitureProvider>();
    app.Share<OmnitureService>();
    app.Share<OmnitureContextData>();
    app.Share<OmnitureTrackingMapper>();
    app.Share<ITrackingSetupService, TrackingSetupService>();
}

} // namespace Pryx
