#pragma once
// CreateProfilePinGatePageViewModel: suggests a PIN for the active profile.

#include "ProfilePageViewModelBase.h"

namespace Pryx::Logic {

ENUM(CreateProfilePinGatePageResult, None, Skipped, PinCreated)

class CreateProfilePinGatePageViewModel : public Pryx::Logic::ProfilePageViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, MaturityRatingText, maturityRatingText)
    COMMAND(
        CreateProfilePinCommand,
        createProfilePinCommand,
        &CreateProfilePinGatePageViewModel::TryCreatePinAsync
    )
    COMMAND(DismissPinCreationCommand, dismissPinCreationCommand, &CreateProfilePinGatePageViewModel::Dismiss)

public:
    explicit CreateProfilePinGatePageViewModel(const Ref<ProfilePageServices>& services);

    CreateProfilePinGatePageResult Result = CreateProfilePinGatePageResult::None;

    bool CanNavigateBack() const override { return ActivationState() != Ui::Activation::Activated; }

protected:
    void SetActivationErrorViewModelFor(const Caught& failure) override {
        ProfilePageViewModelBase::SetActivationErrorViewModelFor(failure);
        OfferNotNow(CloseCommand());
    }
    Task<> OnActivateAsync(CancellationToken cancellation) override {
        return LoadPageAsync([=, this] { return LoadAsync(cancellation); });
    }

private:
    Task<> LoadAsync(CancellationToken cancellation);
    Task<> TryCreatePinAsync();
    Task<> CreatePinAsync();
    void Dismiss();
};

} // namespace Pryx::Logic
