#pragma once
// PasswordLicensePlatePage: the account holder allows a change.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Profiles/PasswordLicensePlatePageViewModel.h"

namespace Pryx::UI {

class PasswordLicensePlatePage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Profiles, PasswordLicensePlatePage)
    VIEW_MODEL(Pryx::Logic::PasswordLicensePlatePageViewModel)
};

} // namespace Pryx::UI
