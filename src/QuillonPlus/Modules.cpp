/*
 * Fills the application's service table in two passes. App's constructor runs the first, before
 * there is a configuration or a session; App::Initialize runs the second over the same table once
 * it is given both. Each pass hands over ready objects first and then calls its table of module
 * functions, and the caller closes it with EndPass.
 */
#include "Modules.h"

#include "NavigationService.h"
#include "Platform/System/LocalNetwork.h"
#include "Pryx/Config/AccountConfiguration.h"
#include "Pryx/Config/AnalyticsConfiguration.h"
#include "Pryx/Config/ConfigurationService.h"
#include "Pryx/Config/CrantleConfiguration.h"
#include "Pryx/Config/DictionaryConfiguration.h"
#include "Pryx/Config/FeatureConfiguration.h"
#include "Pryx/Config/MediaConfiguration.h"
#include "Pryx/Config/PlaybackConfiguration.h"
#include "Pryx/Config/QueryConfiguration.h"
#include "Pryx/Core/Authentication/Module.h"
#include "Pryx/Core/Logger.h"
#include "Pryx/Core/Messenger.h"
#include "Pryx/Logic/Account/Audience.h"
#include "Pryx/Logic/Account/Module.h"
#include "Pryx/Logic/Analytics/Module.h"
#include "Pryx/Logic/Commerce/Module.h"
#include "Pryx/Logic/Content/Api/ContentApi.h"
#include "Pryx/Logic/Content/Module.h"
#include "Pryx/Logic/CoViewing/Module.h"
#include "Pryx/Logic/Experiments/Module.h"
#include "Pryx/Logic/MediaSession/Module.h"
#include "Pryx/Logic/Navigation/Module.h"
#include "Pryx/Logic/Pairing/Module.h"
#include "Pryx/Logic/Storage/Module.h"
#include "Pryx/Logic/Strings/Module.h"
#include "Pryx/Logic/Tracking/Module.h"
#include "Pryx/UI/Collections/Module.h"
#include "Pryx/UI/Details/Module.h"
#include "Pryx/UI/Developer/Module.h"
#include "Pryx/UI/Home/Module.h"
#include "Pryx/UI/Playback/Module.h"
#include "Pryx/UI/Profiles/Module.h"
#include "Pryx/UI/Rooms/Module.h"
#include "Pryx/UI/Search/Module.h"
#include "Pryx/UI/Settings/Module.h"
#include "Pryx/UI/Shell/Module.h"
#include "Pryx/UI/SignIn/Module.h"
#include "Pryx/UI/Startup/Module.h"
#include "Pryx/UI/Subscribe/Module.h"
#include "Pryx/UI/Tiles/Module.h"

