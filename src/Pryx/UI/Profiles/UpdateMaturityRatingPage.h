#pragma once
// UpdateMaturityRatingPage: the whole catalogue, or only part of it?

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Profiles/UpdateMaturityRatingPageViewModel.h"

namespace Pryx::UI {

class UpdateMaturityRatingPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Profiles, UpdateMaturityRatingPage)
    VIEW_MODEL(Pryx::Logic::UpdateMaturityRatingPageViewModel)
};

} // namespace Pryx::UI
