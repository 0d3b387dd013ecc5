/*
 * Fills the service tables from which the application takes its objects. AddProcessServices enters
 * what needs no session, with an empty configuration behind the first texts; AddSessionServices
 * then enters what depends on the loaded configuration and the SDK session, through helpers for
 * texts, catalogue, shell, flow and playback. Use enters an object that exists already, while
 * Share and Make enter a type or a function to get it from later. The order of lines therefore
 * matters where something is resolved during set-up, as in AddTexts, and hardly elsewhere.
 */
#include "Services.h"

#include "MissingPage.h"
#include "NavigationService.h"
#include "Pryx/Config/AccountConfiguration.h"
#include "Pryx/Config/CrantleConfiguration.h"
#include "Pryx/Config/FeatureConfiguration.h"
#include "Pryx/Config/QueryConfiguration.h"
#include "Pryx/Core/Logger.h"
#include "Pryx/Core/Messenger.h"
#include "Pryx/Core/UI/NavigationHelper.h"
#include "Pryx/Core/UI/SuspensionManager.h"
#include "Pryx/Logic/Collections/CollectionPageViewModel.h"
#include "Pryx/Logic/Collections/WatchlistPageViewModel.h"
#include "Pryx/Logic/Common/MessagePageViewModel.h"
#include "Pryx/Logic/Content/AvatarService.h"
#include "Pryx/Logic/Content/LastBookmarkService.h"
#include "Pryx/Logic/Content/LiveNowService.h"
#include "Pryx/Logic/Content/WatchlistService.h"
#include "Pryx/Logic/Home/HomePageViewModel.h"
#include "Pryx/Logic/Home/MainPageViewModel.h"
#include "Pryx/Logic/Search/SearchPageViewModel.h"
#include "Pryx/Logic/Services/ActionGrants.h"
#include "Pryx/Logic/Services/JsonFileService.h"
#include "Pryx/Logic/Services/LocalStorageService.h"
#include "Pryx/Logic/Services/PlaybackService.h"
#include "Pryx/Logic/Services/UserRegions.h"
#include "Pryx/Logic/Startup/ApplicationRefreshService.h"
#include "Pryx/Logic/Startup/CrashReports.h"
#include "Pryx/Logic/Startup/ErrorService.h"
#include "Pryx/Logic/Startup/SmallServices.h"
#include "Pryx/Logic/Startup/SplashPageViewModel.h"
#include "Pryx/Logic/Startup/StartupService.h"
#include "Pryx/Logic/Startup/SuspensionService.h"
#include "Pryx/Logic/Strings/PryxGlobalizationService.h"
#include "Pryx/Logic/Tracking/ActivitySessionService.h"
#include "Pryx/Logic/Tracking/ApplicationEnvironment.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"
#include "Pryx/Logic/Tracking/TrackingLog.h"
#include "Pryx/Media/MediaController.h"
#include "Pryx/UI/Playback/VideoPageViewModel.h"
#include "Pryx/UI/Shell/MessagePage.h"
#include "Pryx/UI/Shell/ModalService.h"
#include "Pryx/UI/Shell/NotificationService.h"
#include "Pryx/UI/Tiles/ViewTracking.h"

