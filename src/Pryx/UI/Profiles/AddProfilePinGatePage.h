#pragma once
// AddProfilePinGatePage: suggests a PIN for a profile that has just been added.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Profiles/CreateProfilePinGatePageViewModel.h"

namespace Pryx::UI {

class AddProfilePinGatePage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Profiles, AddProfilePinGatePage)
    VIEW_MODEL(Pryx::Logic::CreateProfilePinGatePageViewModel)
};

} // namespace Pryx::UI
