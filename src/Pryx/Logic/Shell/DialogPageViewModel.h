#pragma once
// DialogPageViewModel: a modal with texts and commands that the caller has brought. Callers go through
// IDialogService.

#include "MessageViewModel.h"
#include "Platform/Ui/PageViewModel.h"

namespace Pryx::Logic {

class DialogPageViewModel : public Ui::PageViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    OBJECT(Pryx::Logic::MessageViewModel, MessageViewModel, messageViewModel)

public:
    bool WasAnswered = false;

protected:
    void OnInitialize() override; // the parameter is the message

private:
    // Any button also closes the dialog.
    Ref<Ui::Command> Closing(const Ref<Ui::Command>& command);
};

} // namespace Pryx::Logic
