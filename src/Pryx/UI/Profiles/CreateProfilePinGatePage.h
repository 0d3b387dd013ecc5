#pragma once
// CreateProfilePinGatePage: home suggests a PIN.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Profiles/CreateProfilePinGatePageViewModel.h"

namespace Pryx::UI {

class CreateProfilePinGatePage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Profiles, CreateProfilePinGatePage)
    VIEW_MODEL(Pryx::Logic::CreateProfilePinGatePageViewModel)
};

} // namespace Pryx::UI
