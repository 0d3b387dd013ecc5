#pragma once
// WelcomePage: the first page of a user who is signed out.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/SignIn/WelcomePageViewModel.h"

namespace Pryx::UI {

class WelcomePage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.SignIn, WelcomePage)
    VIEW_MODEL(Pryx::Logic::WelcomePageViewModel)
    PROPERTY(bool, IsBackNavigating, isBackNavigating, false)

protected:
    void OnNavigatedTo(Ui::NavigationMode mode) override {
        SetIsBackNavigating(mode == Ui::NavigationMode::Back);
    }
};

} // namespace Pryx::UI
