#include "EditProfilePageViewModel.h"

#include "Pryx/Logic/Diagnostics/Exceptions.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "UiLanguageSelectionPageViewModel.h"

namespace Pryx::Logic {

Task<> EditProfilePageViewModel::LoadAsync(CancellationToken cancellation) {
    const auto given = Parameter().To<Logic::Profile>();
    if (!given)
        throw Ui::ActivationException(StringService()->message_error_unexpected());
    const auto hasControls = Settle(Services().Account->IsPconEnabledAsync(cancellation));
    const auto editing = Settle(EditAsync(given, cancellation));
    const auto asked = co_await hasControls;
    const auto edited = co_await editing;
    if (asked.Failed<Kest::Sdk::UserProfile::UserProfileNotFoundException>())
        throw ActiveProfileNotFoundException(asked.Failure);
    SetIsEditParentalControlsEnabled(co_await asked.Work);
    co_await edited.Work;
    opened_ = ToJson(*Profile());
    const QString own = Profile()->ApplicationLanguage;
    Select(FindUiLanguage(
        Services().Localization->GetSupportedUiLanguages(),
        {own, Services().Localization->GetDefaultUiLanguage(own)}
    ));
}

Task<> EditProfilePageViewModel::HandleActiveProfileNotFoundErrorAsync() {
    WasSent = true; // the list behind is read anew
    Close();
    co_return;
}

void EditProfilePageViewModel::Select(const Ref<LanguageModel>& language) {
    language_ = language;
    SetLanguageName(MemberOf(language, &LanguageModel::Name));
}

Task<> EditProfilePageViewModel::SelectLanguageAsync() {
    const auto languages = co_await OpenAsync<UiLanguageSelectionPageViewModel>(
        ModalView::UiLanguageSelectionPage, language_ ? Value(language_->Code) : Value()
    );
    if (!languages || !languages->Result)
        co_return;
    Select(languages->Result);
    hasChosenLanguage_ = true;
}

Task<> EditProfilePageViewModel::OpenParentalControlsAsync() {
    co_await Services().Messages->ShowAsync(MessageType::EditParentalControls, PageToken());
}

// A profile is stored as a whole. What was not changed here may have changed elsewhere since.
Task<> EditProfilePageViewModel::SaveProfileAsync() {
    if (hasChosenLanguage_)
        Profile()->ApplicationLanguage = language_->Code;
    const Json now = ToJson(*Profile());
    Json changes = Json::Object();
    for (const Json& member : now.Members())
        if (member.Write() != opened_[member.Name].Write())
            changes.Add(member.Name, member);
    WasSent = true;
    const auto profiles = co_await Services().Profiles->GetProfilesAsync({});
    const auto stored = std::ranges::find(profiles, Profile()->Id, [](const auto& each) { return each->Id; });
    if (stored == profiles.end())
        throw Kest::Sdk::UserProfile::UserProfileNotFoundException();
    Fill(**stored, changes);
    if (!changes.Members().empty())
        co_await Services().Profiles->UpdateProfileAsync(*stored, {});
    if ((*stored)->AvatarId != Profile()->AvatarId)
        SetProfileAvatar(co_await TryGetAvatarAsync((*stored)->AvatarId, {}));
    SetProfile(*stored);
    opened_ = now;                                  // as the form shows it, for another attempt
    Result = EditProfilePageResult::ProfileUpdated; // whatever becomes of the language
    if (hasChosenLanguage_ && Services().Profiles->IsActive(*Profile())) // asks only if that has failed above
        co_await Services().Localization->SetPreferredUiLanguageAndResourcesAsync(
            Profile()->ApplicationLanguage, {}
        );
}

Task<> EditProfilePageViewModel::TryDeleteProfileAsync() {
    TrackingService()->TrackEvent(EditProfilePageUrns::DeleteClickedUrn, {});
    const QString title =
        Replacer(StringService()->delete_profile_title()).Add("user_profile", ProfileName()).Render();
    const auto answer =
        co_await Services().Messages->ShowAsync(MessageType::DeleteProfile, title, {}, PageToken());
    if (answer != MessagePageResult::PrimaryButtonClicked)
        co_return;
    // A user who cannot open a profile, such as a child, cannot delete it either.
    if (Profile()->IsPinProtected && !co_await PromptForNewActionGrantAsync(ProofForDeletion()))
        co_return;
    co_await StayDuringAsync(TryActionAsync(
        DeleteAsync(),
        WhenProfileHasGone(EditProfilePageUrns::UnexpectedErrorUrn),
        OtherwiseReport(EditProfilePageUrns::UnexpectedErrorUrn)
    ));
}

Task<> EditProfilePageViewModel::DeleteAsync() {
    const bool wasActive = Services().Profiles->IsActive(*Profile());
    WasSent = true;
    co_await Services().Profiles->DeleteProfileAsync(Profile(), {});
    Result = EditProfilePageResult::ProfileDeleted;
    if (wasActive) // its pages, its look and its language end with it
        co_await Try(
            Services().Profiles->ClearActiveProfileAsync({}), "Unable to forget the deleted profile"
        );
    Close();
}

} // namespace Pryx::Logic

#include "moc_EditProfilePageViewModel.cpp"
