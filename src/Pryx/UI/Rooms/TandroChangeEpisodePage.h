#pragma once

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Rooms/TandroChangeEpisodePageViewModel.h"

namespace Pryx::UI {

class TandroChangeEpisodePage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Rooms, TandroChangeEpisodePage)
    VIEW_MODEL(Pryx::Logic::TandroChangeEpisodePageViewModel)
};

} // namespace Pryx::UI
