#pragma once
// EditProfilePage: the settings of a profile.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Profiles/EditProfilePageViewModel.h"

namespace Pryx::UI {

class EditProfilePage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Profiles, EditProfilePage)
    VIEW_MODEL(Pryx::Logic::EditProfilePageViewModel)
};

} // namespace Pryx::UI
