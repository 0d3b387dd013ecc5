#include "CreateProfilePinGatePageViewModel.h"

#include "Pryx/Logic/Strings/DrevikStrings.h"
#include "Pryx/Logic/Strings/PconStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

CreateProfilePinGatePageViewModel::CreateProfilePinGatePageViewModel(const Ref<ProfilePageServices>& services)
    : ProfileOfferViewModelBase(
          services,
          CreateProfilePinGatePageUrns::PageActivatedUrn,
          CreateProfilePinGatePageUrns::ContainerViewedUrn
      ) {
    CallToActionContainer = MakeContainer(
        TileContainerType::SettingsCallToAction,
        {TileElementType::ContinueButton, TileElementType::NotNowButton}
    );
    CallToActionContainer->ElementsPerWidth = 1;
}

Task<> CreateProfilePinGatePageViewModel::LoadAsync(CancellationToken cancellation) {
    HideAvatarFromNewSubscribers();
    co_await Try(
        ShowProfileOrActiveOneAsync(Parameter().To<Logic::Profile>(), cancellation),
        "Unable to get profile information."
    );
    const auto rating = MemberOf(Profile(), &Logic::Profile::MaturityRating);
    if (!rating)
        co_return;
    const auto& pcon = *Services().PconStrings;
    SetMaturityRating(
        pcon.GetMaturityRatingItem(rating->RatingSystem, rating->ContentMaturityRating, RatingImageHeight)
    );
    SetMaturityRatingText(
        Replacer(Services().DrevikStrings->secure_profile_pin_maturity_rating())
            .Add(
                "highest_rating_value_text",
                pcon.GetMaturityRatingValue(rating->RatingSystem, rating->ContentMaturityRating)
            )
            .Render()
    );
}

Task<> CreateProfilePinGatePageViewModel::TryCreatePinAsync() {
    TrackButton(CreateProfilePinGatePageUrns::CreateProfilePinClickedUrn, TileElementType::ContinueButton);
    SetIsPageContentHidden(true);
    co_await TryActionAsync(CreatePinAsync());
    if (Result == CreateProfilePinGatePageResult::PinCreated)
        Close();
    else
        SetIsPageContentHidden(false);
}

Task<> CreateProfilePinGatePageViewModel::CreatePinAsync() {
    const auto parameter = New<CreateProfilePinNavigation>();
    parameter->Profile = Parameter().To<Logic::Profile>();
    const auto pin = co_await OpenAsync<IModalResult<CreateProfilePinPageResult>>(
        ModalView::CreateProfilePinPage, parameter
    );
    if (pin && pin->Result() == CreateProfilePinPageResult::PinCreated)
        Result = CreateProfilePinGatePageResult::PinCreated;
}

void CreateProfilePinGatePageViewModel::Dismiss() {
    TrackButton(CreateProfilePinGatePageUrns::DismissPinCreationClickedUrn, TileElementType::NotNowButton);
    Result = CreateProfilePinGatePageResult::Skipped;
    Close();
}

} // namespace Pryx::Logic

#include "moc_CreateProfilePinGatePageViewModel.cpp"
#include "moc_ProfileOfferViewModelBase.cpp"
