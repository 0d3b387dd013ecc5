#pragma once
// AccountChangeEmailPage: asks for the new address.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Settings/AccountChangeEmailPageViewModel.h"

namespace Pryx::UI {

class AccountChangeEmailPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Settings, AccountChangeEmailPage)
    VIEW_MODEL(Pryx::Logic::AccountChangeEmailPageViewModel)
};

} // namespace Pryx::UI
