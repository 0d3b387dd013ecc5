/*
 * Binds the home page to HomePageViewModel and adds no behaviour of its own.
 */
#pragma once

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Home/HomePageViewModel.h"

namespace Pryx::UI {

class HomePage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Home, HomePage)
    VIEW_MODEL(Pryx::Logic::HomePageViewModel)
};

} // namespace Pryx::UI
