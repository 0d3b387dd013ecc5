#pragma once
// IDialogService: a question with texts and commands of the caller's own. Messages of the usual kinds go
// through IMessageService.

#include "MessageViewModel.h"
#include "Pryx/Logic/Navigation/ModalService.h"

namespace Pryx::Logic {

struct DialogButton {
    QString Text;
    Ref<Ui::Command> Command;
    bool IsCancel = false; // its command also runs when the dialog is dismissed without a button
};

class IDialogService {
public:
    virtual ~IDialogService() = default;

    // Ends when the dialog has closed.
    virtual Task<> ShowContentDialogAsync(
        QString title,
        QString content,
        DialogButton primaryButton,
        std::optional<DialogButton> secondaryButton = {},
        ContentDialogButton::Button defaultButton = ContentDialogButton::Primary
    ) = 0;
};

// Where a question is seen: above everything, the debug panel included.
ModalContainer UppermostContainer(const IModalService& modals);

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
        ContentDialogButton::Button defaultButton
    ) override;

private:
    Ref<IModalService> modalService_;
};

} // namespace Pryx::Logic
