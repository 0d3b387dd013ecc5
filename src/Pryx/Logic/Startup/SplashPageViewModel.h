#pragma once
// SplashPageViewModel: from a bare process to a ready application. It loads the configuration, opens the
// session with the service, prepares language and texts, and leads to the main page. On the way there the
// user may have to install an update, or staff to sign on.

#include "Application.h"
#include "Pryx/Config/ApplicationSettings.h"
#include "Pryx/Config/ConfigurationService.h"
#include "Pryx/Core/DebugModeService.h"
#include "Pryx/Core/UI/ApplicationService.h"
#include "Pryx/Core/UpdateService.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Experiments/ISsoService.h"
#include "Pryx/Logic/Experiments/PlenarService.h"
#include "Pryx/Logic/Navigation/NavigationService.h"
#include "Pryx/Logic/Shell/SimpleViewModelBase.h"
#include "Pryx/Logic/Storage/LocalStorageService.h"

namespace Pryx::Logic {

class CustomMediaCapabilitiesProvider;

namespace SplashStep {
Q_NAMESPACE
QML_ELEMENT
enum State { None, Available, Installing, Installed, Failed, Sso };
Q_ENUM_NS(State)
} // namespace SplashStep

class SplashPageViewModel : public Pryx::Logic::SimpleViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(Pryx::Logic::SplashStep::State, UpdateState, updateState, SplashStep::None)
    PROPERTY(double, InstallationProgressValue, installationProgressValue, 0) // from 0 to 1
    PROPERTY(QString, UserName, userName)
    PROPERTY(QString, Password, password)
    PROPERTY(bool, IsSsoFailure, isSsoFailure, false)
    PROPERTY(bool, IsVideoPlaying, isVideoPlaying, false) // the view plays it, and says when it has ended
    COMMAND(InstallCommand, installCommand, &SplashPageViewModel::TryInstallAsync)
    COMMAND(LaunchCommand, launchCommand, &SplashPageViewModel::LaunchAsync)
    COMMAND(LoginCommand, loginCommand, &SplashPageViewModel::LoginAsync)

public:
    struct Needs {
        Weak<IApplication> Application; // a Ref would be a cycle
        Ref<INavigationService> NavigationService;
        Ref<Config::IConfigurationService> ConfigurationService;
        Ref<Config::ApplicationSettings> ApplicationSettings;
        Ref<Core::UI::IApplicationService> ApplicationService;
        Ref<Core::IUpdateService> UpdateService;
        Ref<Core::IDebugModeService> DebugModeService;
        Ref<ISdkErrorsStringService> SdkErrorsStringService;
        Ref<LocalStorageService> Storage;
        Ref<System::Machine> Machine;
        Ref<IAppStringService> StringService;
        Ref<ISsoService> SsoService;
        Ref<IPlenarService> PlenarService;
        Ref<CustomMediaCapabilitiesProvider> MediaCapabilities;
    };

    explicit SplashPageViewModel(Needs needs);

    Q_INVOKABLE void endVideo() { videoEnded_.Set(); }
    Task<> UninitializeAsync() override;

protected:
    void OnInitialize() override;
    Task<> OnActivateAsync(CancellationToken cancellation) override;

private:
    struct LanguageLoad {
        QString Preferred; // as a profile would name it
        QString Language;
        Task<QString> Initialized;
        Task<> Texts;
    };

    Task<> PlayVideoAsync();
    Task<> StartAsync(CancellationToken cancellation);
    Task<> LoadAsync(CancellationToken cancellation);
    void ReadAhead();
    Task<> LoadConfigurationAsync(CancellationToken cancellation);
    Task<bool> TryEnableOrRestoreDebugModeAsync(CancellationToken cancellation);
    Task<> OpenSessionAsync(CancellationToken cancellation);
    Task<Ref<Kest::Sdk::ConfigOverrides>> GetSdkConfigOverridesAsync(
        Kest::Sdk::ConfigurationHost host, CancellationToken cancellation
    );
    Task<> InitializeSessionAsync(CancellationToken cancellation);
    Task<Ref<Profile>> TryGetActiveProfileAsync(CancellationToken cancellation);
    LanguageLoad LoadLikelyLanguage(CancellationToken cancellation) const;
    Task<> PrepareLanguageAsync(
        LanguageLoad likely, QString preferredLanguage, CancellationToken cancellation
    );

    [[noreturn]] void ThrowActivationException(const Caught& failure) const;
    QString GetExceptionMessage(const Caught& failure) const;

    Task<> TryUpdateOrLaunchAsync(CancellationToken cancellation);
    Task<> TryInstallAsync();
    Task<> LaunchAsync() { return GoOnAsync(false); }
    Task<> LoginAsync() { return GoOnAsync(true); }
    Task<> GoOnAsync(bool forceLogin);
    Task<> NavigateToMainPageAsync(bool forceLogin, CancellationToken cancellation);
    Task<bool> IsSignedOnAsync(bool forceLogin, CancellationToken cancellation);

    const Needs needs_;
    const DateTime initializationStart_ = Clock::Now();
    Ref<Config::Configuration> configuration_;
    Ref<Kest::Sdk::SdkSession> session_;
    Completion<> videoEnded_;
    CancellationSource video_; // goes on through every activation
    std::optional<Task<>> playVideoTask_;
    bool isInitialized_ = false; // all services are there
};

} // namespace Pryx::Logic