namespace QuillonPlus {

using namespace Pryx;
using namespace Pryx::Logic;
using Core::UI::AnyService;

namespace {
// One object behind several interfaces.
template <class Interface, class Class>
void Same(ServiceTable& services) {
    // Class needs an entry of its own, made with Share, or the interfaces would not meet at one
    // object. The word template is required because the type of s depends on the generic lambda.
    services.Make<Interface>([](auto& s) { return s.template Resolve<Class>(); });
}

// Enters each group of texts under its own type, so that a class can ask for just the group it
// needs. The last line makes the whole set the current one, for code that goes through
// StringServices::Current, as AddCatalogue does for AssetTexts. A new group needs its line here
// before it can be resolved.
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
    // These are resolved as soon as the tracking service is made, so none of them may ask for
    // ITrackingService while it is being made itself: that would lead back here.
    const auto activity = services.Resolve<ActivitySessionService>();
    const auto configuration = services.Resolve<Config::Configuration>();
    const auto source = services.Resolve<Config::IConfigurationService>();
    const auto identity = services.Resolve<IKestIdentityService>();
    const auto navigation = services.Resolve<INavigationService>();
    const auto tracking = New<TrackingService>();
    // The variables are functions rather than values, so that session id, login state and page are
    // those of the moment of asking. They capture by value because the locals above are gone by
    // the time they run.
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
                 // Before the first page there is nothing to name, and the variable is then an
                 // empty Value.
                 const auto page = navigation->GetCurrentPage();
                 return page ? Value(*page) : Value();
             }},
        }
    );
    // Registered before the service is handed out, so that the log misses none of its events.
    tracking->RegisterTracker(New<TrackingLog>());
    return tracking;
}

// Enters the sections under their own types, so that a service can depend on one section instead
// of the whole. UpNext is taken from within MediaPlayback, which must therefore not be null.
// Sentry and Media have no entry here: AddFlow reads the first from the whole configuration, and
// AddPlayback is handed the second.
void UseConfiguration(ServiceTable& services, const Config::Configuration& configuration) {
    services.Use(configuration.Account);
    services.Use(configuration.Badging);
    services.Use(configuration.Bookmarks);
    services.Use(configuration.Content);
    services.Use(configuration.Crantle);
    services.Use(configuration.ErrorHandling);
    services.Use(configuration.GraphQl);
    services.Use(configuration.LocalizationSettings);
    services.Use(configuration.Location);
    services.Use(configuration.MediaPlayback->UpNext);
    services.Use(configuration.Notification);
    services.Use(configuration.Pcon);
    services.Use(configuration.Profile);
    services.Use(configuration.Ratings);
    services.Use(configuration.RestQuery);
    services.Use(configuration.Search);
    services.Use(configuration.Sso);
}

// Runs at the start of the process with an empty configuration, so that the splash page has its
// texts, and again in each session with the loaded one. Languages and storage are resolved at
// once, so both have to be entered before this is called.
void AddTexts(ServiceTable& services, const Ref<Config::Configuration>& configuration) {
    ResourceServices resources(
        services.Resolve<Config::ApplicationLanguages>(), services.Resolve<IStringDisplayStorageService>()
    );
    UseStrings(services, StringServices(resources, configuration->Pcon, configuration->Crantle));
    // The ratings are looked up when the dictionary is made, because in a session AddCatalogue
    // enters RatingsService after this call. The lambda is mutable since it completes its own copy
    // of resources. AnyService stands for whichever service the parameter in its place asks for.
    services.Share<IResourceDictionaryService>([=](auto& s) mutable {
        resources.Ratings = s.template Resolve<RatingsService>();
        return New<ResourceDictionaryService>(AnyService{s}, AnyService{s}, resources, configuration);
    });
}

void AddCatalogue(ServiceTable& services) {
    services.Share<ContentQueries>();
    // Entered as a class, so that the two interfaces below lead to the same object.
    services.Share<ContentService>();
    Same<IContentService, ContentService>(services);
    Same<IDictionaryDownload, ContentService>(services);
    services.Share<ILiveNowService, LiveNowService>();
    services.Share<IWatchlistService, WatchlistService>();
    services.Share<IAvatarService, AvatarService>();
    // The class has an entry beside its interface because AddTexts resolves RatingsService itself.
    services.Share<RatingsService>();
    Same<IRatingsService, RatingsService>(services);
    services.Share<DisplayFormatter>();
    services.Share<ICustomStringService, CustomStringService>();
    services.Share<ImageAddresses>();
    // The texts come from the current set and not from the table, so UseStrings must have run
    // before the first AssetTexts is made; AddSessionServices sees to that by calling AddTexts
    // before this function. The other arguments take their types from the constructor, so a
    // parameter added there needs one more AnyService here.
    services.Share<AssetTexts>([](auto& s) {
        return New<AssetTexts>(
            StringServices::Current(),
            AnyService{s},
            AnyService{s},
            AnyService{s},
            AnyService{s},
            AnyService{s},
            AnyService{s},
            AnyService{s}
        );
    });
    services.Share<AssetPictures>();
    services.Share<AccessibleNames>();
    // The packaged layouts are read here, while the table is being filled, and not when a page
    // first asks for one.
    services.Use(PageLayouts::ReadPackaged());
    services.Share<PageLayouts>();
    services.Share<TilePresenter>();
    services.Share<ContentAssetContainerFactory>();
    services.Share<ContentNavigation>();
    services.Share<IDeepLinkHost, DeepLinkHost>();
    services.Share<IDeepLinkService, DeepLinkService>();
    services.Share<UI::TileServices>();
}

