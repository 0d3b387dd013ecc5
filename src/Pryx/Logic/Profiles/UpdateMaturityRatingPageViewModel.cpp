/*
 * Asks whether the active profile should get the highest rating, in front of a wall of title
 * pictures. LoadAsync prepares the texts and the wall, and ShowMaturityDecision leads from the
 * introduction to the question. NotNowAsync and ContinueAsync both end on the home page, each with
 * its own modal state. The buttons are reported as seen only while the question is up, be it from
 * the start or after the introduction.
 */
#include "UpdateMaturityRatingPageViewModel.h"

#include "Pryx/Core/CompositeFormat.h"
#include "Pryx/Logic/Navigation/Parameters/BrowsingParameters.h"
#include "Pryx/Logic/Strings/DrevikStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

UpdateMaturityRatingPageViewModel::UpdateMaturityRatingPageViewModel(const Ref<ProfilePageServices>& services)
    : ProfilePageViewModelBase(
          services,
          UpdateMaturityRatingPageUrns::PageActivatedUrn,
          UpdateMaturityRatingPageUrns::ContainerViewedUrn
      ) {
    CallToActionContainer = MakeContainer(
        TileContainerType::SetProfileMaturity,
        {TileElementType::ContinueButton, TileElementType::NotNowButton}
    );
}

Task<> UpdateMaturityRatingPageViewModel::LoadAsync(CancellationToken cancellation) {
    HideAvatarFromNewSubscribers();
    // Each part has its own Try, so that a wall that cannot be loaded does not cost the user the
    // question. A profile that failed to load is noticed below by its missing rating.
    co_await WhenAll(
        {Try(ShowActiveProfileAsync(cancellation), "Unable to get profile information."),
         Try(LoadWallAsync(cancellation), "Unable to get collection data for Lumra Onboarding.")}
    );
    const auto rating = MemberOf(Profile(), &Logic::Profile::MaturityRating);
    if (!rating)
        throw Ui::ActivationException("Unable to get maturity rating.");
    const auto& strings = *Services().DrevikStrings;
    SetMaturityRatingNotNowText(Replacer(strings.update_maturity_rating_notnow_info())
                                    .Add("current_rating_value_text", rating->ContentMaturityRating)
                                    .Render());
    SetHighestRatingImage(MakeRatingImage(rating->RatingSystem, rating->MaxRatingSystemValue, 18));
    SetUpdateMaturityRatingDescriptionText(
        Services().Account->IsNewSubscriberLumraOnboarding()
            ? strings.update_maturity_rating_description()
            : strings.update_maturity_rating_description_migration()
    );
    // Without a parameter, or without its flag, the page begins with the introduction.
    const auto wanted = Parameter().To<UpdateMaturityNavigation>();
    SetIsDeciding(wanted && wanted->ShowMaturityDecision);
}

Task<> UpdateMaturityRatingPageViewModel::LoadWallAsync(CancellationToken cancellation) {
    // Six full lines in the wall's six columns.
    constexpr int TileCount = 36;
    const Config::LumraConfiguration& lumra = *Services().Lumra;
    WallTiles()->Clear();
    const auto collection = co_await Services().Content->GetCollectionBySlugAsync(
        lumra.Slug, lumra.ContentClass, {}, cancellation
    );
    // Without a container there is no set to ask for, and the wall stays empty.
    if (collection->Containers.empty())
        co_return;
    const Ref<LayoutSet> reference = collection->Containers[0]->Set;
    const auto set = co_await Services().Content->GetSetBySetIdAsync(
        reference->RefId, reference->RefType, 1, lumra.WallCollectionPageSize, cancellation
    );
    if (set->Items.size() < TileCount)
        Alert("Not enough items to fill Lumra Onboarding infinite scrolling wall.");
    for (const Ref<KavoAsset>& asset : set->Items) {
        const auto artwork = asset->Images.Find(ImagePath{ImagePurpose::Tile, AspectRatios::PointSevenOne});
        // Assets without a tile picture in this shape are passed over, and so is the rest once the
        // wall is full: of 40 assets with 2 lacking a picture, 38 would do and 36 are used.
        if (!artwork || WallTiles()->Count() == TileCount)
            continue;
        const auto title = asset.As<KavoTitle>();
        const auto tile = New<InfiniteWallTileItem>();
        tile->SetImageUri(QUrl(Core::Format(lumra.WallTileUrlFormat, {artwork->Url})));
        // An asset that is no title, has no media rights or leaves the value unset counts as not
        // blocked.
        tile->SetPconBlocked(title && title->MediaRights && title->MediaRights->PconBlocked.value_or(false));
        WallTiles()->Append({tile});
    }
}

void UpdateMaturityRatingPageViewModel::SetActivationErrorViewModelFor(const Caught& failure) {
    ProfilePageViewModelBase::SetActivationErrorViewModelFor(failure);
    // This page cannot be navigated back from, so the error needs a way on to the home page.
    OfferNotNow(NotNowCommand());
}

void UpdateMaturityRatingPageViewModel::TrackPageLoad(
    DateTime startTime, TimeSpan loadTime, Values variables
) {
    // Calls ViewModelBase directly, past any override in ProfilePageViewModelBase, so that the
    // container is reported under the condition below.
    ViewModelBase::TrackPageLoad(startTime, loadTime, std::move(variables));
    if (IsDeciding())
        ReportSeen(CallToActionContainer);
}

void UpdateMaturityRatingPageViewModel::ShowMaturityDecision() {
    SetIsDeciding(true);
    ReportSeen(CallToActionContainer);
}

Task<> UpdateMaturityRatingPageViewModel::NotNowAsync() {
    // The two commands shut each other out. A click on one while the other is running is dropped,
    // so the page does not navigate home twice.
    if (ContinueCommand()->IsExecuting())
        co_return;
    TrackButton(UpdateMaturityRatingPageUrns::NotNowClickedUrn, TileElementType::NotNowButton);
    co_await TryOnboardAsync();
    GoHome(ModalState::MaturityRatingConfirmation);
}

Task<> UpdateMaturityRatingPageViewModel::ContinueAsync() {
    if (NotNowCommand()->IsExecuting())
        co_return;
    TrackButton(UpdateMaturityRatingPageUrns::ContinueClickedUrn, TileElementType::ContinueButton);
    // Going home is part of the action itself, so a failure on the way leaves the user on this
    // page.
    co_await TryActionAsync(SetMaturityRatingAsync());
}

Task<> UpdateMaturityRatingPageViewModel::SetMaturityRatingAsync() {
    // If the rating was not raised, the page stays and nothing is onboarded.
    if (!co_await RaiseRatingAsync(Profile()))
        co_return;
    if (Profile()->IsPinProtected) // home onboards other profiles, after it has offered them a PIN
        co_await TryOnboardAsync();
    // A profile that has a PIN goes home without a modal; another is prompted there to set one.
    GoHome(Profile()->IsPinProtected ? ModalState::None : ModalState::PromptToSetProfilePin);
}

Task<> UpdateMaturityRatingPageViewModel::TryOnboardAsync() {
    co_await Try(
        Services().Profiles->OnboardActiveProfileToLumraAsync({}), "Failed to onboard profile to Lumra"
    );
}

void UpdateMaturityRatingPageViewModel::GoHome(ModalState modal) {
    const auto home = New<HomeNavigation>();
    home->ModalState = modal;
    NavigationService()->NavigateToPage(NavigationPage::HomePage, home, true);
}

} // namespace Pryx::Logic

#include "moc_UpdateMaturityRatingPageViewModel.cpp"
