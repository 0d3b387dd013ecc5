#include "ModalLayer.h"

#include "Pryx/Core/UI/ApplicationService.h"
#include "Pryx/Core/UI/SuspensionManager.h"

namespace Pryx::UI {

void ModalLayer::OnLoaded() {
    const auto& services = Core::UI::ApplicationService::Current();
    services->Resolve<Logic::IModalService>().As<ModalService>()->Use(this);
    services->Resolve<Core::UI::SuspensionManager>()->RegisterModals(this);
}

} // namespace Pryx::UI

#include "moc_ModalLayer.cpp"
