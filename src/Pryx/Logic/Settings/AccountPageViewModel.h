/*
 * Holds the state that the page binds to and connects its commands to private methods. The loads
 * started by OnActivateAsync fill the properties, and the commands for verifying and for changing
 * the address or the password then rely on Email. The services arrive together in Needs and stay
 * fixed for the life of the object. Apart from the properties, the notification handle is the only
 * state that changes.
 */
#pragma once
// AccountPageViewModel: the address and the subscription of the account, and the ways to change the address
// and the password, to verify the account and to log out of all devices.

#include "Pryx/Logic/Account/PriceNotificationService.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "SettingsViewModelBase.h"
#include "SubscriptionDescriber.h"

namespace Pryx::Logic {

// The verification state starts as AccountVerified, so the page does not call an account
// unverified before its attributes are there.
class AccountPageViewModel : public Pryx::Logic::SettingsViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Email, email)
    PROPERTY(QString, SubscriptionTitle, subscriptionTitle)
    PROPERTY(QString, SubscriptionMessage, subscriptionMessage)
    PROPERTY(QString, PriceIncreaseMessage, priceIncreaseMessage)
    PROPERTY(bool, ShowPriceIncreaseNotification, showPriceIncreaseNotification, false)
    PROPERTY(bool, ShowAccountLogo, showAccountLogo, false)
    PROPERTY(
        Pryx::Logic::AccountVerification::State,
        AccountVerificationState,
        accountVerificationState,
        AccountVerification::AccountVerified
    )
    COMMAND(ChangeEmailCommand, changeEmailCommand, &AccountPageViewModel::ChangeEmailAsync)
    COMMAND(ChangePasswordCommand, changePasswordCommand, &AccountPageViewModel::ChangePasswordAsync)
    COMMAND(VerifyAccountCommand, verifyAccountCommand, &AccountPageViewModel::VerifyAccountAsync)
    COMMAND(
        LogoutOfAllDevicesCommand,
        logoutOfAllDevicesCommand,
        &AccountPageViewModel::NavigateToLogoutDevicesPasswordPage
    )

public:
    // Taken by value and moved into needs_, so another service can be added without a change to
    // the constructor's signature.
    struct Needs {
        Ref<SettingsServices> Settings;
        Ref<IProfileService> Profiles;
        Ref<IPriceNotificationService> Prices;
        Ref<SubscriptionDescriber> Subscription;
        Ref<Config::QuillonAccountImageConfiguration> AccountImage;
    };

    explicit AccountPageViewModel(Needs needs);

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override;
    void OnUninitialize() override;
    QString PageLoadEventName() const override;
    QString ContainerViewEventName() const override;

private:
    Task<> LoadAccountInformationAsync(CancellationToken cancellation);
    Task<> TryLoadSubscriptionAsync(CancellationToken cancellation);
    Task<> LoadPotentialPriceIncreaseInformationAsync(CancellationToken cancellation);
    Task<> VerifyAccountAsync();
    Task<> ChangeEmailAsync();
    Task<> ChangePasswordAsync();
    // Returns void, unlike the other actions, because it only navigates and has nothing to wait
    // for.
    void NavigateToLogoutDevicesPasswordPage();

    const Needs needs_;
    // Null unless a verification on this page has opened the notification. Kept so that
    // OnUninitialize can close it along with the page.
    Ref<INotification> accountVerifiedNotification_;
};

} // namespace Pryx::Logic
