/*
 * Offers the active profile's highest rating to the account's other profiles, leaving out those in
 * kids mode. LoadAsync builds the rows and, in step with them, the toggle elements of the tracking
 * container; Toggle flips a row and swaps its element; SaveAsync raises the checked rows one after
 * another. Rows and elements must keep the same order, as Toggle uses one index for both.
 */
#include "SetMaturityForOthersPageViewModel.h"

#include "Pryx/Logic/Strings/DrevikStrings.h"
#include "Pryx/Logic/Strings/PconStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"

namespace Pryx::Logic {

SetMaturityForOthersPageViewModel::SetMaturityForOthersPageViewModel(const Ref<ProfilePageServices>& services)
    : ProfilePageViewModelBase(
          services, SetMaturityPageUrns::PageActivatedUrn, SetMaturityPageUrns::ContainerViewedUrn
      ) {
    CallToActionContainer = MakeContainer(TileContainerType::SetProfileMaturity, {});
}

Task<> SetMaturityForOthersPageViewModel::LoadAsync(CancellationToken cancellation) {
    // Rows and elements are appended below, so a second load would double them without this.
    OtherProfiles()->Clear();
    CallToActionContainer->Elements.Clear();
    // Has to finish first, as the rating and the filter below read Profile().
    co_await ShowActiveProfileAsync(cancellation);
    const auto own = MemberOf(Profile(), &Logic::Profile::MaturityRating);
    // The two values are used as a pair: if either is empty, both come from the account, so that a
    // value is not shown with another system's rating.
    const bool isKnown = own && !own->MaxRatingSystemValue.isEmpty() && !own->RatingSystem.isEmpty();
    const QString highest = isKnown ? own->MaxRatingSystemValue
                                    : co_await Services().Account->GetMaxRatingSystemValueAsync(cancellation);
    const QString system =
        isKnown ? own->RatingSystem : co_await Services().Account->GetRatingSystemAsync(cancellation);
    SetMaturityRating(Services().PconStrings->GetMaturityRatingItem(system, highest, RatingImageHeight));
    SetHighestRatingImage(MakeRatingImage(system, highest, 14));
    SetUpdateOthersDescription(Replacer(Services().DrevikStrings->update_others_description())
                                   .Add("highest_rating_value_text", highest)
                                   .Render());

    for (const Ref<Logic::Profile>& profile : co_await Services().Profiles->GetProfilesAsync(cancellation)) {
        if (profile->Id == Profile()->Id || profile->IsKidsModeEnabled)
            continue;
        const auto row = New<ProfileMaturityItemViewModel>();
        row->Profile = profile;
        row->SetName(profile->Name);
        row->SetAvatar(co_await TryGetAvatarAsync(profile->AvatarId, cancellation));
        OtherProfiles()->Append({row});
        CallToActionContainer->Elements.Add(New<TileElement>(TileElementType::ToggleOnButton));
    }
    // Comes after the toggles, so that element i belongs to row i. Three rows give toggles at 0 to
    // 2 and the save button at 3.
    CallToActionContainer->Elements.Add(New<TileElement>(TileElementType::SaveButton));
    CallToActionContainer->ElementsPerWidth = OtherProfiles()->Count();
}

void SetMaturityForOthersPageViewModel::Toggle(Ref<ProfileMaturityItemViewModel> row) {
    using enum TileElementType;
    const int index = OtherProfiles()->IndexOf(row.Get());
    const bool isOn = !row->IsChecked();
    row->SetIsChecked(isOn);
    TrackButton(
        isOn ? SetMaturityPageUrns::ToggleOnClickedUrn : SetMaturityPageUrns::ToggleOffClickedUrn,
        isOn ? ToggleOnButton : ToggleOffButton,
        {{TrackingKeys::ElementIndexOverride, index}}
    );
    // The click just tracked was on the old button; the new element is the one the next click will
    // hit. A row that is now on therefore gets the off button.
    CallToActionContainer->Elements[index] = New<TileElement>(isOn ? ToggleOffButton : ToggleOnButton);
    ReportSeen(CallToActionContainer);
}

Task<> SetMaturityForOthersPageViewModel::TrySaveAsync() {
    TrackButton(SetMaturityPageUrns::SaveClickedUrn, TileElementType::SaveButton);
    co_await StayDuringAsync(TryActionAsync(SaveAsync()));
}

Task<> SetMaturityForOthersPageViewModel::SaveAsync() {
    for (int i = 0; i < OtherProfiles()->Count(); ++i) {
        const Ref<ProfileMaturityItemViewModel> row = (*OtherProfiles())[i];
        // The first rating that is not raised ends the save and leaves the page open. Rows before
        // it stay checked, so another save goes through them again. With nothing checked the page
        // simply closes.
        if (row->IsChecked() && !co_await RaiseRatingAsync(row->Profile))
            co_return;
    }
    Close();
}

} // namespace Pryx::Logic

#include "moc_SetMaturityForOthersPageViewModel.cpp"
