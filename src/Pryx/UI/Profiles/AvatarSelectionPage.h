#pragma once
// AvatarSelectionPage: the pictures for a profile.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Profiles/AvatarSelectionPageViewModel.h"

namespace Pryx::UI {

class AvatarSelectionPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Profiles, AvatarSelectionPage)
    VIEW_MODEL(Pryx::Logic::AvatarSelectionPageViewModel)
};

} // namespace Pryx::UI
