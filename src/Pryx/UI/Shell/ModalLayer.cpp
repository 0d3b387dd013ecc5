#include "ModalLayer.h"

#include "Platform/Ui/FocusManager.h"
#include "Pryx/Core/UI/ApplicationService.h"
#include "Pryx/Core/UI/SuspensionManager.h"

namespace Pryx::UI {

void ModalLayer::OnLoaded() {
    const auto& services = Core::UI::ApplicationService::Current();
    services->Resolve<Logic::IModalService>().As<ModalService>()->Use(this);
    services->Resolve<Core::UI::SuspensionManager>()->RegisterModals(this);
}

void ModalLayer::OnPropertyChanged(const QString& name) {
    ModalHost::OnPropertyChanged(name);
    SetAwaitsNext(KeptBackground().alpha() > 0 && OpenCount() == 0);
    if (name != AwaitsNextProperty)
        return;
    auto& focus = Ui::FocusManager::Instance();
    if (AwaitsNext())
        focus.PushRoot(WaitingView());
    else
        focus.PopRoot(WaitingView());
}

} // namespace Pryx::UI

#include "moc_ModalLayer.cpp"
