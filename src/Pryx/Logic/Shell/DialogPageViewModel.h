#pragma once
// DialogPageViewModel: a modal with texts and commands that the caller has brought. Callers go through
// IDialogService.

#include "DialogService.h"
#include "MessageViewModel.h"
#include "Pryx/Logic/Navigation/ModalService.h"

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

class DialogService : public Object, public IDialogService {
public:
    explicit DialogService(Ref<IModalService> modalService) : modalService_(std::move(modalService)) {
        REQUIRE(modalService_);
    }

    Task<> ShowContentDialogAsync(
        QString title,
        QString content,
        DialogButton primaryButton,
        std::optional<DialogButton> secondaryButton,
        ContentDialogButton defaultButton
    ) override;

private:
    Ref<IModalService> modalService_;
};

} // namespace Pryx::Logic
