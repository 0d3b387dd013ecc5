#include "Module.h"

#include "MessagePage.h"
#include "ModalService.h"
#include "NotificationService.h"
#include "Pryx/Core/UI/Registry.h"
#include "Pryx/Logic/Shell/DialogService.h"
#include "Pryx/Logic/Shell/MessageService.h"

namespace Pryx {

using namespace Logic;
using namespace UI;

void AddShellForProcess(Registry& app) {
    app.Share<IModalService, ModalService>();
}

void AddShell(Registry& app) {
    app.Share<PageServices>();
    app.Share<INotificationService, NotificationService>();
    app.Share<IMessageService, MessageService>();
    app.Share<IDialogService, DialogService>();
    app.Modal<MessagePage>(ModalView::MessagePage);
    app.Modal<DialogPage>(ModalView::ContentDialog);
}

} // namespace Pryx
