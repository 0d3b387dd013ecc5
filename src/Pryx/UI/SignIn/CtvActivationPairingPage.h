#pragma once
// CtvActivationPairingPage: a phone offers to sign this device in.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/SignIn/CtvActivationPairingPageViewModel.h"

namespace Pryx::UI {

class CtvActivationPairingPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.SignIn, CtvActivationPairingPage)
    VIEW_MODEL(Pryx::Logic::CtvActivationPairingPageViewModel)
};

} // namespace Pryx::UI
