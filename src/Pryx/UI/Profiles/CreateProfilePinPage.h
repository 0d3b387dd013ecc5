#pragma once
// CreateProfilePinPage: a new PIN.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Profiles/CreateProfilePinPageViewModel.h"

namespace Pryx::UI {

class CreateProfilePinPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Profiles, CreateProfilePinPage)
    VIEW_MODEL(Pryx::Logic::CreateProfilePinPageViewModel)
};

} // namespace Pryx::UI
