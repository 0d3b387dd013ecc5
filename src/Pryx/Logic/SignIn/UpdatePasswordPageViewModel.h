/*
 * Holds the state of a modal page that changes a password and may log in afterwards. The grant and
 * the flags come in with the navigation, the commands drive the private tasks, and the opener gets
 * the result together with the password that was saved. That password is kept apart from the
 * field, because the log-in can be repeated after the change.
 */
#pragma once
// UpdatePasswordPageViewModel: a new password for the user who has proven with a pass code that the address
// is theirs.

#include "Pryx/Logic/Navigation/ModalResults.h"
#include "SignInViewModelBase.h"

namespace Pryx::Logic {

// None is also the result when the password is changed but the log-in has not succeeded and the
// user leaves, so it does not prove that the old password still holds.
ENUM(UpdatePasswordResult, None, PasswordUpdated)

class UpdatePasswordPageViewModel : public Pryx::Logic::SignInViewModelBase,
                                    public IModalResult<UpdatePasswordResult> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    OBJECT(Pryx::Logic::FormField, NewPassword, newPassword)
    PROPERTY(bool, IsLoggingIn, isLoggingIn, true)
    PROPERTY(bool, IsOnlyLogInLeft, isOnlyLogInLeft, false) // the password is changed
    PROPERTY(bool, LogoutAllDevices, logoutAllDevices, false)
    COMMAND(ResetPasswordCommand, resetPasswordCommand, &UpdatePasswordPageViewModel::TryResetPasswordAsync)
    COMMAND(
        RevealPasswordClickedCommand,
        revealPasswordClickedCommand,
        &UpdatePasswordPageViewModel::TrackShowPasswordClicked
    )

public:
    explicit UpdatePasswordPageViewModel(const Ref<SignInServices>& services);

    UpdatePasswordResult Result() const override { return result_; }
    const QString& SavedPassword() const { return savedPassword_; } // the field may have changed since
    // Both must agree: a navigation can forbid the way back, and certain failures open it again.
    bool CanNavigateBack() const override { return canNavigateBack_ && ViewModelBase::CanNavigateBack(); }

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override;
    QString PageLoadEventName() const override;

private:
    Task<> TryResetPasswordAsync();
    Task<> SaveAsync(QString password);
    Task<bool> TryChangePasswordAsync(QString password);
    Task<> LogInAsync();
    // Shared by the change and the log-in, so that both treat a lost authentication alike.
    Reaction LostAuthentication();
    Task<> StartAnewAsync(Caught failure);
    void TrackShowPasswordClicked();

    UpdatePasswordResult result_ = UpdatePasswordResult::None;
    bool canNavigateBack_ = true;
    QString actionGrant_;
    // Empty until a change has succeeded; SaveAsync compares the next password with it.
    QString savedPassword_;
};

} // namespace Pryx::Logic
