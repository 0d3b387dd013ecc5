#include "Module.h"

#include "Pryx/Core/UI/Registry.h"
#include "Pryx/Logic/Startup/ApplicationRefreshService.h"
#include "Pryx/Logic/Startup/CrashReports.h"
#include "Pryx/Logic/Startup/ErrorService.h"
#include "Pryx/Logic/Startup/SmallServices.h"
#include "Pryx/Logic/Startup/StartupService.h"
#include "Pryx/Logic/Startup/SuspensionService.h"
#include "Pryx/Logic/Tracking/ActivitySessionService.h"
#include "SplashPage.h"

namespace Pryx {

using namespace Logic;
using namespace UI;
using Core::UI::AnyService;

void AddStartupForProcess(Registry& app) {
    app.Share<IAppExitService, AppExitService>();
    app.Share<Core::IUpdateService>([](auto&) { return New<Core::UpdateService>(); });
    app.Share<Core::IDebugModeService, DebugModeService>();
    app.Page<SplashPage>(NavigationPage::SplashPage);
}

void AddStartup(Registry& app) {
    app.Share<IDeepLinkHost, DeepLinkHost>();
    app.Share<StartupService>();
    app.Same<IStartupService, StartupService>();
    app.Share<IErrorService, ErrorService>();
    app.Share<ApplicationRefreshService>();
    app.Share<SuspensionService>([](auto& s) {
        const SuspensionService::Items items{
            s.template Resolve<StartupService>(),
            s.template Resolve<ApplicationRefreshService>(),
            s.template Resolve<ActivitySessionService>()
        };
        return New<SuspensionService>(AnyService{s}, AnyService{s}, AnyService{s}, items);
    });
    app.Share<ISentryService>([machine = app.Machine](auto& table) {
        const AnyService s{table};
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
                    return DescribeBuildAndDevice(
                        machine.Package, settings->ConfigVersion, language->Language()
                    );
                },
            .LastCrash = machine.LifeCycle->LastCrash()
        });
    });
}

} // namespace Pryx
