#pragma once
// KidProofExitPage: the way out of a child's profile.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Profiles/KidProofExitPageViewModel.h"

namespace Pryx::UI {

class KidProofExitPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Profiles, KidProofExitPage)
    VIEW_MODEL(Pryx::Logic::KidProofExitPageViewModel)
};

} // namespace Pryx::UI