void AddShell(ServiceTable& services) {
    services.Share<Core::UI::NavigationHelper>();
    // The page classes are bound to their ModalView before anybody gets hold of the service. A new
    // kind of modal needs its Register line here.
    services.Share<IModalService>([](auto&) {
        const auto modals = New<UI::ModalService>();
        modals->Register<UI::MessagePage>(ModalView::MessagePage);
        modals->Register<UI::DialogPage>(ModalView::ContentDialog);
        return modals;
    });
    services.Share<INotificationService, UI::NotificationService>();
    services.Share<IMessageService, MessageService>();
    services.Share<IDialogService, DialogService>();
    // View models are entered with Make throughout, unlike the shared services around them.
    services.Make<MessagePageViewModel>();
    services.Make<DialogPageViewModel>();
}

// Where the user goes, what failures mean for him, and what outlasts a suspension.
void AddFlow(ServiceTable& services, const System::Machine& machine) {
    // The null is entered on purpose, so that StartupService has something to resolve for its
    // FerrixService part. Whoever takes this service has to test it.
    services.Use<IFerrixService>(nullptr); // no experiments yet
    // The function runs long after AddFlow has returned, so it captures a copy of the machine and
    // not the reference. Each field given s resolves the service of its own type; the launcher and
    // the package version come straight from the machine.
    services.Share<StartupService>([=](auto& table) {
        const AnyService s{table};
        return New<StartupService>(StartupService::Parts{
            .Session = s,
            .IdentityService = s,
            .ProfileService = s,
            .NavigationService = s,
            .ModalService = s,
            .DialogService = s,
            .MessageService = s,
            .DeepLinkService = s,
            .StringService = s,
            .LocalizationService = s,
            .AccountService = s,
            .AppExitService = s,
            .FerrixService = s,
            .Storage = s,
            .SuspensionManager = s,
            .Launcher = machine.Launcher,
            .Configuration = s,
            .ApplicationSettings = s,
            .PackageVersion = machine.Package.Version
        });
    });
    // The class keeps its own entry as well, because SuspensionService below asks for
    // StartupService and not for the interface.
    Same<IStartupService, StartupService>(services);
    services.Share<IErrorService, ErrorService>();
    services.Share<ApplicationRefreshService>([](auto& table) {
        const AnyService s{table};
        // RestoreCache gets its entry in AddSessionServices after AddFlow has been called. That is
        // early enough, since this function runs when the refresh service is first asked for. The
        // callback holds the cache itself and so has no need of the table later on.
        const Ref<RestoreCache> keptPages = s;
        return New<ApplicationRefreshService>(ApplicationRefreshService::Parts{
            .NavigationService = s,
            .ConfigurationService = s,
            .LanguageService = s,
            .ResourceDictionaryService = s,
            .StartupService = s,
            .SsoService = s,
            .Session = s,
            .Configuration = s,
            .ClearRestoredPages = [keptPages] { keptPages->Clear(); }
        });
    });
    services.Share<SuspensionService>([](auto& s) {
        // Whatever is to outlast a suspension has to be listed here. Making this service makes the
        // listed ones as well, if they do not exist yet.
        const SuspensionService::Items items{
            s.template Resolve<StartupService>(),
            s.template Resolve<ApplicationRefreshService>(),
            s.template Resolve<ActivitySessionService>()
        };
        return New<SuspensionService>(AnyService{s}, AnyService{s}, AnyService{s}, items);
    });
    services.Share<ISentryService>([=](auto& table) {
        const AnyService s{table};
        // AnyService can turn into a service but has no members of its own, so the services whose
        // fields are read below are first taken by type.
        const Ref<Config::Configuration> configuration = s;
        const Ref<Config::ILanguageService> language = s;
        const Ref<Config::IConfigurationService> configurationService = s;
        const Ref<Config::ApplicationSettings> settings = s;
        return New<SentryService>(SentryService::Parts{
            .Http = machine.Http,
            .Folder = machine.Local,
            .Settings = machine.Settings,
            .Configuration = configuration->Sentry,
            .ProfileService = s,
            .Environment = configurationService->Environment(),
            .AppVersion = machine.Package.Version,
            .Tags =
                [=] {
                    // Put together anew on each call, so that a change of language or of
                    // ConfigVersion after the service was made shows in the tags.
                    return DescribeBuildAndDevice(
                        machine.Package, settings->ConfigVersion, language->Language()
                    );
                },
            .LastCrash = machine.LifeCycle->LastCrash()
        });
    });
    services.Share<PageServices>();
}

