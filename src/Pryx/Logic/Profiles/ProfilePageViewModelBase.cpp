/*
 * Gives the profile pages their common ground: showing a profile with its picture, making
 * protected changes and reporting clicks and views. A protected change is tried first; if its
 * grant is rejected, the password page opens, and the change runs again after a confirmed
 * password. Whether a picture is fetched depends on ShowProfileAvatar, which a page must set
 * before it shows a profile.
 */
#include "ProfilePageViewModelBase.h"

#include "Pryx/Logic/Shell/TrackingHelper.h"
#include "Pryx/Logic/Strings/DrevikStrings.h"
#include "Pryx/Logic/Strings/PconStrings.h"

namespace Pryx::Logic {

using Kest::Sdk::Account::ActionGrantRejectedException;

ProfilePageViewModelBase::ProfilePageViewModelBase(
    const Ref<ProfilePageServices>& services, const char* pageLoadEvent, const char* containerViewEvent
)
    : ViewModelBase(services->Page),
      services_(services),
      pageLoadEvent_(pageLoadEvent),
      containerViewEvent_(containerViewEvent) {
    // A derived page may base CanNavigateBack on the activation state, as
    // ProfileOfferViewModelBase does, so a new state must also announce that property.
    connect(this, &ViewModelBase::activationStateChanged, this, &ViewModelBase::canNavigateBackChanged);
}

// ---- The profile that is shown

void ProfilePageViewModelBase::SetProfile(Ref<Logic::Profile> profile) {
    profile_ = std::move(profile);
    SetProfileName(MemberOf(profile_, &Logic::Profile::Name));
}

Task<> ProfilePageViewModelBase::ShowProfileAsync(
    Ref<Logic::Profile> profile, CancellationToken cancellation
) {
    // The name appears at once; the picture follows when its request is done.
    SetProfile(profile);
    // Without a profile, or with pictures turned off, the id is empty and GetAvatarAsync returns
    // null without a request.
    const QString avatarId = profile && ShowProfileAvatar() ? profile->AvatarId : QString();
    SetProfileAvatar(co_await TryGetAvatarAsync(avatarId, cancellation));
}

Task<> ProfilePageViewModelBase::ShowActiveProfileAsync(CancellationToken cancellation) {
    co_await ShowProfileAsync(
        co_await services_->Profiles->GetActiveProfileAsync(cancellation), cancellation
    );
}

Task<> ProfilePageViewModelBase::ShowProfileOrActiveOneAsync(
    Ref<Logic::Profile> profile, CancellationToken cancellation
) {
    return profile ? ShowProfileAsync(profile, cancellation) : ShowActiveProfileAsync(cancellation);
}

void ProfilePageViewModelBase::HideAvatarFromNewSubscribers() {
    // Takes effect on the next ShowProfileAsync; a picture that is already loaded is not removed.
    SetShowProfileAvatar(!services_->Account->IsNewSubscriberLumraOnboarding());
}

Task<Ref<ContentAsset>> ProfilePageViewModelBase::GetAvatarAsync(
    QString avatarId, CancellationToken cancellation
) {
    if (IsBlank(avatarId))
        co_return nullptr;
    const auto avatars = co_await services_->Content->GetAvatarsById({avatarId}, cancellation);
    co_return avatars.empty() ? nullptr : Present(avatars[0]);
}

Task<Ref<ContentAsset>> ProfilePageViewModelBase::TryGetAvatarAsync(
    QString avatarId, CancellationToken cancellation
) {
    // A failed request yields null, so a missing picture does not keep the page from loading.
    return Try(GetAvatarAsync(avatarId, cancellation), "Unable to fetch the picture of a profile", nullptr);
}

Ref<ContentAsset> ProfilePageViewModelBase::Present(const Ref<Avatar>& avatar) const {
    return New<ContentAsset>(avatar, New<TileContext>(services_->Presenter));
}

Task<QString> ProfilePageViewModelBase::FindFreeDefaultAvatarAsync(
    List<Ref<Logic::Profile>> profiles, CancellationToken cancellation
) {
    const auto avatars = co_await services_->Avatars->GetDefaultAvatarsAsync(cancellation);
    if (!avatars)
        Alert("No default avatars returned");
    // Takes the first default that no profile uses: with defaults A, B and C, and profiles that
    // have A and C, the result is B.
    for (const Ref<Avatar>& avatar : avatars)
        if (std::ranges::none_of(profiles, [&](const auto& each) {
                return each->AvatarId == avatar->AvatarId;
            }))
            co_return avatar->AvatarId;
    // Empty when the defaults are used up; callers have to expect that.
    co_return QString();
}

void ProfilePageViewModelBase::OfferNotNow(const Ref<Ui::Command>& command) {
    OfferBesidesRetry(Services().DrevikStrings->btn_notnow(), command);
}

Ref<RichTextBlockImageModel> ProfilePageViewModelBase::MakeRatingImage(
    const QString& system, const QString& value, double height
) const {
    const auto image = New<RichTextBlockImageModel>();
    image->SetKey("highest_rating_value_image");
    image->SetImageHeight(2 * height); // the layout is twice as wide as the screen that heights are given for
    // Without a badge the image keeps just its key and height. A height of 20 asks for a badge of
    // 40; a fraction is cut off for the badge but kept for the image.
    if (const auto badge = services_->PconStrings->GetMaturityRatingItem(system, value, int(2 * height))) {
        image->SetImageUri(badge->ImageUri());
        image->SetImageAccessibilityText(badge->AccessibilityText());
    }
    return image;
}

// ---- Protected changes

// One grant also covers the rating and the PIN that may follow.
ProfilePageViewModelBase::Proof ProfilePageViewModelBase::ProofForCreation() {
    using enum AuthenticateReason;
    return {
        PasswordLicensePlateState::ProfileCreationProtected,
        {CreateProfile, UpdateProfileMaturityRating, UpdateProfilePin}
    };
}

ProfilePageViewModelBase::Proof ProfilePageViewModelBase::ProofForDeletion() {
    return {PasswordLicensePlateState::ProfileDeletionProtected, {AuthenticateReason::DeleteProfilePin}};
}

ProfilePageViewModelBase::Proof ProfilePageViewModelBase::ProofForRating(PasswordLicensePlateState state) {
    return {state, {AuthenticateReason::UpdateProfileMaturityRating, AuthenticateReason::UpdateProfilePin}};
}

Task<bool> ProfilePageViewModelBase::PromptForNewActionGrantAsync(Proof proof) {
    const auto parameter = New<PasswordLicensePlateNavigation>();
    parameter->PasswordLicensePlateState = proof.State;
    parameter->Reasons = proof.Reasons;
    // If this is null, the password page shows the active profile instead.
    parameter->Profile = Profile();
    const auto closed = co_await OpenAsync<IModalResult<PasswordLicensePlatePageResult>>(
        ModalView::PasswordLicensePlatePage, parameter
    );
    // False for a dismissed page and also after a confirmation on another device, which leaves the
    // result at None.
    co_return closed && closed->Result() == PasswordLicensePlatePageResult::PasswordConfirmed;
}

// Answers true once the change went through and false if no password was confirmed. Other failures
// are thrown to the caller.
Task<bool> ProfilePageViewModelBase::ChangeProtectedAsync(Proof proof, Change change, Change repeated) {
    const auto run = [this](const Change& each) { // while the content is hidden, so is the button's ring
        return IsPageContentHidden() ? WithProgressAsync(each()) : each();
    };
    // Settle holds back the exception, so that a rejected grant can be told apart from other
    // failures.
    const auto tried = co_await Settle(run(change));
    if (!tried.Failed<ActionGrantRejectedException>()) {
        // Awaiting the finished task throws any other failure that it holds, so true is returned
        // only after a success.
        co_await tried.Work;
        co_return true;
    }
    if (!co_await PromptForNewActionGrantAsync(proof))
        co_return false;
    // Runs the separate second version if one was given, else the same change. A second rejection
    // is not caught and ends at the caller.
    co_await run(repeated ? repeated : change);
    co_return true;
}

Task<bool> ProfilePageViewModelBase::RaiseRatingAsync(Ref<Logic::Profile> profile) {
    // Awaited here rather than returned: the lambda refers to this coroutine's own profile, which
    // must live until both attempts are over.
    co_return co_await ChangeProtectedAsync(ProofForRating(), [&] {
        // Read anew in each attempt, so a repeat uses the rating that the profile has by then.
        const auto& rating = profile->MaturityRating;
        return services_->Profiles->UpdateProfileMaturityRatingAsync(
            profile, rating->RatingSystem, rating->MaxRatingSystemValue, {}
        );
    });
}

// ---- Reports

void ProfilePageViewModelBase::TrackButton(const char* eventName, TileElementType element, Values variables)
    const {
    TrackInteraction(
        TrackingService(),
        eventName,
        element,
        CreateContainerTrackingVars(CallToActionContainer, std::move(variables))
    );
}

void ProfilePageViewModelBase::TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables) {
    ViewModelBase::TrackPageLoad(startTime, loadTime, std::move(variables));
    // A page with no container, or with an empty one, reports its load without a container view.
    if (CallToActionContainer && !CallToActionContainer->Elements.empty())
        ReportSeen(CallToActionContainer);
}

} // namespace Pryx::Logic

#include "moc_ProfilePageViewModelBase.cpp"
