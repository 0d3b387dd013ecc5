#pragma once
// CtvActivationPairingPageViewModel: asks one companion after the other for its account, and logs in with
// the one that the user confirms here.

#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Pairing/CtvActivationService.h"
#include "Pryx/Logic/Strings/LocalizationService.h"
#include "SignInViewModelBase.h"

namespace Pryx::Logic {

class CtvActivationPairingPageViewModel : public Pryx::Logic::SignInViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, DeviceText, deviceText)
    PROPERTY(QString, OfferedAccount, offeredAccount) // empty until the companion has granted one
    PROPERTY(QString, CautionText, cautionText)
    PROPERTY(bool, IsLoggingIn, isLoggingIn, false)
    COMMAND(ConfirmCommand, confirmCommand, &CtvActivationPairingPageViewModel::TryLoginAsync)
    COMMAND(RefuseCommand, refuseCommand, &CtvActivationPairingPageViewModel::Refuse)

public:
    struct Needs {
        Ref<SignInServices> SignIn;
        Ref<ICtvActivationService> CtvActivation;
        Ref<IPaywallStringService> PaywallStrings;
        Ref<IProfileService> Profiles;
        Ref<ILocalizationService> Localization;
    };
    explicit CtvActivationPairingPageViewModel(Needs needs)
        : SignInViewModelBase(needs.SignIn),
          needs_(std::move(needs)) {}

    // For the opener
    bool LoginSucceeded = false;
    bool UserClosed = true; // unless a log-in has failed
    QString RequestedProfileId;

    bool CanNavigateBack() const override { return !IsLoggingIn(); } // or the log-in would end unseen

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override;
    void OnUninitialize() override;
    QString PageLoadEventName() const override;

private:
    Ref<CtvActivationDevice> GetNextDevice() const;
    void LeaveDevice();
    Task<> AskNextDeviceAsync();
    void AskNextDevice();
    void HandleCredentialsRetrieved(const CtvActivationCredentialResponseEventArgs& response);
    void Refuse();
    void SendLoginResult(bool succeeded);

    Task<> TryLoginAsync();
    Task<> UseProfileLanguageAsync();

    const Needs needs_;
    Ref<CtvActivationDevice> currentDevice_;
    std::array<Connection, 2> deviceEvents_;
    std::optional<CtvActivationCredentialResponseEventArgs> granted_; // until the companion has its result
};

} // namespace Pryx::Logic
