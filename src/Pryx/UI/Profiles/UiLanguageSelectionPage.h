#pragma once
// UiLanguageSelectionPage: the language of a profile.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Profiles/UiLanguageSelectionPageViewModel.h"

namespace Pryx::UI {

class UiLanguageSelectionPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Profiles, UiLanguageSelectionPage)
    VIEW_MODEL(Pryx::Logic::UiLanguageSelectionPageViewModel)
};

} // namespace Pryx::UI
