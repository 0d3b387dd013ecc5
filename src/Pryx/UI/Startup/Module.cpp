#include "Module.h"

#include "Platform/Ui/KnownTypes.h"
#include "Pryx/Core/PackageUpdates.h"
#include "Pryx/Core/UI/Registry.h"
#include "Pryx/Logic/MediaSession/CustomMediaCapabilitiesProvider.h"
#include "Pryx/Logic/Startup/AppExitService.h"
#include "Pryx/Logic/Startup/ApplicationRefreshService.h"
#include "Pryx/Logic/Startup/DebugModeService.h"
#include "Pryx/Logic/Startup/DeepLinkHost.h"
#include "Pryx/Logic/Startup/ErrorService.h"
#include "Pryx/Logic/Startup/LifeCycleService.h"
#include "Pryx/Logic/Startup/SentryService.h"
#include "Pryx/Logic/Startup/StartupService.h"
#include "Pryx/Logic/Startup/SuspensionService.h"
#include "Pryx/Logic/Strings/LanguageTag.h"
#include "SplashPage.h"

namespace Pryx {

using namespace Logic;
using namespace UI;

namespace {
Ref<SuspensionService::Items> ListSuspendables(Core::UI::IApplicationService& services) {
    const auto items = New<SuspensionService::Items>();
    items->All = {
        services.Resolve<StartupService>(),
        services.Resolve<ApplicationRefreshService>(),
    };
    return items;
}

Ref<ReportOrigin> DescribeThisRun(Core::UI::IApplicationService& services) {
    const auto machine = services.Resolve<System::Machine>();
    const auto settings = services.Resolve<Config::ApplicationSettings>();
    const auto language = services.Resolve<Config::ILanguageService>();
    const auto configuration = services.Resolve<Config::Configuration>();
    const auto capabilities = services.Resolve<CustomMediaCapabilitiesProvider>();
    const auto storage = services.Resolve<LocalStorageService>();
    const auto origin = New<ReportOrigin>();
    origin->Environment = services.Resolve<Config::IConfigurationService>()->Environment();
    origin->AppVersion = machine->Package.Version;
    origin->Tags = [=] {
        const QString tag = GetPryxLanguageTag(language->Language());
        auto tags = DescribeBuildAndDevice(machine->Package, settings->ConfigVersion, tag);
        DescribePlayback(*capabilities, *configuration, storage->DataUsageType.Value(), tags);
        return tags;
    };
    origin->LastCrash = machine->LifeCycle->LastCrash();
    return origin;
}
} // namespace

void AddStartupForProcess(Registry& app) {
    app.Share<IAppExitService, AppExitService>();
    app.Share<Core::IUpdateService>([](Core::UI::IApplicationService& services) {
        const auto mayRun = [&services] {
            const auto configuration = services.Resolve<Config::Configuration>();
            return services.Resolve<MinimumVersion>()->TryGetIsAtLeastMinimumRequiredVersion(*configuration);
        };
        const auto restart = [&services] {
            Detach(services.Resolve<IAppExitService>()->RestartOrExitAppAsync({}), "Unable to restart");
        };
        return New<Core::UpdateService>(Core::MakePackageUpdates(mayRun, restart));
    });
    app.Share<Core::IDebugModeService, DebugModeService>();
    Ui::KnownTypes::Add<MaturityRating>("MaturityRating");
    Ui::KnownTypes::Add<Logic::Profile>("Profile");
    Ui::KnownTypes::Add<Logic::PconRestrictions>("PconRestrictions");
    Ui::KnownTypes::Add<Logic::AdvisoryFilters>("AdvisoryFilters");
    app.Share<ProfileGate>();
    app.Make<SessionStart>();
    app.Page<SplashPage>(NavigationPage::SplashPage, PageFor::Anybody);
}

void AddStartup(Registry& app) {
    app.Share<IDeepLinkHost, DeepLinkHost>();
    app.Share<MinimumVersion>();
    app.Share<StartupService>();
    app.Same<IStartupService, StartupService>();
    app.Share<IErrorService, ErrorService>();
    app.Share<ApplicationRefreshService>();
    app.Share<SuspensionService::Items>(ListSuspendables);
    app.Share<SuspensionService>();
    app.Share<ReportOrigin>(DescribeThisRun);
    app.Share<ISentryService, SentryService>();
    app.Start<LifeCycleService>();
}

} // namespace Pryx
