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

// When the answer to the last attempt was lost, the profile is there already, with what was chosen then. One
// of the same name may also have been added on another device.
bool AddProfilePageViewModel::IsMadeHere(const Logic::Profile& stored) const {
    return stored.Id == Profile()->Id ||
        (Core::AreEqualIgnoringCase(stored.Name, sent_->Name) && stored.AvatarId == sent_->AvatarId &&
         stored.IsKidsModeEnabled == sent_->IsKidsModeEnabled);
}

Task<> AddProfilePageViewModel::CreateAsync() {
    const Ref<Logic::Profile> wanted = Profile();
    if (sent_)
        for (const auto& stored : co_await Services().Profiles->GetProfilesAsync(PageToken()))
            if (IsMadeHere(*stored)) {
                wanted->Id = stored->Id; // this and the next three are up to the service
                wanted->MaturityRating = stored->MaturityRating;
                wanted->IsEligibleForLumraOnboarding = stored->IsEligibleForLumraOnboarding;
                wanted->IsOnboardedToLumra = stored->IsOnboardedToLumra;
                co_await Services().Profiles->UpdateProfileAsync(wanted, {});
                co_return SetProfile(wanted);
            }
    WasSent = true;
    sent_ = New<Logic::Profile>(*wanted);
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
