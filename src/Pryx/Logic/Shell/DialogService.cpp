/*
 * Shows a dialog with the caller's texts and commands and waits until it closes.
 * DialogPageViewModel runs the command of a pressed button; this service runs the cancel command
 * only if the dialog closed without an answer.
 */
#include "DialogService.h"

#include "DialogPageViewModel.h"

namespace Pryx::Logic {

ModalContainer UppermostContainer(const IModalService& modals) {
    constexpr auto Upper = ModalContainer::DebugContainer;
    return modals.HasView(Upper) ? Upper : ModalContainer::MainContainer;
}

Task<> DialogService::ShowContentDialogAsync(
    QString title,
    QString content,
    DialogButton primaryButton,
    std::optional<DialogButton> secondaryButton,
    ContentDialogButton::Button defaultButton
) {
    REQUIRE(title, content, primaryButton.Text, primaryButton.Command);
    if (secondaryButton) {
        REQUIRE(secondaryButton->Text, secondaryButton->Command);
    } else if (defaultButton == ContentDialogButton::Secondary) {
        Alert("This overload does not support specifying default button as Secondary.");
        defaultButton = ContentDialogButton::None;
    }

    const auto message = New<MessageViewModel>();
    message->SetTitle(title);
    message->SetMessage(content);
    message->SetDefaultButton(defaultButton);
    message->SetPrimaryButtonContent(primaryButton.Text);
    message->SetPrimaryButtonCommand(primaryButton.Command);
    if (secondaryButton) {
        message->SetSecondaryButtonContent(secondaryButton->Text);
        message->SetSecondaryButtonCommand(secondaryButton->Command);
    }
    const auto closed = co_await Try(
        modalService_->OpenViewAsync(
            UppermostContainer(*modalService_), ModalView::ContentDialog, message, {.CloseOnEscapeKey = true}
        ),
        "Unable to open ContentDialog",
        nullptr
    );
    const auto dialog = closed.As<DialogPageViewModel>();
    // Null also covers a dialog that failed to open: no command runs then, not even the cancelling
    // one.
    if (!dialog || dialog->WasAnswered)
        co_return;
    // The empty DialogButton has IsCancel false, so its null command is never executed. If both
    // buttons are marked as cancelling, both commands run, the primary one first.
    for (const DialogButton& button : {primaryButton, secondaryButton.value_or(DialogButton())})
        if (button.IsCancel)
            button.Command->Execute();
}

} // namespace Pryx::Logic
