#pragma once

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Subscribe/LumraIntroViewModel.h"

namespace Pryx::UI {

class LumraIntroPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Subscribe, LumraIntroPage)
    VIEW_MODEL(Pryx::Logic::LumraIntroViewModel)
};

} // namespace Pryx::UI
