#pragma once
// LicensePlatePage: the code to enter on another device.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/SignIn/LicensePlatePageViewModel.h"

namespace Pryx::UI {

class LicensePlatePage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.SignIn, LicensePlatePage)
    VIEW_MODEL(Pryx::Logic::LicensePlatePageViewModel)
};

} // namespace Pryx::UI
