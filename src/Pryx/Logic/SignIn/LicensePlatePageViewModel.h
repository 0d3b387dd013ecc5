#pragma once
// LicensePlatePageViewModel: shows a code that the user enters on another device, to log in or sign up there.

#include "Pryx/Config/CrantleConfiguration.h"
#include "Pryx/Logic/Account/AccountService.h"
#include "Pryx/Logic/Account/ActionGrants.h"
#include "Pryx/Logic/Account/QuendaSocketService.h"
#include "Pryx/Logic/Commerce/QuendaSubscriptionService.h"
#include "SignInViewModelBase.h"

namespace Pryx::Logic {

class LicensePlatePageViewModel : public Pryx::Logic::SignInViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, LicensePlateHeader, licensePlateHeader)
    PROPERTY(QString, LicensePlateCopy, licensePlateCopy)
    PROPERTY(QString, LicensePlateSubcopy, licensePlateSubcopy)
    PROPERTY(QString, LicensePlateUrl, licensePlateUrl)
    PROPERTY(QString, LicensePlateCodeFirstFour, licensePlateCodeFirstFour)
    PROPERTY(QString, LicensePlateCodeLastFour, licensePlateCodeLastFour)
    PROPERTY(QUrl, PhoneIconUrl, phoneIconUrl)

public:
    struct Needs {
        Ref<SignInServices> SignIn;
        Ref<Config::CrantleConfiguration> Crantle;
        Ref<IOffDeviceStringService> OffDeviceStrings;
        Ref<IQuendaSubscriptionService> Subscriptions;
        Ref<IQuendaSocketService> Socket;
        Ref<IQuillonAccountService> Account;
        Ref<ActionGrants> Grants;
    };
    explicit LicensePlatePageViewModel(Needs needs)
        : SignInViewModelBase(needs.SignIn),
          needs_(std::move(needs)) {
        SetRefreshInterval(15s);
    }

protected:
    void OnInitialize() override;
    void OnUninitialize() override;
    Task<> OnActivateAsync(CancellationToken cancellation) override;
    Task<> OnRefreshAsync() override;

    QString PageLoadEventName() const override;
    QString ContainerViewEventName() const override;
    void TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables = {}) override;
    Values CreateTrackingVariables(Values variables) const override;

private:
    QString PageModeForReporting() const { return isSignUp_ ? "Sign-Up" : "Login"; }
    Task<> LoadOrAlertAsync(CancellationToken cancellation);
    Task<> LoadAsync(CancellationToken cancellation);
    void SetMode();

    Task<> SetLicensePlateCodeAsync(CancellationToken cancellation);
    Task<> RenewAfterAsync(TimeSpan lifetime, CancellationToken cancellation);

    Task<> OnOffDeviceTokenRefreshedAsync(Kest::Sdk::Socket::OffDeviceTokenRefreshedEventArgs refreshed);
    Task<> NavigateIntoAppAsync(bool isNewSubscriber);
    Task<bool> HasSucceededAsync(Task<> work, QString alert);

    const Needs needs_;
    const Ref<VirtualTileContainer> licensePlateContainer_ =
        MakeContainer(TileContainerType::LicensePlateCode, {TileElementType::LicensePlateText});
    bool isSignUp_ = false;
    bool isNavigating_ = false;
    Connection refreshes_;
    AnyRef acceptance_; // of a sign-in on another device
};

} // namespace Pryx::Logic
