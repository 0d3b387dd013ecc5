#include "Module.h"

#include "Pryx/Core/UI/Registry.h"
#include "TandroChangeEpisodePage.h"
#include "TandroRoomPage.h"

namespace Pryx {

using namespace Logic;
using namespace UI;

void AddRooms(Registry& app) {
    app.Make<RoomTitleViewModel>();
    app.Page<TandroRoomPage>(NavigationPage::TandroRoomPage);
    app.Modal<TandroChangeEpisodePage>(ModalView::TandroChangeEpisodePage);
}

} // namespace Pryx
