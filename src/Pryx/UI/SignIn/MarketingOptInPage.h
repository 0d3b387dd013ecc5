#pragma once
// MarketingOptInPage: asks whether we may send offers.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/SignIn/MarketingOptInPageViewModel.h"

namespace Pryx::UI {

class MarketingOptInPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.SignIn, MarketingOptInPage)
    VIEW_MODEL(Pryx::Logic::MarketingOptInPageViewModel)
};

} // namespace Pryx::UI
