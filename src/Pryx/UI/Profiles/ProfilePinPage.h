#pragma once
// ProfilePinPage: the PIN of a profile.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Profiles/ProfilePinPageViewModel.h"

namespace Pryx::UI {

class ProfilePinPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Profiles, ProfilePinPage)
    VIEW_MODEL(Pryx::Logic::ProfilePinPageViewModel)
};

} // namespace Pryx::UI
