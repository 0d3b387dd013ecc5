#pragma once
// AccountChangeEmailPageViewModel: a new address for the account, from the user who has proven with a pass
// code that the old one is theirs.

#include "Pryx/Logic/Account/QuillonIdentityService.h"
#include "Pryx/Logic/Forms/FormField.h"
#include "SettingsViewModelBase.h"

namespace Pryx::Logic {

class AccountChangeEmailPageViewModel : public Pryx::Logic::SettingsViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, CurrentEmail, currentEmail) // as a sentence
    PROPERTY(QString, LoadedNarrationString, loadedNarrationString)
    OBJECT(Pryx::Logic::FormField, NewEmail, newEmail)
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

    Task<> OnBackRequestedAsync() override;

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override;
    QString PageLoadEventName() const override;

private:
    Task<> LoadAsync(CancellationToken cancellation);
    Task<> TrySaveEmailAsync();
    Task<> SaveAsync(QString address);
    Task<bool> EnsureActionGrantAsync();

    const Needs needs_;
    QString email_;
    Ref<AccountChangeEmailNavigation> proof_; // the history holds it too
};

} // namespace Pryx::Logic
