#pragma once
// SplashPageViewModel: from a bare process to a ready application. It loads the configuration, opens the
// session with the service, prepares language and texts, and leads to the main page.

#include "Application.h"
#include "Pryx/Config/ApplicationSettings.h"
#include "Pryx/Config/ConfigurationService.h"
#include "Pryx/Core/UI/ApplicationService.h"
#include "Pryx/Logic/Common/NavigationService.h"
#include "Pryx/Logic/Common/SimpleViewModelBase.h"

namespace Pryx::Logic {

class SplashPageViewModel : public SimpleViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")

public:
    SplashPageViewModel(
        Ref<IApplication> application,
        Ref<IAppStringService> stringService,
        Ref<INavigationService> navigationService,
        Ref<Config::IConfigurationService> configurationService,
        Ref<Config::ApplicationSettings> applicationSettings,
        Ref<Core::UI::IApplicationService> applicationService,
        Ref<ISdkErrorsStringService> sdkErrorsStringService
    );

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override;

private:
    Task<> LoadAsync(CancellationToken cancellation);
    Task<> LoadConfigurationAsync(CancellationToken cancellation);
    Task<> OpenSessionAsync(CancellationToken cancellation);

    Ref<IApplication> application_;
    Ref<INavigationService> navigationService_;
    Ref<Config::IConfigurationService> configurationService_;
    Ref<Config::ApplicationSettings> applicationSettings_;
    Ref<Core::UI::IApplicationService> applicationService_;
    Ref<ISdkErrorsStringService> sdkErrors_;

    Ref<Config::Configuration> configuration_;
    Ref<Kest::Sdk::SdkSession> session_;
};

} // namespace Pryx::Logic
