#pragma once

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Subscribe/NotEntitledPageViewModel.h"

namespace Pryx::UI {

class NotEntitledPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Subscribe, NotEntitledPage)
    VIEW_MODEL(Pryx::Logic::NotEntitledPageViewModel)
};

} // namespace Pryx::UI
