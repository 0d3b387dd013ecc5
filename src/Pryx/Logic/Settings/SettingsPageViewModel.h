/*
 * Declares the state and commands that the settings page binds to, on top of the tracking and
 * log-out helpers of SettingsViewModelBase. Activation goes through LoadPageAsync to LoadAsync,
 * which updates the badge properties, while the other properties are set during construction. The
 * commands lead to private methods that navigate, open a modal or log out.
 */
#pragma once
// SettingsPageViewModel: leads to the application's settings, the account, the help and the legal texts, and
// logs out.

#include "Pryx/Config/ApplicationSettings.h"
#include "Pryx/Config/MediaConfiguration.h"
#include "Pryx/Logic/Account/PriceNotificationService.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Navigation/KidProofExit.h"
#include "SettingsViewModelBase.h"

namespace Pryx::Logic {

// Both badge properties start in their quiet state, verified and without a price increase, so the
// page shows no badge until ShowBadgesAsync has an answer.
class SettingsPageViewModel : public Pryx::Logic::SettingsViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(bool, IsKidsMode, isKidsMode, false)
    PROPERTY(bool, IsTestHarnessButtonVisible, isTestHarnessButtonVisible, false)
    PROPERTY(bool, IsDataSaverEnabled, isDataSaverEnabled, false)
    PROPERTY(QString, AppVersion, appVersion)
    PROPERTY(bool, IsPriceIncreaseNotificationActive, isPriceIncreaseNotificationActive, false)
    PROPERTY(
        Pryx::Logic::AccountVerification::State,
        AccountVerificationState,
        accountVerificationState,
        AccountVerification::AccountVerified
    )
    COMMAND(AppSettingsCommand, appSettingsCommand, &SettingsPageViewModel::NavigateToAppSettingsPage)
    COMMAND(AccountCommand, accountCommand, &SettingsPageViewModel::NavigateToAccountPage)
    COMMAND(HelpCommand, helpCommand, &SettingsPageViewModel::NavigateToHelpPage)
    COMMAND(LegalCenterCommand, legalCenterCommand, &SettingsPageViewModel::ShowLegalCenterPageAsync)
    COMMAND(TestHarnessCommand, testHarnessCommand, &SettingsPageViewModel::ShowTestHarnessPageAsync)
    COMMAND(LogoutCommand, logoutCommand, &SettingsPageViewModel::TryLogoutAsync)

public:
    // Passed by value and kept whole in needs_; the constructor also hands Settings to the base
    // class.
    struct Needs {
        Ref<SettingsServices> Settings;
        Ref<IProfileService> Profiles;
        Ref<IPriceNotificationService> Prices;
        Ref<Config::MediaConfiguration> Media;
        Ref<Config::ApplicationSettings> ApplicationSettings;
        // Qualified because the field bears the name of its type, which would otherwise change
        // meaning inside the struct.
        Ref<Logic::KidProofExit> KidProofExit;
    };

    explicit SettingsPageViewModel(Needs needs);

protected:
    // The lambda holds its own copy of the token but only a plain pointer to this page.
    Task<> OnActivateAsync(CancellationToken cancellation) override {
        return LoadPageAsync([=, this] { return LoadAsync(cancellation); });
    }
    QString PageLoadEventName() const override;
    QString ContainerViewEventName() const override;

private:
    Task<> LoadAsync(CancellationToken cancellation);
    Task<> ShowBadgesAsync(CancellationToken cancellation);
    Task<bool> HasNewPriceAsync(CancellationToken cancellation);
    void NavigateToAppSettingsPage();
    void NavigateToAccountPage();
    void NavigateToHelpPage();
    Task<> ShowLegalCenterPageAsync();
    // Opens the modal without reporting a click, as this button is not among the entries of
    // CallToAction.
    Task<> ShowTestHarnessPageAsync() { return ShowAsync(ModalView::TestHarnessPage); }
    Task<> ShowAsync(ModalView view);
    Task<> TryLogoutAsync();

    // The references cannot be exchanged after construction, yet the services behind them can
    // still be changed through it, as the price badge mark is.
    const Needs needs_;
};

} // namespace Pryx::Logic
