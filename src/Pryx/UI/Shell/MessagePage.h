#pragma once
// The modals that say something: see IMessageService and IDialogService.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Shell/DialogPageViewModel.h"
#include "Pryx/Logic/Shell/MessagePageViewModel.h"

namespace Pryx::UI {

class MessagePage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Shell, MessagePage)
    VIEW_MODEL(Pryx::Logic::MessagePageViewModel)
};

class DialogPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Shell, DialogPage)
    VIEW_MODEL(Pryx::Logic::DialogPageViewModel)
};

} // namespace Pryx::UI
