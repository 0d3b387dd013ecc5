#pragma once
// AgeVerificationPage: a date of birth.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Profiles/AgeVerificationViewModel.h"

namespace Pryx::UI {

class AgeVerificationPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Profiles, AgeVerificationPage)
    VIEW_MODEL(Pryx::Logic::AgeVerificationViewModel)
};

} // namespace Pryx::UI
