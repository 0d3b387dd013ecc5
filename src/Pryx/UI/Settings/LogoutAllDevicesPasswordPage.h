#pragma once
// LogoutAllDevicesPasswordPage: asks for the password before all devices are logged out.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Settings/LogoutAllDevicesPasswordPageViewModel.h"

namespace Pryx::UI {

class LogoutAllDevicesPasswordPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Settings, LogoutAllDevicesPasswordPage)
    VIEW_MODEL(Pryx::Logic::LogoutAllDevicesPasswordPageViewModel)
};

} // namespace Pryx::UI