void AddPlayback(
    ServiceTable& services, const System::Machine& machine, const Ref<Config::MediaConfiguration>& settings
) {
    // The leading colons are needed: with the using directive for Pryx, a plain Media could mean
    // Pryx::Media as well.
    services.Make<::Media::IPlayer>([](auto&) { return New<::Media::Player>(); });
    services.Make<Pryx::Media::IMediaController>([=](auto&) {
        // Made along with the controller, so that two controllers do not share one manager. The
        // settings and the machine are captured as copies, as both parameters are references.
        const auto screenSaver = New<Pryx::Media::ScreenSaverManager>(machine.KeepAwake);
        return New<Pryx::Media::MediaController>(settings, machine.Http, screenSaver);
    });
    services.Make<UI::VideoPageViewModel>();
}
} // namespace

// Has to run before AddSessionServices, which builds on the languages, storage and navigation
// entered here. The functions below capture copies of the machine, so they keep to its state at
// the time of this call.
void AddProcessServices(
    ServiceTable& services, const System::Machine& machine, const Config::Deployment& deployment
) {
    // Hands out the table itself under its interface, for classes that resolve services later on.
    services.Make<Core::UI::IApplicationService>([](auto& s) { return Ref(&s); });
    services.Use(Core::Logger::Current());
    services.Use(machine.LifeCycle);
    services.Use(machine.Connectivity);

    services.Use(deployment.Settings);
    services.Use(Config::MakeConfigurationService(machine, deployment));

    // The next three keep their data in different places of the machine: this one in Settings,
    // JsonFileService in Cache and SuspensionManager in Local.
    services.Share<LocalStorageService>([=](auto&) { return New<LocalStorageService>(machine.Settings); });
    Same<IContentTestSettings, LocalStorageService>(services);
    Same<IStringDisplayStorageService, LocalStorageService>(services);
    services.Share<JsonFileService>([=](auto&) { return New<JsonFileService>(machine.Cache); });
    services.Share<Core::UI::SuspensionManager>([=](auto&) {
        return New<Core::UI::SuspensionManager>(machine.Local);
    });

    services.Share<Core::Messenger>();
    // Entered for the process because NavigationService takes it in its constructor and lives that
    // long, too.
    services.Share<NavigationService::ContentCache>();
    services.Share<Logic::INavigationService, NavigationService>();
    services.Share<IAppExitService, AppExitService>();

    services.Use(New<Config::ApplicationLanguages>(machine.Settings));
    services.Share<Config::ILanguageService, LanguageService>();
    // Needs the languages from just above and the string storage from further up, since AddTexts
    // resolves both at once. The empty configuration serves until a session brings its own.
    AddTexts(services, New<Config::Configuration>());

    services.Share<Core::IUpdateService>([](auto&) { return New<Core::UpdateService>(); });
    services.Share<Core::IDebugModeService>([=](auto& s) {
        return New<DebugModeService>(machine, AnyService{s});
    });
    // Both are entered as null because the splash page names them among its parts; the refresh
    // service takes the first of them, too. Those who use them have to test for null.
    services.Use<ISsoService>(nullptr);    // no staff sign-on yet
    services.Use<IPlenarService>(nullptr); // nor settings for testers
    // The parts are named, so the order of services cannot be mixed up unnoticed. SsoService and
    // PlenarService resolve to the null entries just above.
    services.Make<SplashPageViewModel>([=](auto& table) {
        const AnyService s{table};
        return New<SplashPageViewModel>(
            SplashPageViewModel::Parts{
                .Application = s,
                .NavigationService = s,
                .ConfigurationService = s,
                .ApplicationSettings = s,
                .ApplicationService = s,
                .UpdateService = s,
                .DebugModeService = s,
                .SdkErrorsStringService = s,
                .Storage = s,
                .Machine = machine,
                .SsoService = s,
                .PlenarService = s
            },
            s
        );
    });
}

