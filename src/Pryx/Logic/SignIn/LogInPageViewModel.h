#pragma once
// LogInPageViewModel: asks for the address, and then for what the service wants of that account: its
// password, or a pass code.

#include "Pryx/Core/UI/NavigationHelper.h"
#include "Pryx/Logic/Account/IdentityService.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Navigation/ModalResults.h"
#include "Pryx/Logic/Strings/LocalizationService.h"
#include "SignInViewModelBase.h"

namespace Pryx::Logic {

class LogInPageViewModel : public Pryx::Logic::SignInViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(bool, IsAtPassword, isAtPassword, false)
    OBJECT(Pryx::Logic::FormField, Email, email)
    OBJECT(Pryx::Logic::FormField, Password, password)
    PROPERTY(bool, AllowSignUp, allowSignUp, true)
    PROPERTY(QString, BrowserHint, browserHint) // when the user signs up there
    COMMAND(GoToSignUpCommand, goToSignUpCommand, &LogInPageViewModel::GoToSignUp)
    COMMAND(EmailCommand, emailCommand, &LogInPageViewModel::TryContinueGuestFlowAsync)
    COMMAND(PasswordCommand, passwordCommand, &LogInPageViewModel::TryLogInAsync)
    COMMAND(ForgotPasswordCommand, forgotPasswordCommand, &LogInPageViewModel::TryShowOneTimePassCodeAsync)
    COMMAND(
        RevealPasswordClickedCommand,
        revealPasswordClickedCommand,
        &LogInPageViewModel::TrackShowPasswordClicked
    )

public:
    struct Needs {
        Ref<SignInServices> SignIn;
        Ref<IKestIdentityService> CurrentUser; // Services().Identity signs in
        Ref<IProfileService> Profiles;
        Ref<ILocalizationService> Localization;
        Ref<Core::UI::NavigationHelper> NavigationHelper;
    };
    explicit LogInPageViewModel(Needs needs);

    Q_INVOKABLE bool tryNavigateBack(); // true when the page stays

    Q_SIGNAL void moveFocusToEmail();
    Q_SIGNAL void moveFocusToPassword();

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override;
    Task<> OnDeactivateAsync() override;

    QString PageLoadEventName() const override;
    QString ContainerViewEventName() const override;
    void TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables = {}) override;
    Values CreateTrackingVariables(Values variables) const override;

private:
    QString Address() const { return Email()->Text().trimmed(); }
    void ShowStep(LogInState step);

    Task<> TryContinueGuestFlowAsync(); // from the address to the password or a pass code
    Task<> ContinueGuestFlowAsync();
    Task<> OfferSignUpAsync(MessageType message, MessagePageResult yes, QString webAddress);
    void GoToSignUp() { GoToLicensePlate(true, !canGoBack_); }

    Task<> TryLogInAsync();
    Task<> LogInAsync();
    Task<QString> TryGetProfileLanguageAsync();

    Task<> TryShowOneTimePassCodeAsync();
    Task<> LogInWithPassCodeAsync(OneTimePasscodeRequestReason reason);
    void TrackShowPasswordClicked();

    const Needs needs_;
    const Ref<VirtualTileContainer> emailContainer_;
    const Ref<VirtualTileContainer> passwordContainer_;
    bool canGoBack_ = true;
    bool beganAtPassword_ = false;
    bool isEntering_ = false; // from the moment when a log-in is sent
    Connection backRequests_;
};

} // namespace Pryx::Logic
