#include "Module.h"

#include "Pryx/Config/ConfigurationService.h"
#include "Pryx/Core/UI/Registry.h"
#include "Pryx/Logic/Account/IdentityService.h"
#include "Pryx/Logic/Navigation/NavigationService.h"
#include "Pryx/Logic/Tracking/ActivitySessionService.h"
#include "Pryx/Logic/Tracking/ApplicationEnvironment.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"
#include "Pryx/Logic/Tracking/TrackingLog.h"

namespace Pryx {

using namespace Logic;

namespace {
// With what every event carries.
Ref<ITrackingService> MakeTrackingService(Core::UI::IApplicationService& services) {
    const auto activity = services.Resolve<ActivitySessionService>();
    const auto configuration = services.Resolve<Config::Configuration>();
    const auto source = services.Resolve<Config::IConfigurationService>();
    const auto identity = services.Resolve<IKestIdentityService>();
    const auto navigation = services.Resolve<INavigationService>();
    const auto tracking = New<TrackingService>();
    tracking->RegisterVariables(
        "app",
        {
            {TrackingKeys::ActivitySessionId, [=] { return activity->SessionId(); }},
            {TrackingKeys::AppVersion, Once([=] { return GetApplicationVersion(source->Environment()); })},
            {TrackingKeys::ClientPlatform, Once([=] { return GetClientPlatform(*configuration->Media->Qos); })
            },
            {TrackingKeys::IsAuthenticated, [=] { return identity->IsLoggedIn(); }},
            {TrackingKeys::CurrentPage,
             [=] {
                 const auto page = navigation->GetCurrentPage();
                 return page ? Value(*page) : Value();
             }},
        }
    );
    tracking->RegisterTracker(New<TrackingLog>());
    return tracking;
}
} // namespace

void AddAnalytics(Registry& app) {
    app.Share<ITrackingService>(MakeTrackingService);
}

} // namespace Pryx
