#pragma once
// AppSettingsPage: the choice of how much data streaming uses.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Settings/AppSettingsViewModel.h"

namespace Pryx::UI {

class AppSettingsPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Settings, AppSettingsPage)
    VIEW_MODEL(Pryx::Logic::AppSettingsViewModel)
};

} // namespace Pryx::UI
