#pragma once
// AccountPage: address, password and subscription.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Settings/AccountPageViewModel.h"

namespace Pryx::UI {

class AccountPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Settings, AccountPage)
    VIEW_MODEL(Pryx::Logic::AccountPageViewModel)
};

} // namespace Pryx::UI
