#include "CreateProfilePinPageViewModel.h"

#include "Pryx/Logic/Strings/DrevikStrings.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

CreateProfilePinPageViewModel::CreateProfilePinPageViewModel(
    const Ref<ProfilePageServices>& services, Ref<INotificationService> notifications
)
    : ProfilePageViewModelBase(
          services, CreateProfilePinPageUrns::PageActivatedUrn, CreateProfilePinPageUrns::ContainerViewedUrn
      ),
      notifications_(std::move(notifications)) {
    CallToActionContainer = MakeContainer(
        TileContainerType::SettingsCallToAction,
        {TileElementType::PinCodeControl, TileElementType::SaveButton}
    );
    CallToActionContainer->ElementsPerWidth = 1;
    SetPinCode(New<CodeField>(CodeField::PinLength));
    PinCode()->Edited.Connect(this, [this] {
        if (PinCode()->IsComplete())
            PinCode()->Accept();
        else
            PinCode()->ResetValidation();
    });
}

Task<> CreateProfilePinPageViewModel::LoadAsync(CancellationToken cancellation) {
    const auto wanted = Parameter().To<CreateProfilePinNavigation>();
    SetIsR21(wanted && wanted->State == CreateProfilePinState::R21);
    if (!IsR21())
        HideAvatarFromNewSubscribers();
    co_await ShowProfileOrActiveOneAsync(wanted ? wanted->Profile : nullptr, cancellation);
}

Task<> CreateProfilePinPageViewModel::TryCreatePinAsync() {
    TrackButton(CreateProfilePinPageUrns::CreateProfilePinClickedUrn, TileElementType::SaveButton);
    if (PinCode()->IsComplete())
        co_await StayDuringAsync(TryActionAsync(CreatePinAsync(PinCode()->Code())));
    else
        PinCode()->Refuse(Services().DrevikStrings->secure_profile_pin_error());
}

Task<> CreateProfilePinPageViewModel::CreatePinAsync(QString pin) {
    const bool isStored = co_await ChangeProtectedAsync(
        ProofForRating(IsR21() ? PasswordLicensePlateState::R21 : PasswordLicensePlateState::None),
        [&] { return StoreAndEnterAsync(pin); },
        [&] { return Services().Profiles->UpdateProfilePinAsync(Profile()->Id, pin, PageToken()); }
    );
    if (!isStored)
        co_return;
    Profile()->IsPinProtected = true;
    notifications_->OpenNotification(NotificationType::ProfilePinCreated);
    result_ = CreateProfilePinPageResult::PinCreated;
    Close();
}

Task<> CreateProfilePinPageViewModel::StoreAndEnterAsync(QString pin) {
    co_await Services().Profiles->UpdateProfilePinAsync(Profile()->Id, pin, PageToken());
    const auto wanted = Parameter().To<CreateProfilePinNavigation>();
    if (!wanted || !wanted->Profile) // a new profile is not entered yet
        co_await Services().Profiles->SetActiveProfileAsync(Profile(), pin, PageToken());
}

} // namespace Pryx::Logic

#include "moc_CreateProfilePinPageViewModel.cpp"
