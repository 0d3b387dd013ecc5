#pragma once
// The texts and buttons of every kind of message.

#include "IMessageService.h"
#include "MessageViewModel.h"
#include "Pryx/Logic/Content/Presentation/Tiles.h"
#include "Pryx/Logic/Strings/Forward.h"

namespace Pryx::Logic {

struct MessageTexts {
    Ref<IAppStringService> App;
    Ref<IAccessibilityStringService> Accessibility;
    Ref<ISdkErrorsStringService> SdkErrors;
    Ref<IPconStringService> Pcon;
};

struct CataloguedMessage {
    Ref<MessageViewModel> ViewModel;
    Ref<VirtualTileContainer> Buttons; // as reports see them
};

// The overridden message stands in place of the usual text where the kind allows it.
CataloguedMessage MakeMessage(
    MessageType type,
    const QString& overriddenMessage,
    const MessageTexts& texts,
    const Ref<Ui::Command>& primary,
    const Ref<Ui::Command>& secondary
);

} // namespace Pryx::Logic
