#pragma once
// OffDeviceSuccessPage: greets a user who has logged in on another device.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/SignIn/OffDeviceSuccessPageViewModel.h"

namespace Pryx::UI {

class OffDeviceSuccessPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.SignIn, OffDeviceSuccessPage)
    VIEW_MODEL(Pryx::Logic::OffDeviceSuccessPageViewModel)
};

} // namespace Pryx::UI
