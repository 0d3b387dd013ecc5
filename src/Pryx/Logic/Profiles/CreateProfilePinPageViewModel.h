#pragma once
// CreateProfilePinPageViewModel: gives a PIN to the active profile, or to a new one.

#include "ProfilePageViewModelBase.h"
#include "Pryx/Logic/Forms/CodeField.h"
#include "Pryx/Logic/Shell/NotificationService.h"

namespace Pryx::Logic {

class CreateProfilePinPageViewModel : public Pryx::Logic::ProfilePageViewModelBase,
                                      public IModalResult<CreateProfilePinPageResult> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    OBJECT(Pryx::Logic::CodeField, PinCode, pinCode)
    PROPERTY(bool, IsR21, isR21, false)
    COMMAND(CreatePinCommand, createPinCommand, &CreateProfilePinPageViewModel::TryCreatePinAsync)

public:
    CreateProfilePinPageViewModel(
        const Ref<ProfilePageServices>& services, Ref<INotificationService> notifications
    );

    CreateProfilePinPageResult Result() const override { return result_; }

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override {
        return LoadPageAsync([=, this] { return LoadAsync(cancellation); });
    }

private:
    Task<> LoadAsync(CancellationToken cancellation);
    Task<> TryCreatePinAsync();
    Task<> CreatePinAsync(QString pin);
    Task<> StoreAndEnterAsync(QString pin);

    const Ref<INotificationService> notifications_;
    CreateProfilePinPageResult result_ = CreateProfilePinPageResult::None;
};

} // namespace Pryx::Logic
