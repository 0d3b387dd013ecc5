#pragma once
// LogoutAllDevicesPasswordPageViewModel: logs out every device of the account, this one included, for the
// user who knows the password or sets a new one.

#include "Pryx/Logic/Forms/FormField.h"
#include "SettingsViewModelBase.h"

namespace Pryx::Logic {

class LogoutAllDevicesPasswordPageViewModel : public Pryx::Logic::SettingsViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    OBJECT(Pryx::Logic::FormField, Password, password)
    COMMAND(LogoutCommand, logoutCommand, &LogoutAllDevicesPasswordPageViewModel::TryLogoutAsync)
    COMMAND(
        ForgotPasswordCommand,
        forgotPasswordCommand,
        &LogoutAllDevicesPasswordPageViewModel::ShowOneTimePassCodeAsync
    )

public:
    explicit LogoutAllDevicesPasswordPageViewModel(const Ref<SettingsServices>& services);

    Q_SIGNAL void moveFocusToPassword();

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override {
        return LoadPageAsync([=, this] { return LoadAsync(cancellation); });
    }

private:
    Task<> LoadAsync(CancellationToken cancellation);
    Task<> TryLogoutAsync();
    Task<> LogoutAsync();
    Task<> ShowOneTimePassCodeAsync();
    void AskAnew();

    QString email_;
};

} // namespace Pryx::Logic
