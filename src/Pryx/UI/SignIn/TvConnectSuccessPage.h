#pragma once
// TvConnectSuccessPage: greets a user who has subscribed on another device.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/SignIn/TvConnectSuccessPageViewModel.h"

namespace Pryx::UI {

class TvConnectSuccessPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.SignIn, TvConnectSuccessPage)
    VIEW_MODEL(Pryx::Logic::TvConnectSuccessPageViewModel)
};

} // namespace Pryx::UI
