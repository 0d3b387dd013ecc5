/*
 * Declares the page's bindable state, the services it draws on and the steps that fill it.
 * Activation hands LoadAsync to the base class, which runs it as the page load; the two commands
 * then navigate on the strength of what it has set. Pairing has a life of its own beside that: it
 * starts near the end of the load, reacts to devices while the page is up, and ends in
 * OnUninitialize.
 */
#pragma once
// WelcomePageViewModel: the first page of a user who is signed out, with what a subscription costs today.

#include "Pryx/Config/ApplicationSettings.h"
#include "Pryx/Config/ContentConfiguration.h"
#include "Pryx/Config/CrantleConfiguration.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Commerce/CommerceService.h"
#include "Pryx/Logic/Commerce/PaywallService.h"
#include "Pryx/Logic/Pairing/CtvActivationService.h"
#include "Pryx/Logic/Shell/NotificationService.h"
#include "Pryx/Logic/Strings/DisplayFormatter.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "SignInViewModelBase.h"

namespace Pryx::Logic {

class WelcomePageViewModel : public Pryx::Logic::SignInViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Header, header)
    PROPERTY(QString, SubHeader, subHeader)
    PROPERTY(QString, SignUpButtonLabel, signUpButtonLabel)
    PROPERTY(QString, LogInButtonLabel, logInButtonLabel)
    PROPERTY(bool, OffersSignUp, offersSignUp, false)
    PROPERTY(QUrl, BackgroundImageUri, backgroundImageUri)
    PROPERTY(QUrl, BrandsImageUri, brandsImageUri)
    PROPERTY(QUrl, LogoImageUri, logoImageUri)
    PROPERTY(QString, LogoAccessibleText, logoAccessibleText)
    PROPERTY(QString, FreeTrialAccessibleText, freeTrialAccessibleText)
    PROPERTY(bool, CtvActivationEnabled, ctvActivationEnabled, false)
    PROPERTY(QString, LoginOrCopy, loginOrCopy)
    PROPERTY(QString, PaywallMobileLink, paywallMobileLink)
    PROPERTY(bool, IsQuillonPlus, isQuillonPlus, true)
    PROPERTY(bool, IsPromoActive, isPromoActive, false)
    COMMAND(SignUpCommand, signUpCommand, &WelcomePageViewModel::SignUp)
    COMMAND(LogInCommand, logInCommand, &WelcomePageViewModel::LogIn)

public:
    // Gathers the services under names, so that the constructor call does not depend on the order
    // of a dozen references.
    struct Needs {
        Ref<SignInServices> SignIn;
        Ref<IProfileService> Profiles;
        Ref<IPaywallService> Paywall;
        Ref<ICommerceService> Commerce;
        Ref<IPaywallStringService> PaywallStrings;
        Ref<DisplayFormatter> Formatter;
        Ref<Config::ApplicationSettings> Settings;
        Ref<Config::ContentConfiguration> Content;
        Ref<Config::CrantleConfiguration> Crantle;
        Ref<Config::CtvActivationConfiguration> CtvActivationConfiguration;
        Ref<ICtvActivationService> CtvActivation;
        Ref<INotificationService> Notifications;
    };
    // The base class is initialised first and copies its reference out of needs; the move into the
    // member comes after that.
    explicit WelcomePageViewModel(Needs needs)
        : SignInViewModelBase(needs.SignIn),
          needs_(std::move(needs)) {}

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override {
        // The load is passed as a function, not as a running task, so the base class decides when
        // it begins. The token is captured by copy, as the lambda may outlive this call.
        return LoadPageAsync(
            [=, this] { return LoadAsync(cancellation); }, {WelcomePageUrns::UnexpectedErrorUrn}
        );
    }
    void OnUninitialize() override;
    // Puts the log-out note over an activation error, if the user has just logged out.
    void SetActivationErrorViewModelFor(const Caught& failure) override;
    QString PageLoadEventName() const override { return WelcomePageUrns::PageActivatedUrn; }
    QString ContainerViewEventName() const override { return WelcomePageUrns::ContainerViewedUrn; }
    void TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables = {}) override;

private:
    using Products = List<Ref<Kest::Sdk::Paywall::Product>>;
    // Texts ready for the placeholders, with missing values already replaced. A duration of 0
    // means that no trial is announced on the button.
    struct SubscriptionInfo {
        QString Price;
        QString TimeUnit;
        int Duration = 0; // of the trial
    };

    Task<> LoadAsync(CancellationToken cancellation);
    // Empty unless the navigation parameter is true; an empty note counts as none.
    QString LogOutNote() const;
    void SetImages();
    void SetLogInState();
    // The list must not be empty; LoadAsync calls it just when a sign-up is offered, which implies
    // a product.
    Task<> SetSignUpLogInStateAsync(Products products, CancellationToken cancellation);
    Task<SubscriptionInfo> GetSubscriptionInfoAsync(
        Ref<Kest::Sdk::Paywall::Product> product, CancellationToken cancellation
    );

    void SignUp();
    void LogIn();
    // An empty hint means that no browser was opened beforehand, as with a plain log-in.
    void GoToLogIn(const QString& browserHint = {});

    Task<> StartPairingAsync();
    Task<> HandleCtvActivationDeviceDetectedAsync(Ref<CtvActivationDevice> device);
    Task<> ShowCtvActivationPairingModalAsync(CancellationToken cancellation);

    const Needs needs_;
    // Assigning an empty connection ends the subscription.
    Connection detections_;
    // True from the wait for a suitable moment until the modal has closed, not just while it is
    // visible.
    bool pairingModalOpen_ = false;
    // Null until the load is complete; the clicks and the page view are reported against it.
    Ref<VirtualTileContainer> loginContainer_;
};

} // namespace Pryx::Logic
