#pragma once
// LegalCenterPage: the list of legal documents, and the open one beside it.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Settings/LegalCenterPageViewModel.h"

namespace Pryx::UI {

class LegalCenterPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Settings, LegalCenterPage)
    VIEW_MODEL(Pryx::Logic::LegalCenterPageViewModel)
};

} // namespace Pryx::UI
