#pragma once
// HelpPage: the address of the help site.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Settings/HelpPageViewModel.h"

namespace Pryx::UI {

class HelpPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Settings, HelpPage)
    VIEW_MODEL(Pryx::Logic::HelpPageViewModel)
};

} // namespace Pryx::UI
