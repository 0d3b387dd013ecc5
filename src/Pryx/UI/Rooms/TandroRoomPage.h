#pragma once

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Rooms/TandroRoomPageViewModel.h"

namespace Pryx::UI {

class TandroRoomPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Rooms, TandroRoomPage)
    VIEW_MODEL(Pryx::Logic::TandroRoomPageViewModel)
};

} // namespace Pryx::UI
