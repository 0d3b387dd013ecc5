/*
 * Shows the rating of the active profile and handles the two ways out of the reminder. LoadAsync
 * first settles what the view may show, then loads the profile, and derives the text and the badge
 * from its rating. Accepting the rating reports the click and closes the modal; wanting another
 * one reports the click and navigates to the page that updates it.
 */
#include "MaturityRatingConfirmationPageViewModel.h"

#include "Pryx/Logic/Strings/DrevikStrings.h"
#include "Pryx/Logic/Strings/PconStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

MaturityRatingConfirmationPageViewModel::MaturityRatingConfirmationPageViewModel(
    const Ref<ProfilePageServices>& services
)
    : ProfilePageViewModelBase(
          services, MaturityRatingPageUrns::PageActivatedUrn, MaturityRatingPageUrns::ContainerViewedUrn
      ) {
    CallToActionContainer = MakeContainer(
        TileContainerType::MaturityReminder, {TileElementType::OkButton, TileElementType::ChangeButton}
    );
}

Task<> MaturityRatingConfirmationPageViewModel::LoadAsync(CancellationToken cancellation) {
    // A missing parameter, or one of another type, leaves the back button visible.
    const auto wanted = Parameter().To<MaturityRatingConfirmationNavigation>();
    SetHideBackButton(wanted && wanted->HideBackButton);
    // Has to come before the profile is shown: ShowProfileAsync reads this choice to decide
    // whether to fetch the picture.
    HideAvatarFromNewSubscribers();
    // Awaited before the rating is read, because this call is what fills Profile().
    co_await Try(ShowActiveProfileAsync(cancellation), "Unable to get profile information.");
    // Without a rating the load ends early, and the text and the badge stay unset.
    const auto rating = MemberOf(Profile(), &Logic::Profile::MaturityRating);
    if (!rating)
        co_return;
    SetYourMaturityRatingText(Replacer(Services().DrevikStrings->maturity_rating_banner_header())
                                  .Add("current_rating_value_text", rating->ContentMaturityRating)
                                  .Render());
    SetMaturityRating(Services().PconStrings->GetMaturityRatingItem(
        rating->RatingSystem, rating->ContentMaturityRating, RatingImageHeight
    ));
}

void MaturityRatingConfirmationPageViewModel::DismissModal() {
    TrackButton(MaturityRatingPageUrns::OkClickedUrn, TileElementType::OkButton);
    Close();
}

// Leaving home closes this modal.
void MaturityRatingConfirmationPageViewModel::ChangeRating() {
    TrackButton(MaturityRatingPageUrns::ChangeClickedUrn, TileElementType::ChangeButton);
    const auto parameter = New<UpdateMaturityNavigation>();
    parameter->ShowMaturityDecision = true;
    NavigationService()->NavigateToPage(NavigationPage::UpdateMaturityRatingPage, parameter, true);
}

} // namespace Pryx::Logic

#include "moc_MaturityRatingConfirmationPageViewModel.cpp"
