#pragma once
// OneTimePassCodePage: asks for the six digits that were sent by e-mail.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/SignIn/OneTimePassCodePageViewModel.h"

namespace Pryx::UI {

class OneTimePassCodePage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.SignIn, OneTimePassCodePage)
    VIEW_MODEL(Pryx::Logic::OneTimePassCodePageViewModel)
};

} // namespace Pryx::UI
