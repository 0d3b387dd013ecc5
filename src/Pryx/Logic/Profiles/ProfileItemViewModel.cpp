/*
 * Gives a profile tile its texts. Both are worked out on each read from the profile and the mode,
 * and an absent profile selects the wording for adding one.
 */
#include "ProfileItemViewModel.h"

#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "Pryx/Logic/Strings/StringServices.h"

namespace Pryx::Logic {

ProfileItemViewModel::ProfileItemViewModel(
    Ref<Logic::Profile> profile, Ref<ContentAsset> avatar, ProfileItemMode::Mode mode
)
    : Profile(std::move(profile)) {
    SetAvatar(std::move(avatar));
    SetMode(mode);
}

QString ProfileItemViewModel::Name() const {
    return Profile ? Profile->Name : StringServices::Current().App->create_profile_add_profile();
}

QString ProfileItemViewModel::AccessibilityProfileString() const {
    const auto strings = StringServices::Current().Accessibility;
    // Checked before the mode, so a tile without a profile is announced as the one that adds,
    // whatever its mode says.
    if (!Profile)
        return strings->whoswatching_addprofile();
    // The same profile is announced for editing or for selecting, depending on the mode; its name
    // fills the placeholder in either text.
    return Replacer(
               Mode() == ProfileItemMode::EditProfile ? strings->editprofiles_edit()
                                                      : strings->whoswatching_selectprofile()
    )
        .Add("user_profile", Profile->Name)
        .Render();
}

} // namespace Pryx::Logic

#include "moc_ProfileItemViewModel.cpp"
