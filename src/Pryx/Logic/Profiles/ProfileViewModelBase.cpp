/*
 * Runs the form behind adding and editing a profile. EditAsync fills the form from a fresh copy of
 * the profile, the toggles change the form, the avatar page changes the copy, and
 * TrySaveProfileAsync writes the form into the copy before it awaits the derived class's
 * SaveProfileAsync. The name check compares against the list that EditAsync loads, so before that
 * it can find no duplicate.
 */
#include "ProfileViewModelBase.h"

#include "AvatarSelectionPageViewModel.h"
#include "Pryx/Core/TextExtensions.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"

#include <QScopeGuard>

namespace Pryx::Logic {

ProfileViewModelBase::ProfileViewModelBase(Needs needs, const ProfileEditorEvents& events)
    : ProfilePageViewModelBase(needs.Page, events.PageLoad),
      needs_(std::move(needs)),
      events_(events) {
    // EditAsync later puts a new field in its place; until then NameField() must already be
    // usable.
    SetNameField(New<FormField>());
    SetProfileNameMaximumLength(needs_.Configuration->ProfileNameMaximumLength);
}

QString ProfileViewModelBase::fill(const QString& text, const QVariantMap& values) const {
    Replacer replacer(text);
    for (auto value = values.begin(); value != values.end(); ++value)
        replacer.Add(value.key(), value->toString());
    return replacer.Render();
}

// The given profile may be old, as the page before may have been open for long. A new one is in no list yet.
Task<> ProfileViewModelBase::EditAsync(Ref<Logic::Profile> given, CancellationToken cancellation) {
    SetProfile(given); // a failure is about this one
    const auto profiles = Services().Profiles->GetProfilesAsync(cancellation);
    const auto avatar = GetAvatarAsync(given->AvatarId, cancellation);
    // Waiting for both together spares the avatar from waiting for the list. The later awaits of
    // the two tasks just take their results.
    co_await WhenAll({profiles, avatar});
    existingProfiles_ = co_await profiles;
    const auto stored =
        std::ranges::find(existingProfiles_, given->Id, [](const auto& each) { return each->Id; });
    // Both branches are dereferenced, so the constructor copies the profile and the service's own
    // object stays unchanged while the user edits.
    const auto profile = New<Logic::Profile>(stored == existingProfiles_.end() ? *given : **stored);
    SetProfile(profile);
    // The avatar was requested for the given profile. If that one has avatar A but the stored one
    // has meanwhile got B, the first result is dropped and B is fetched.
    SetProfileAvatar(
        profile->AvatarId == given->AvatarId ? co_await avatar
                                             : co_await GetAvatarAsync(profile->AvatarId, cancellation)
    );
    if (profile->AvatarId.isEmpty())
        profile->AvatarId = co_await FindFreeDefaultAvatarAsync(existingProfiles_, cancellation);

    // A new field carries no handler from an earlier call, so the check is not connected twice.
    // The text goes in before the handler, so filling the form does not refuse a name the user has
    // not touched.
    SetNameField(New<FormField>());
    NameField()->SetText(profile->Name);
    NameField()->Edited.Connect(this, [this] { IsProfileNameValid(); });
    SetCanDeleteProfile(!profile->IsDefault);
    SetCanToggleKidsMode(
        !profile->IsDefault && needs_.Settings->Identity == Config::AppIdentity::QuillonPlus
    );
    SetIsKidsModeEnabled(profile->IsKidsModeEnabled);
    SetIsAutoplayEnabled(profile->IsAutoplayEnabled);
    SetIsBackgroundVideoEnabled(profile->IsBackgroundVideoEnabled);
    SetDefaultProfileMessage(profile->IsDefault ? StringService()->primaryprofileexplainer() : QString());
}

// Refuses an empty name and one that another profile has, whatever its case: " anna " is refused
// when another profile is called "Anna". The profile itself is left out by its id, so it may keep
// its name.
bool ProfileViewModelBase::IsProfileNameValid() {
    const QString name = NameField()->Text().trimmed();
    const auto hasIt = [&](const Ref<Logic::Profile>& other) {
        return other->Id != Profile()->Id && Core::AreEqualIgnoringCase(other->Name, name);
    };
    if (name.isEmpty())
        NameField()->Refuse(StringService()->empty_profile_name_error());
    else if (std::ranges::any_of(existingProfiles_, hasIt))
        NameField()->Refuse(StringService()->error_duplicate_profile_name());
    else
        NameField()->Accept();
    return !NameField()->IsRefused();
}

void ProfileViewModelBase::ToggleAutoplay() {
    // The result is ignored here and in the other toggles: the switch turns even while the name is
    // refused, and the check merely refreshes the message at the field.
    IsProfileNameValid();
    SetIsAutoplayEnabled(!IsAutoplayEnabled());
}

void ProfileViewModelBase::ToggleKidsMode() {
    IsProfileNameValid();
    SetIsKidsModeEnabled(!IsKidsModeEnabled());
    // This works one way. With autoplay on, turning kids mode on and off again leaves autoplay
    // off.
    if (IsKidsModeEnabled())
        SetIsAutoplayEnabled(false);
}

void ProfileViewModelBase::ToggleBackgroundVideo() {
    IsProfileNameValid();
    SetIsBackgroundVideoEnabled(!IsBackgroundVideoEnabled());
}

Task<> ProfileViewModelBase::SelectProfileIconAsync() {
    const auto parameter = New<AvatarSelectionNavigation>();
    parameter->Profile = Profile();
    parameter->AvatarId = ProfileAvatar() ? ProfileAvatar()->Id() : QString();
    parameter->IsUserSelected = Profile()->IsAvatarUserSelected;
    const auto avatars =
        co_await OpenAsync<AvatarSelectionPageViewModel>(ModalView::AvatarSelectionPage, parameter);
    // A page that gave no result or was left without a selection changes nothing. Otherwise the
    // choice goes straight into the copy, and a later save takes it along.
    if (!avatars || avatars->Result != AvatarSelectionResult::Selected)
        co_return;
    Profile()->AvatarId = avatars->ProfileAvatar()->Id();
    Profile()->IsAvatarUserSelected = true;
    SetProfileAvatar(avatars->ProfileAvatar());
}

Task<> ProfileViewModelBase::TrySaveProfileAsync() {
    if (!IsProfileNameValid())
        co_return Q_EMIT moveFocusToName();
    Logic::Profile& profile = *Profile();
    profile.Name = NameField()->Text().trimmed();
    profile.IsAutoplayEnabled = IsAutoplayEnabled();
    // The default profile is never saved in kids mode, whatever the switch says.
    profile.IsKidsModeEnabled = IsKidsModeEnabled() && !profile.IsDefault;
    profile.IsBackgroundVideoEnabled = IsBackgroundVideoEnabled();
    TrackingService()->TrackEvent(events_.SaveClick, {});
    // The reaction that accepts every failure stands last, after those for particular ones.
    const bool isSaved = co_await StayDuringAsync(TryActionAsync(
        SaveProfileAsync(),
        WhenProfileHasGone(events_.SaveError),
        On<Kest::Sdk::ExpiredAuthenticationException>([this] { return TryHandleLogoutResetAppAsync(); }),
        OtherwiseReport(events_.SaveError)
    ));
    if (isSaved)
        Close();
    else
        SetIsPageContentHidden(false);
}

// The name is captured as a pointer, so the text behind it must outlive the reaction. The failure
// is tracked just for the active profile; for another one the user is told and nothing is tracked.
Reaction ProfileViewModelBase::WhenProfileHasGone(const char* errorName) {
    return On<Kest::Sdk::UserProfile::UserProfileNotFoundException>([this, errorName](const Caught& failure) {
        if (Services().Profiles->IsActive(*Profile()))
            TrackFailure(errorName, failure);
        return TellThatProfileHasGoneAsync();
    });
}

Task<> ProfileViewModelBase::TellThatProfileHasGoneAsync() {
    // The page closes after the message has been awaited, not under it.
    co_await Services().Messages->ShowAsync(MessageType::ProfileNotFoundError);
    Close();
}

Reaction ProfileViewModelBase::OtherwiseReport(const char* errorName) {
    return When(
        [](const Caught&) { return true; },
        [this, errorName](const Caught& failure) {
            TrackFailure(errorName, failure);
            return ErrorService()->HandleExceptionAsync(failure);
        }
    );
}

} // namespace Pryx::Logic

#include "moc_ProfileViewModelBase.cpp"
