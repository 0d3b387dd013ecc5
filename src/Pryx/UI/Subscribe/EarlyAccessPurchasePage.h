#pragma once

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Subscribe/EarlyAccessPurchasePageViewModel.h"

namespace Pryx::UI {

class EarlyAccessPurchasePage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Subscribe, EarlyAccessPurchasePage)
    VIEW_MODEL(Pryx::Logic::EarlyAccessPurchasePageViewModel)
};

} // namespace Pryx::UI
