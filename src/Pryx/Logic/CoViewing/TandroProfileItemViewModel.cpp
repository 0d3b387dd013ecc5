/*
 * Fills in the texts and the picture of one group member when the item is built; the profile
 * itself may be absent.
 */
#include "TandroProfileItemViewModel.h"

#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "Pryx/Logic/Strings/StringServices.h"

namespace Pryx::Logic {

TandroProfileItemViewModel::TandroProfileItemViewModel(
    Ref<Pryx::Media::Tandro::GroupProfile> groupProfile, const QUrl& avatarUri
)
    : GroupProfile(std::move(groupProfile)) {
    // The parameter has been moved from by now, so the body reads the member.
    const IAppStringService& strings = *StringServices::Current().App;
    // A missing profile or a null name becomes an empty string, so the text is still rendered.
    const QString name = GroupProfile && !GroupProfile->Name.isNull() ? GroupProfile->Name : QString("");
    SetDisplayName(Replacer(strings.tandro_player_viewers_profile()).Add("profile_name", name).Render());
    SetHostLabel2ndLine(strings.tandro_host_label_2ndline());
    SetAvatarUri(avatarUri);
}

} // namespace Pryx::Logic

#include "moc_TandroProfileItemViewModel.cpp"
