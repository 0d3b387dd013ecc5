#pragma once
// Small services of the application: its end, its developer mode, and where a link leads.

#include "Platform/System/LifeCycle.h"
#include "Pryx/Config/ApplicationSettings.h"
#include "Pryx/Core/DebugModeService.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Navigation/ContentNavigation.h"
#include "Pryx/Logic/Shell/ApplicationServices.h"

namespace Pryx::Logic {

class AppExitService final : public Object, public IAppExitService {
public:
    explicit AppExitService(Ref<System::ILifeCycle> lifeCycle) : lifeCycle_(std::move(lifeCycle)) {}

    Task<> ExitAppAsync() override;
    Task<> RestartAppAsync(QString launchArguments) override;

private:
    Ref<System::ILifeCycle> lifeCycle_;
};

class DebugModeService final : public Core::DebugModeServiceBase {
public:
    DebugModeService(
        const Ref<System::Machine>& machine, Ref<Config::ApplicationSettings> applicationSettings
    )
        : DebugModeServiceBase(*machine),
          settings_(std::move(applicationSettings)) {
        Require("applicationSettings", settings_);
    }

protected:
    QUrl GetDebugVerificationUrl(const QString& debugKey) const override;

private:
    Ref<Config::ApplicationSettings> settings_;
};

class DeepLinkHost final : public Object, public IDeepLinkHost {
public:
    DeepLinkHost(
        Ref<IProfileService> profileService,
        Ref<INavigationService> navigationService,
        Ref<ContentNavigation> contentNavigation
    )
        : profiles_(std::move(profileService)),
          navigation_(std::move(navigationService)),
          contentNavigation_(std::move(contentNavigation)) {}

    Task<DeepLinkProfile> GetActiveProfileAsync(CancellationToken cancellation) override;
    Task<> PreferImaxVersionAsync(CancellationToken cancellation) override;
    void Show(const std::vector<DeepLinkStop>& pages) override;

private:
    Ref<IProfileService> profiles_;
    Ref<INavigationService> navigation_;
    Ref<ContentNavigation> contentNavigation_;
};

} // namespace Pryx::Logic
