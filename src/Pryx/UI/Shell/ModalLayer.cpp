#include "ModalLayer.h"

#include "Pryx/Core/UI/ApplicationService.h"

namespace Pryx::UI {

void ModalLayer::OnLoaded() {
    const auto service = Core::UI::ApplicationService::Current()->Resolve<Logic::IModalService>();
    service.As<ModalService>()->Use(this);
}

void ModalLayer::OnPreviewKeyDown(Ui::KeyPreview& key) {
    const bool isEscape = key.Key == Qt::Key_Escape && key.Button == Ui::GamepadButton::NoButton;
    if (!isEscape || !Current())
        return;
    key.IsHandled = true;
    const Ref<Ui::PageViewModel> closing = closingOnEscape_.Lock();
    if (closing && closing == Current()->GetViewModel())
        Close(closing.Get());
}

} // namespace Pryx::UI

#include "moc_ModalLayer.cpp"
