#pragma once
// SetMaturityForOthersPage: the ratings of the other profiles.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Profiles/SetMaturityForOthersPageViewModel.h"

namespace Pryx::UI {

class SetMaturityForOthersPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Profiles, SetMaturityForOthersPage)
    VIEW_MODEL(Pryx::Logic::SetMaturityForOthersPageViewModel)
};

} // namespace Pryx::UI
