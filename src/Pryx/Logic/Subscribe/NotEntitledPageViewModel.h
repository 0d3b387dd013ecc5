#pragma once
// NotEntitledPageViewModel: for an account that may not watch, because it has never subscribed, its
// subscription has ended, or its payment is on hold. The page sells nothing itself: it leads to the web or to
// another device, and enters the application as soon as the session is that of a subscriber.

#include "Pryx/Config/AccountConfiguration.h"
#include "Pryx/Config/CrantleConfiguration.h"
#include "Pryx/Logic/Account/IdentityService.h"
#include "Pryx/Logic/Commerce/PaywallService.h"
#include "Pryx/Logic/Commerce/QuendaSubscriptionService.h"
#include "Pryx/Logic/Commerce/SubscriptionService.h"
#include "Pryx/Logic/Shell/ViewModelBase.h"
#include "Pryx/Logic/Strings/LocalizationService.h"

namespace Pryx::Logic {

class NotEntitledPageViewModel : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ANONYMOUS
    PROPERTY(QString, Header, header)
    PROPERTY(QString, SubHeader, subHeader)
    PROPERTY(QString, Remark, remark) // on what the button has done
    PROPERTY(QUrl, BackgroundImageUri, backgroundImageUri)
    PROPERTY(QString, CallToActionLabel, callToActionLabel)
    PROPERTY(QString, CallToActionAccessibilityText, callToActionAccessibilityText)
    OBJECT(Ui::Command, CallToActionCommand, callToActionCommand) // one of the next three
    COMMAND(CompleteBillingCommand, completeBillingCommand, &NotEntitledPageViewModel::CompleteBillingAsync)
    COMMAND(
        RestartSubscriptionCommand,
        restartSubscriptionCommand,
        &NotEntitledPageViewModel::RestartSubscriptionAsync
    )
    COMMAND(
        RefreshSubscriptionCommand, refreshSubscriptionCommand, &NotEntitledPageViewModel::TryRefreshAsync
    )
    PROPERTY(QString, LogOutButtonLabel, logOutButtonLabel)
    COMMAND(LogOutCommand, logOutCommand, &NotEntitledPageViewModel::TryLogoutAsync)

public:
    struct Needs {
        Ref<PageServices> Page;
        Ref<Kest::Sdk::SdkSession> Session;
        Ref<IKestIdentityService> Identity;
        Ref<IPaywallService> Paywall;
        Ref<ISubscriptionService> Subscriptions;
        Ref<IQuendaSubscriptionService> QuendaSubscriptions;
        Ref<ILocalizationService> Localization;
        Ref<IPaywallStringService> PaywallStrings;
        Ref<ISubscriptionsStringService> SubscriptionsStrings;
        Ref<IAccessibilityStringService> AccessibilityStrings;
        Ref<System::ILauncher> Launcher;
        Ref<Config::ContentConfiguration> Content;
        Ref<Config::CrantleConfiguration> Crantle;
        Ref<Config::WelcomeConfiguration> Welcome;
        Ref<Config::SubscriptionProviderConfiguration> Providers;
    };
    explicit NotEntitledPageViewModel(Needs needs);

    Task<bool> OnBackRequestedAsync() override;

protected:
    void OnInitialize() override;
    void OnUninitialize() override;
    Task<> OnActivateAsync(CancellationToken cancellation) override;
    Task<> OnRefreshAsync() override;
    // The socket that tells of a payment may be closed or blocked.
    std::optional<TimeSpan> CalculateRefreshInterval() override {
        return Clock::Elapsed() - pressedAt_ < 10min ? 15s : 5min;
    }

    QString PageLoadEventName() const override;
    QString ContainerViewEventName() const override;
    Values CreateTrackingVariables(Values variables = {}) const override;
    void TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables = {}) override;

private:
    using Context = Kest::Sdk::Paywall::AccountEntitlementContext;
    struct Content;

    Task<> LoadAsync(CancellationToken cancellation);
    Task<> FollowPaywallAsync(CancellationToken cancellation);
    Task<QString> GetOnHoldSubscriptionSubHeaderAsync(CancellationToken cancellation);
    void Show(const Content& content);
    void SetupTracking();

    Task<> CompleteBillingAsync();
    Task<> RestartSubscriptionAsync();
    Task<> LeadToShopAsync(QString webUrl);
    Task<> TryRefreshAsync();
    Task<> ReauthorizeAsync();
    bool IsAsking() const;
    Task<> AskAgainAsync();
    Task<> TryLogoutAsync();

    Task<> OnSessionChangedAsync(bool isSubscriber);
    Task<> FollowAsync(bool isSubscriber);
    Task<> TellIfFailedAsync(Task<> following);
    Task<> EnterAsync();
    bool IsLeaving() const { return isEntering_ || isLoggingOut_; }

    Needs needs_;
    Connection sessionChanges_;
    Context context_ = Context::Other;
    Ref<VirtualTileContainer> callToActionContainer_;
    TimeSpan pressedAt_ = Clock::Elapsed(); // a button, or the page was opened
    bool isEntering_ = false;
    bool isLoggingOut_ = false; // also while the user is being let in, which may take long
};

} // namespace Pryx::Logic
