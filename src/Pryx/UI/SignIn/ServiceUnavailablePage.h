#pragma once
// ServiceUnavailablePage: the service is not offered here.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/SignIn/ServiceUnavailablePageViewModel.h"

namespace Pryx::UI {

class ServiceUnavailablePage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.SignIn, ServiceUnavailablePage)
    VIEW_MODEL(Pryx::Logic::ServiceUnavailablePageViewModel)
};

} // namespace Pryx::UI
