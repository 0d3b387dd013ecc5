#pragma once
// CreateProfilePinGatePageViewModel: suggests a PIN for the active profile, or for a new one.

#include "ProfileOfferViewModelBase.h"

namespace Pryx::Logic {

ENUM(CreateProfilePinGatePageResult, None, Skipped, PinCreated)

class CreateProfilePinGatePageViewModel : public Pryx::Logic::ProfileOfferViewModelBase {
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

private:
    Task<> LoadAsync(CancellationToken cancellation) override;
    Task<> TryCreatePinAsync();
    Task<> CreatePinAsync();
    void Dismiss();
};

} // namespace Pryx::Logic
