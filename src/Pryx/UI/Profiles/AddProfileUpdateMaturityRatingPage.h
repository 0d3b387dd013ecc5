#pragma once
// AddProfileUpdateMaturityRatingPage: the rating of a profile that has just been added.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Profiles/AddProfileUpdateMaturityRatingPageViewModel.h"

namespace Pryx::UI {

class AddProfileUpdateMaturityRatingPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Profiles, AddProfileUpdateMaturityRatingPage)
    VIEW_MODEL(Pryx::Logic::AddProfileUpdateMaturityRatingPageViewModel)
};

} // namespace Pryx::UI
