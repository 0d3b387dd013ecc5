/*
 * Implements IMessageService on top of the modal service, its one dependency and sole state.
 */
#pragma once
// MessageService: shows each message as a modal.

#include "IMessageService.h"
#include "Pryx/Logic/Navigation/ModalService.h"

namespace Pryx::Logic {

class MessageService : public Object, public IMessageService {
public:
    explicit MessageService(Ref<IModalService> modalService) : modalService_(std::move(modalService)) {
        // Checks the member, since the parameter has already been moved from by then.
        REQUIRE(modalService_);
    }

    using IMessageService::ShowAsync;
    // This declaration would hide other overloads of the interface; the using line above keeps
    // them callable.
    Task<MessagePageResult> ShowAsync(
        MessageType messageType, QString overriddenMessage, AnyRef context, CancellationToken cancellation
    ) override;

private:
    Ref<IModalService> modalService_;
};

} // namespace Pryx::Logic
