#pragma once
// LogInPage: signs in with an e-mail address.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/SignIn/LogInPageViewModel.h"

namespace Pryx::UI {

class LogInPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.SignIn, LogInPage)
    VIEW_MODEL(Pryx::Logic::LogInPageViewModel)

protected:
    void OnNavigatingFrom(Ui::NavigatingArgs& navigation) override {
        if (navigation.Mode == Ui::NavigationMode::Back && ViewModel()->tryNavigateBack())
            navigation.IsCancelled = true;
    }
};

} // namespace Pryx::UI
