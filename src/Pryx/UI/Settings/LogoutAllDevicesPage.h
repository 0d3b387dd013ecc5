#pragma once
// LogoutAllDevicesPage: says that all devices were logged out.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Settings/LogoutAllDevicesPageViewModel.h"

namespace Pryx::UI {

class LogoutAllDevicesPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Settings, LogoutAllDevicesPage)
    VIEW_MODEL(Pryx::Logic::LogoutAllDevicesPageViewModel)
};

} // namespace Pryx::UI
