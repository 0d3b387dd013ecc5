#pragma once
// MaturityRatingConfirmationPage: which rating a profile has now.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Profiles/MaturityRatingConfirmationPageViewModel.h"

namespace Pryx::UI {

class MaturityRatingConfirmationPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Profiles, MaturityRatingConfirmationPage)
    VIEW_MODEL(Pryx::Logic::MaturityRatingConfirmationPageViewModel)
};

} // namespace Pryx::UI
