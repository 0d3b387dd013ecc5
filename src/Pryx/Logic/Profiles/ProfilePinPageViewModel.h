#pragma once
// ProfilePinPageViewModel: asks for the PIN of a profile. The service checks it, by making that profile the
// active one.

#include "ProfilePageViewModelBase.h"
#include "Pryx/Logic/Forms/CodeField.h"

namespace Pryx::Logic {

class ProfilePinPageViewModel : public Pryx::Logic::ProfilePageViewModelBase,
                                public IModalResult<ProfilePinPageResult> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    OBJECT(Pryx::Logic::CodeField, PinCode, pinCode)
    PROPERTY(bool, IsR21, isR21, false)
    PROPERTY(bool, IsValidationCommandExecuting, isValidationCommandExecuting, false)
    PROPERTY(QString, SpokenProfile, spokenProfile)

public:
    explicit ProfilePinPageViewModel(const Ref<ProfilePageServices>& services);

    ProfilePinPageResult Result() const override { return result_; }
    // Once a PIN is being checked, it may let the user in: a way back would lead there, too.
    bool CanNavigateBack() const override {
        return !IsValidationCommandExecuting() && result_ == ProfilePinPageResult::None;
    }
    Q_INVOKABLE bool tryDismissModal(); // once the padlock has opened

    Q_SIGNAL void validPinCodeEntered();
    Q_SIGNAL void invalidPinCodeEntered();

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override {
        return LoadPageAsync([=, this] { return LoadAsync(cancellation); });
    }
    Values CreateTrackingVariables(Values variables) const override;

private:
    Task<> LoadAsync(CancellationToken cancellation);
    Task<> TryHandlePinCodeChangedAsync();

    ProfilePinPageResult result_ = ProfilePinPageResult::None;
};

} // namespace Pryx::Logic
