#include "SplashPageViewModel.h"

#include "Pryx/Config/FeatureConfiguration.h"
#include "Pryx/Logic/Services/Diagnostics.h"
#include "Pryx/Logic/Services/Exceptions.h"
#include "Pryx/Logic/Services/SdkSessionService.h"

namespace Pryx::Logic {

SplashPageViewModel::SplashPageViewModel(
    Ref<IApplication> application,
    Ref<IAppStringService> stringService,
    Ref<INavigationService> navigationService,
    Ref<Config::IConfigurationService> configurationService,
    Ref<Config::ApplicationSettings> applicationSettings,
    Ref<Core::UI::IApplicationService> applicationService,
    Ref<ISdkErrorsStringService> sdkErrorsStringService
)
    : SimpleViewModelBase(std::move(stringService)),
      application_(std::move(application)),
      navigationService_(std::move(navigationService)),
      configurationService_(std::move(configurationService)),
      applicationSettings_(std::move(applicationSettings)),
      applicationService_(std::move(applicationService)),
      sdkErrors_(std::move(sdkErrorsStringService)) {
    SetIsActivationProgressEnabled(false);
}

Task<> SplashPageViewModel::OnActivateAsync(CancellationToken cancellation) {
    co_await LoadAsync(cancellation);
    Core::Logger::Current()->Log("Splash load completed", LogCategories::Application);
    navigationService_->Navigate(NavigationFrame::RootFrame, NavigationPage::MainPage, Parameter(), true);
}

Task<> SplashPageViewModel::LoadAsync(CancellationToken cancellation) {
    co_await LoadConfigurationAsync(cancellation);
    co_await OpenSessionAsync(cancellation);
    application_->Initialize(configuration_, session_);
    co_await session_->InitializeAsync(cancellation);
}

Task<> SplashPageViewModel::LoadConfigurationAsync(CancellationToken cancellation) {
    const auto loaded = co_await Settle(configurationService_->GetConfigurationAsync(false, cancellation));
    if (loaded.Failed<Core::UnexpectedServiceException>())
        throw ConfigurationAcquisitionException(loaded.Failure);
    configuration_ = co_await loaded.Work;
}

Task<> SplashPageViewModel::OpenSessionAsync(CancellationToken cancellation) {
    const auto& sdk = *configuration_->Sdk;
    Kest::Sdk::BootstrapConfiguration bootstrap;
    bootstrap.ClientId = sdk.ClientId;
    bootstrap.ClientApiKey = sdk.ApiKey;
    bootstrap.Environment = sdk.Environment;
    bootstrap.IsDebugEnabled = sdk.IsDebugEnabled;
    const QString host = applicationSettings_->ConfigScheme + "://" + applicationSettings_->ConfigDomain;
    session_ = co_await Kest::Sdk::SdkSessionFactory::CreateAsync(
        bootstrap, {host, host, host}, nullptr, nullptr, cancellation
    );
    session_->Logging->AddLogSink(New<SdkLogSinkProxy>(LogCategories::Sdk));
}

} // namespace Pryx::Logic

#include "moc_SplashPageViewModel.cpp"
