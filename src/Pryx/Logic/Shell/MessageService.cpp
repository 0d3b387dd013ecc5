/*
 * Packs kind, text and context into a MessageNavigation, opens the message page in the uppermost
 * container with it, and returns the answer that page has stored.
 */
#include "MessageService.h"

#include "DialogService.h"
#include "MessagePageViewModel.h"

namespace Pryx::Logic {

// ---- The service

Task<MessagePageResult> MessageService::ShowAsync(
    MessageType messageType, QString overriddenMessage, AnyRef context, CancellationToken cancellation
) {
    const auto parameter = New<MessageNavigation>();
    parameter->MessageType = messageType;
    parameter->OverriddenMessage = overriddenMessage;
    parameter->Context = context;
    const auto message = co_await modalService_->OpenViewAsync(
        UppermostContainer(*modalService_), ModalView::MessagePage, parameter, {}, cancellation
    );
    // Relies on ModalView::MessagePage yielding a MessagePageViewModel, as the cast is not
    // checked.
    co_return message.As<MessagePageViewModel>()->Result();
}

} // namespace Pryx::Logic
