#include "AddProfilePageViewModel.h"

#include "AddProfileUpdateMaturityRatingPageViewModel.h"
#include "Pryx/Core/TextExtensions.h"

namespace Pryx::Logic {

Task<> AddProfilePageViewModel::LoadAsync(CancellationToken cancellation) {
    const auto given = Parameter().To<Logic::Profile>();
    co_await EditAsync(given ? given : NewProfile(*Services().Localization), cancellation);
}

Task<> AddProfilePageViewModel::OnDeactivateAsync() {
    Services().Grants->Clear();
    return ProfileViewModelBase::OnDeactivateAsync();
}

Task<> AddProfilePageViewModel::SaveProfileAsync() {
    if (Profile()->IsDefault) {
        co_await Services().Profiles->UpdateProfileAsync(Profile(), {});
    } else {
        SetIsPageContentHidden(true);
        if (!co_await ChangeProtectedAsync(ProofForCreation(), [this] { return CreateAsync(); }))
            co_return;
        if (Profile()->NeedLumraOnboarding())
            co_await TryActionAsync(OnboardNewProfileToLumraAsync()); // the profile is there all the same
    }
    Result = AddProfilePageResult::ProfileAdded;
}

// When the answer to the last attempt was lost, the profile is there already, with what was chosen then.
Task<> AddProfilePageViewModel::CreateAsync() {
    const Ref<Logic::Profile> wanted = Profile();
    if (std::exchange(WasSent, true))
        for (const auto& stored : co_await Services().Profiles->GetProfilesAsync(PageToken()))
            if (Core::AreEqualIgnoringCase(stored->Name, wanted->Name)) {
                stored->AvatarId = wanted->AvatarId;
                stored->IsAvatarUserSelected = wanted->IsAvatarUserSelected;
                stored->IsKidsModeEnabled = wanted->IsKidsModeEnabled;
                stored->IsAutoplayEnabled = wanted->IsAutoplayEnabled;
                stored->IsBackgroundVideoEnabled = wanted->IsBackgroundVideoEnabled;
                co_await Services().Profiles->UpdateProfileAsync(stored, {});
                co_return SetProfile(stored);
            }
    SetProfile(co_await Services().Profiles->CreateProfileAsync(wanted, {}));
}

Task<> AddProfilePageViewModel::OnboardNewProfileToLumraAsync() {
    const auto rating = co_await OpenAsync<AddProfileUpdateMaturityRatingPageViewModel>(
        ModalView::AddProfileUpdateMaturityRatingPage, Profile()
    );
    const auto onboarded =
        co_await Settle(WithProgressAsync(Services().Profiles->OnboardNewProfileToLumraAsync(Profile())));
    if (rating && rating->Result == UpdateProfileMaturityRatingResult::MaturityUpdated)
        co_await OpenAsync<Ui::PageViewModel>(ModalView::AddProfilePinGatePage, Profile());
    co_await onboarded.Work;
}

} // namespace Pryx::Logic

#include "moc_AddProfilePageViewModel.cpp"
