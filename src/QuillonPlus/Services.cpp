#include "Services.h"

#include "MainPageViewModel.h"
#include "MissingPage.h"
#include "NavigationService.h"
#include "Pryx/Config/AccountConfiguration.h"
#include "Pryx/Config/CrantleConfiguration.h"
#include "Pryx/Config/FeatureConfiguration.h"
#include "Pryx/Core/Logger.h"
#include "Pryx/Core/Messenger.h"
#include "Pryx/Core/UI/SuspensionManager.h"
#include "Pryx/Logic/Services/JsonFileService.h"
#include "Pryx/Logic/Services/LocalStorageService.h"
#include "Pryx/Logic/Services/ProfileService.h"
#include "Pryx/Logic/Services/UserRegions.h"
#include "Pryx/Logic/Startup/SplashPageViewModel.h"
#include "Pryx/Logic/Strings/PryxGlobalizationService.h"
#include "Pryx/Logic/Tracking/ActivitySessionService.h"
#include "Pryx/Logic/Tracking/ApplicationEnvironment.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"
#include "Pryx/Logic/Tracking/TrackingLog.h"

namespace QuillonPlus {

using namespace Pryx;
using namespace Pryx::Logic;

namespace {
// One object behind several interfaces.
template <class Interface, class Class>
void Same(ServiceTable& services) {
    services.Make<Interface>([](auto& s) { return s.template Resolve<Class>(); });
}

void UseStrings(ServiceTable& services, const StringServices& strings) {
    services.Use(strings.App);
    services.Use(strings.Accessibility);
    services.Use(strings.Decorations);
    services.Use(strings.Drevik);
    services.Use(strings.Media);
    services.Use(strings.OffDevice);
    services.Use(strings.Paywall);
    services.Use(strings.Pcon);
    services.Use(strings.SdkErrors);
    services.Use(strings.Subscriptions);
    StringServices::Use(strings);
}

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

void AddProcessServices(
    ServiceTable& services, const System::Machine& machine, const Config::Deployment& deployment
) {
    services.Make<Core::UI::IApplicationService>([](auto& s) { return Ref(&s); });
    services.Use(Core::Logger::Current());
    services.Use(machine.LifeCycle);

    services.Use(deployment.Settings);
    services.Use(Config::MakeConfigurationService(machine, deployment));

    services.Share<LocalStorageService>([=](auto&) { return New<LocalStorageService>(machine.Settings); });
    Same<IContentTestSettings, LocalStorageService>(services);
    Same<IStringDisplayStorageService, LocalStorageService>(services);
    services.Share<JsonFileService>([=](auto&) { return New<JsonFileService>(machine.Cache); });
    services.Share<Core::UI::SuspensionManager>([=](auto&) {
        return New<Core::UI::SuspensionManager>(machine.Local);
    });

    services.Share<Core::Messenger>();
    services.Share<Logic::INavigationService, NavigationService>();

    const auto languages = New<Config::ApplicationLanguages>(machine.Settings);
    services.Use(languages);
    services.Share<Config::ILanguageService, LanguageService>();
    const ResourceServices resources(languages, services.Resolve<IStringDisplayStorageService>());
    UseStrings(
        services,
        StringServices(resources, New<Config::PconConfiguration>(), New<Config::CrantleConfiguration>())
    );

    services.Make<SplashPageViewModel>();
}

void AddSessionServices(
    ServiceTable& services,
    const Ref<Config::Configuration>& configuration,
    const Ref<Kest::Sdk::SdkSession>& session
) {
    services.Use(configuration);
    services.Use(configuration->LocalizationSettings);
    services.Use(configuration->Location);
    services.Use(configuration->Profile);
    services.Use(session);
    services.Use<Kest::Sdk::Orchestration::IQueries>(session->Orchestration);

    // The user
    services.Share<ActionGrants>();
    services.Share<IKestIdentityService, IdentityService>();
    services.Share<IProfileService, ProfileService>();
    services.Share<IQuillonAccountService, QuillonPlusAccountService>();
    services.Share<IUserRegions, UserRegions>();
    Same<IContentViewer, IProfileService>(services);

    services.Share<IGlobalizationService, PryxGlobalizationService>();
    services.Share<ILocalizationService, LocalizationService>();

    services.Share<ActivitySessionService>();
    services.Share<ITrackingService>(MakeTrackingService);

    services.Make<MainPageViewModel>();
    services.Make<MissingPageViewModel>();
}

} // namespace QuillonPlus
