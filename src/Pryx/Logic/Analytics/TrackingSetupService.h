/*
 * Declares a setup step that runs once, behind the interface ITrackingSetupService. Constructing
 * it merely stores the services it needs; the work starts with Initialize, which checks the state
 * of the application, registers variables and then trackers. The two launch flags carry the result
 * of that check to the variables.
 */
#pragma once
// TrackingSetupService: gives every event what the application knows by itself, and a tracker for each back
// end that the configuration enables.
//
//     page ─► TrackingService ─┬─► OmnitureTrackingMapper ─────► OmnitureService ─► beacon
//                              ├─► BriscaTrackingMapper ───────┬► BriscaProvider ─► telemetry
//                              └─► LegacyBriscaTrackingMapper ─┘

#include "Brisca/BriscaTrackingMapper.h"
#include "Brisca/LegacyBriscaTrackingMapper.h"
#include "Omniture/OmnitureTrackingMapper.h"
#include "Platform/System/Connectivity.h"
#include "Pryx/Config/ConfigurationService.h"
#include "Pryx/Config/LanguageService.h"
#include "Pryx/Logic/Account/IdentityService.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Storage/LocalStorageService.h"
#include "Pryx/Logic/Strings/Forward.h"
#include "Pryx/Logic/Tracking/ActivitySessionService.h"
#include "Pryx/Logic/Tracking/ITrackingSetupService.h"

namespace Pryx::Logic {

class TrackingSetupService : public Object, public ITrackingSetupService {
public:
    struct Needs {
        Ref<TrackingService> Tracking;
        // The three mappers are asked for a tracker only when the configuration enables their back
        // end.
        Ref<OmnitureTrackingMapper> OmnitureMapper;
        Ref<BriscaTrackingMapper> BriscaMapper;
        Ref<LegacyBriscaTrackingMapper> LegacyBriscaMapper;
        Ref<OmnitureService> Omniture;
        Ref<LocalStorageService> Storage;
        Ref<IDeepLinkService> DeepLinks;
        Ref<Config::ILanguageService> Language;
        Ref<INavigationService> Navigation;
        Ref<IKestIdentityService> Identity;
        Ref<IProfileService> Profiles;
        Ref<Kest::Sdk::SdkSession> Session;
        Ref<System::IConnectivity> Connectivity;
        Ref<IPaywallStringService> PaywallStrings;
        Ref<ActivitySessionService> ActivitySession;
        // Supplies the name of the environment, while the settings themselves come from
        // Configuration below.
        Ref<Config::IConfigurationService> ConfigurationService;
        Ref<Config::Configuration> Configuration;
    };
    explicit TrackingSetupService(Needs needs) : needs_(std::move(needs)) {}

    // Calls after the first do nothing.
    void Initialize() override;

private:
    // Must run before RegisterFixedVariables, which copies the flags and the stored dates.
    void CheckAppState();
    QString RegisterCorrelationId(); // null when it fails
    void RegisterFixedVariables();
    void RegisterChangingVariables();
    void RegisterTrackers();
    void TryRegisterTracker(const std::function<Ref<ITracker>()>& create);

    Needs needs_;
    bool isInitialized_ = false;
    // Set by CheckAppState together with the flag below. The two are never both true, because a
    // first run rules out an update.
    bool isFirstRun_ = false;
    bool wasAppUpdated_ = false;
};

} // namespace Pryx::Logic
