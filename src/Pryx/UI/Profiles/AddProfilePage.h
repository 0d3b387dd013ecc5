#pragma once
// AddProfilePage: a new profile.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Profiles/AddProfilePageViewModel.h"

namespace Pryx::UI {

class AddProfilePage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Profiles, AddProfilePage)
    VIEW_MODEL(Pryx::Logic::AddProfilePageViewModel)
};

} // namespace Pryx::UI
