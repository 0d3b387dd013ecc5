#pragma once
// SplashPageViewModel: the first page. It plays the splash film while SessionStart works, says what has gone
// wrong, and leads to the main page. On the way there the user may have to install an update, or staff to
// sign on.

#include "Pryx/Core/UpdateService.h"
#include "Pryx/Logic/Navigation/NavigationService.h"
#include "Pryx/Logic/Shell/SimpleViewModelBase.h"
#include "SessionStart.h"

namespace Pryx::Logic {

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
        Ref<SessionStart> Start;
        Ref<INavigationService> NavigationService;
        Ref<Core::UI::IApplicationService> ApplicationService;
        Ref<Core::IUpdateService> UpdateService;
        Ref<ISdkErrorsStringService> SdkErrorsStringService;
        Ref<System::Machine> Machine;
        Ref<IAppStringService> StringService;
        Ref<ISsoService> SsoService;
    };

    explicit SplashPageViewModel(Needs needs);

    Q_INVOKABLE void endVideo() { videoEnded_.Set(); }
    Task<> UninitializeAsync() override;

protected:
    void OnInitialize() override;
    Task<> OnActivateAsync(CancellationToken cancellation) override;

private:
    Task<> PlayVideoAsync();
    Task<> StartAsync(CancellationToken cancellation);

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
    Completion<> videoEnded_;
    CancellationSource video_; // goes on through every activation
    std::optional<Task<>> playVideoTask_;
};

} // namespace Pryx::Logic
