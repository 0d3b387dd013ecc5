#pragma once
// ProfileSelectionPage: who is watching?

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Profiles/ProfileSelectionPageViewModel.h"

namespace Pryx::UI {

class ProfileSelectionPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Profiles, ProfileSelectionPage)
    VIEW_MODEL(Pryx::Logic::ProfileSelectionPageViewModel)
};

} // namespace Pryx::UI
