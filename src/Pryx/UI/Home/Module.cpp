/*
 * Enters the types of the home module in the registry, its two pages last. MainPage is registered
 * for PageFor::Anybody, while HomePage names no audience and takes the registry's default.
 */
#include "Module.h"

#include "HomePage.h"
#include "MainPage.h"
#include "Pryx/Core/UI/Registry.h"
#include "Pryx/Logic/Home/OfflineNotice.h"
#include "Pryx/Logic/Home/RejoinPrompt.h"
#include "Pryx/Logic/Home/UnhandledFailures.h"

namespace Pryx {

using namespace Logic;
using namespace UI;

void AddHome(Registry& app) {
    app.Share<DeveloperTools>();
    app.Make<RejoinPrompt>();
    app.Make<SettingsBadge>();
    app.Start<OfflineNotice>();
    app.Start<UnhandledFailures>();
    app.Page<MainPage>(NavigationPage::MainPage, PageFor::Anybody);
    app.Page<HomePage>(NavigationPage::HomePage);
}

} // namespace Pryx
