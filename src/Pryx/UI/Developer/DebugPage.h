#pragma once
// DebugPage: the log and the switches for developers, over everything else. F6 opens it in debug mode.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Developer/DebugPageViewModel.h"

namespace Pryx::UI {

class DebugPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Developer, DebugPage)
    VIEW_MODEL(Pryx::Logic::DebugPageViewModel)
};

} // namespace Pryx::UI
