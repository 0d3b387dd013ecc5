/*
 * Takes the caller's message as the page parameter and wraps its two commands, so that either
 * button marks the dialog as answered, runs the caller's command and closes the dialog.
 */
#include "DialogPageViewModel.h"

namespace Pryx::Logic {

void DialogPageViewModel::OnInitialize() {
    const auto message = Parameter().To<Logic::MessageViewModel>();
    REQUIRE(message);
    message->SetPrimaryButtonCommand(Closing(message->PrimaryButtonCommand()));
    // A button without a command is wrapped as well, and then merely closes.
    message->SetSecondaryButtonCommand(Closing(message->SecondaryButtonCommand()));
    SetMessageViewModel(message);
}

Ref<Ui::Command> DialogPageViewModel::Closing(const Ref<Ui::Command>& command) {
    // The dialog is held weakly and locked anew after the command, which may itself have brought
    // the dialog to its end. WasAnswered is set first, so it holds even then.
    return New<Ui::Command>([dialog = Weak(this), command] {
        if (const auto open = dialog.Lock())
            open->WasAnswered = true;
        if (command)
            command->Execute();
        if (const auto open = dialog.Lock())
            open->Close();
    });
}

} // namespace Pryx::Logic

#include "moc_DialogPageViewModel.cpp"
