/*
 * Registers navigation in two parts: the one for the process adds the known types and the
 * SuspensionManager, the other shares the services.
 */
#include "Module.h"

#include "ContentNavigation.h"
#include "KidProofExit.h"
#include "Pryx/Core/UI/NavigationHelper.h"
#include "Pryx/Core/UI/Registry.h"
#include "Pryx/Core/UI/SuspensionManager.h"

namespace Pryx {

using namespace Logic;

void AddNavigationForProcess(Registry& app) {
    RegisterNavigationTypes();
    // The folder is copied into the factory, which needs no reference to app.
    app.Share<Core::UI::SuspensionManager>([folder = app.Machine.Local](auto&) {
        return New<Core::UI::SuspensionManager>(folder);
    });
}

void AddNavigation(Registry& app) {
    app.Share<ContentNavigation>();
    app.Share<KidProofExit>();
    app.Share<IDeepLinkService, DeepLinkService>();
    app.Share<Core::UI::NavigationHelper>();
}

} // namespace Pryx
