#pragma once
// UpdatePasswordPage: asks for a new password.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/SignIn/UpdatePasswordPageViewModel.h"

namespace Pryx::UI {

class UpdatePasswordPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.SignIn, UpdatePasswordPage)
    VIEW_MODEL(Pryx::Logic::UpdatePasswordPageViewModel)
};

} // namespace Pryx::UI
