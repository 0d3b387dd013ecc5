#pragma once
// AccountChangeEmailPageViewModel: a new address for the account, from the user who has proven with a pass
// code that the old one is theirs.

#include "Pryx/Logic/Account/QuillonIdentityService.h"
#include "Pryx/Logic/Forms/FormField.h"
#include "SettingsViewModelBase.h"

namespace Pryx::Logic {

// How the user proves that the account is theirs.
namespace AccountChangeEmailState {
Q_NAMESPACE
QML_ELEMENT
enum State { Default, OneTimePassCode };
Q_ENUM_NS(State)
} // namespace AccountChangeEmailState

class AccountChangeEmailPageViewModel : public Pryx::Logic::SettingsViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, CurrentEmail, currentEmail) // as a sentence
    PROPERTY(QString, LoadedNarrationString, loadedNarrationString)
    OBJECT(Pryx::Logic::FormField, NewEmail, newEmail)
    OBJECT(Pryx::Logic::FormField, Password, password) // the page does not ask for it
    PROPERTY(
        Pryx::Logic::AccountChangeEmailState::State,
        ChangeState,
        changeState,
        AccountChangeEmailState::Default
    )
    PROPERTY(bool, LogoutAllDevices, logoutAllDevices, false)
    COMMAND(SaveEmailCommand, saveEmailCommand, &AccountChangeEmailPageViewModel::TrySaveEmailAsync)

public:
    struct Needs {
        Ref<SettingsServices> Settings;
        Ref<IQuillonIdentityService> Identity;
        Ref<ISdkErrorsStringService> ErrorStrings;
        Ref<IAccessibilityStringService> AccessibilityStrings;
    };

    explicit AccountChangeEmailPageViewModel(Needs needs);

    Task<bool> OnBackRequestedAsync() override;

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override;
    QString PageLoadEventName() const override;

private:
    Task<> LoadAsync(CancellationToken cancellation);
    Task<> TrySaveEmailAsync();
    Task<> SaveAsync(QString address);
    Task<> ChangeAsync(QString address, CancellationToken cancellation);
    Task<bool> HasAlreadyAsync(QString address);
    Task<bool> EnsureActionGrantAsync();

    const Needs needs_;
    QString email_;
    Ref<AccountChangeEmailNavigation> proof_; // the history holds it too
};

} // namespace Pryx::Logic