namespace QuillonPlus {

using namespace Pryx;

namespace {
using Module = void (*)(Registry&);

// Neither the Configuration nor the SdkSession has been handed over when these first run, so a
// module here cannot count on them while it registers.
constexpr Module ProcessModules[] = {
    AddStorageForProcess,
    AddStringsForProcess,
    AddNavigationForProcess,
    AddExperimentsForProcess,
    AddShellForProcess,
    AddMediaSessionForProcess,
    AddStartupForProcess,
};

// Each area in ProcessModules has a second function here, for example AddStorageForProcess and
// AddStorage. What needs the configuration or the session belongs in this table.
constexpr Module SessionModules[] = {
    AddAuthentication, AddStorage,  AddStrings,   AddAccount,   AddContent,     AddTracking,
    AddNavigation,     AddCommerce, AddPairing,   AddCoViewing, AddExperiments, AddAnalytics,
    AddMediaSession,   AddShell,    AddTiles,     AddStartup,   AddCollections, AddHome,
    AddSearch,         AddDetails,  AddPlayback,  AddRooms,     AddSignIn,      AddProfiles,
    AddSubscribe,      AddSettings, AddDeveloper,
};

void UseMachine(Registry& app) {
    const System::Machine& machine = app.Machine;
    // The lambda captures a copy of the Machine, not the reference, so the factory stays valid
    // whatever becomes of the registry it came from.
    app.Make<System::Machine>([machine](auto&) { return New<System::Machine>(machine); });
    app.Use(machine.Settings);
    app.Use(machine.Secrets);
    app.Use(machine.Process);
    app.Use(machine.Connectivity);
    app.Use(machine.Locator);
    app.Use(machine.Store);
    app.Use(machine.Launcher);
    app.Use(machine.KeepAwake);
    app.Use(machine.LifeCycle);
    app.Use(machine.Http);
}

Ref<System::LocalNetwork> LocalNetworkOf(const Config::Deployment& deployment) {
    const QHostAddress own(deployment.LocalAddress);
    return own.isNull() ? New<System::LocalNetwork>() : New<System::LocalNetwork>(own, own);
}

// Hands over the sections one by one, beside the whole Configuration, so that a service can ask
// for just the section it uses.
void UseSections(Registry& app, const Config::Configuration& configuration) {
    app.Use(configuration.ErrorHandling);
    app.Use(configuration.Media);
    app.Use(configuration.Sdk);
    app.Use(configuration.GraphQl);
    app.Use(configuration.RestQuery);
    app.Use(configuration.Corvent);
    app.Use(configuration.Sso);
    app.Use(configuration.Content);
    app.Use(configuration.Bookmarks);
    app.Use(configuration.Crantle);
    app.Use(configuration.Welcome);
    app.Use(configuration.Ratings);
    app.Use(configuration.Search);
    app.Use(configuration.Promotion);
    app.Use(configuration.Notification);
    app.Use(configuration.Analytics);
    app.Use(configuration.LocalizationSettings);
    app.Use(configuration.Profile);
    app.Use(configuration.MediaPlayback);
    app.Use(configuration.AppStoreReview);
    app.Use(configuration.SubscriptionProvider);
    app.Use(configuration.CtvActivation);
    app.Use(configuration.Sentry);
    app.Use(configuration.Account);
    app.Use(configuration.QuillonAccountImage);
    app.Use(configuration.Tandro);
    app.Use(configuration.WebSocket);
    app.Use(configuration.Location);
    app.Use(configuration.Pcon);
    app.Use(configuration.Lumra);
    app.Use(configuration.Badging);
    app.Use(configuration.Details);
    app.Use(configuration.Ferrix);
    // UpNext lies inside another section, which is dereferenced here: MediaPlayback must be
    // present in the configuration.
    app.Use(configuration.MediaPlayback->UpNext);
}
} // namespace

// App adds its page table and itself as IApplication before this call, and resolves services only
// after EndPass.
void AddProcessServices(Registry& app, const Config::Deployment& deployment) {
    // Creates nothing: the factory returns the very object it is handed, as the
    // IApplicationService.
    app.Make<Core::UI::IApplicationService>([](auto& s) { return Ref(&s); });
    app.Use(Core::Logger::Current());
    UseMachine(app);
    app.Use(deployment.Settings);
    app.Use(LocalNetworkOf(deployment));
    app.Use(deployment.Staff);
    // Only the service that deals with configurations is registered in this pass; the
    // Configuration itself comes with AddSessionServices.
    app.Use(Config::MakeConfigurationService(app.Machine, deployment));
    app.Share<Core::Messenger>();
    app.Share<NavigationService::ContentCache>();
    // Ties the cache to the audience: what was kept for one must not be shown to the next.
    app.On<Logic::AudienceChanged, NavigationService::ContentCache>(&NavigationService::ContentCache::Clear);
    // App casts the resolved INavigationService to NavigationService and keeps it across calls of
    // Initialize, so another implementation here would break its constructor.
    app.Share<Logic::INavigationService, NavigationService>();
    for (const Module add : ProcessModules)
        add(app);
}

// Runs while App has told the window content that there is no session. Both references must hold
// an object, since the configuration and the session are dereferenced below.
void AddSessionServices(
    Registry& app, const Ref<Config::Configuration>& configuration, const Ref<Kest::Sdk::SdkSession>& session
) {
    app.Use(configuration);
    UseSections(app, *configuration);
    app.Use(session);
    // These three parts of the session are registered under their interfaces, named explicitly, so
    // a service can depend on one of them without knowing the SdkSession.
    app.Use<Logic::IContentApi>(session->Content);
    app.Use<Kest::Sdk::Orchestration::IQueries>(session->Orchestration);
    app.Use<Kest::Sdk::Media::IMediaApi>(session->Media);
    for (const Module add : SessionModules)
        add(app);
}

} // namespace QuillonPlus
