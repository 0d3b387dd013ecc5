#include "Module.h"

#include "Pryx/Core/UI/Registry.h"
#include "VideoPage.h"

namespace Pryx {

using namespace Logic;
using namespace UI;

void AddPlayback(Registry& app) {
    app.Page<VideoPage>(NavigationPage::VideoPage);
}

} // namespace Pryx
