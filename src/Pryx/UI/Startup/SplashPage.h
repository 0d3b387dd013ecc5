#pragma once

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Startup/SplashPageViewModel.h"

namespace Pryx::UI {

// The first page of the window. While it loads, its place is taken by SplashView.qml.
class SplashPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Startup, SplashPage)
    VIEW_MODEL(Pryx::Logic::SplashPageViewModel)
};

} // namespace Pryx::UI
