#pragma once
// SettingsPage: the entries of the settings, beside the menu.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Settings/SettingsPageViewModel.h"

namespace Pryx::UI {

class SettingsPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Settings, SettingsPage)
    VIEW_MODEL(Pryx::Logic::SettingsPageViewModel)
};

} // namespace Pryx::UI