// Runs once for each session, after AddProcessServices. Neither configuration nor session may be
// null, since members of both are read right here.
void AddSessionServices(
    ServiceTable& services,
    const System::Machine& machine,
    const Ref<Config::Configuration>& configuration,
    const Ref<Kest::Sdk::SdkSession>& session
) {
    services.Use(configuration);
    UseConfiguration(services, *configuration);
    services.Use(session);
    // The interface is given explicitly, so that the part is found under that type and not under
    // the one its member is declared with.
    services.Use<IContentApi>(session->Content);
    services.Use<Kest::Sdk::Orchestration::IQueries>(session->Orchestration);
    services.Use<Kest::Sdk::Media::IMediaApi>(session->Media);

    services.Share<IKestIdentityService, IdentityService>();
    services.Share<IQuillonAccountService, QuillonPlusAccountService>();
    services.Share<IProfileService, ProfileService>();
    // Leads to another interface instead of a class, which does as well: ProfileService is shared
    // under IProfileService, so both names give one object.
    Same<IContentViewer, IProfileService>(services);
    services.Share<ActionGrants>();
    services.Share<PlaybackService>();
    services.Share<ILastBookmarkService, LastBookmarkService>();
    services.Share<IUserRegions, UserRegions>();
    services.Share<IGlobalizationService, PryxGlobalizationService>();
    services.Share<ILocalizationService, LocalizationService>();

    services.Share<ActivitySessionService>();
    // The function is passed on without being called; it runs when tracking is first asked for, by
    // which time identity and activity session have their entries.
    services.Share<ITrackingService>(MakeTrackingService);
    // Replaces the current texts with those of the loaded configuration. It has to come before
    // anything is made that reads StringServices::Current.
    AddTexts(services, configuration);
    AddCatalogue(services);
    AddShell(services);
    AddFlow(services, machine);
    AddPlayback(services, machine, configuration->Media);

    services.Share<BingeLimitService>();
    services.Share<IPriceNotificationService, PriceNotificationService>();
    services.Share<DeveloperTools>();
    // ApplicationRefreshService, entered by AddFlow, takes this one to clear the restored pages.
    services.Share<RestoreCache>();
    services.Share<CollectionServices>();
    services.Make<MainPageViewModel>();
    services.Make<HomePageViewModel>();
    services.Make<CollectionPageViewModel>();
    services.Make<WatchlistPageViewModel>();
    // Shared, unlike the view model after it, so that what it holds does not depend on a single
    // search page.
    services.Share<SearchCache>();
    services.Make<SearchPageViewModel>();
    services.Make<MissingPageViewModel>();
}

} // namespace QuillonPlus
