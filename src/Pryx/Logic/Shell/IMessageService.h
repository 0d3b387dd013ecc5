#pragma once
// IMessageService: tells or asks the user something, over whatever is shown. The texts of each kind stand in
// MessageCatalogue.cpp.
//     if (co_await messages->ShowAsync(MessageType::DeleteProfile) == MessagePageResult::PrimaryButtonClicked) …

#include "Pryx/Logic/Navigation/MessageNavigation.h"

namespace Pryx::Logic {

class IMessageService {
public:
    virtual ~IMessageService() = default;

    // Ends when the message has closed. Cancelling closes it and fails with Cancelled.
    virtual Task<MessagePageResult> ShowAsync(
        MessageType messageType,
        QString overriddenMessage = {},
        AnyRef context = {},
        CancellationToken cancellation = {}
    ) = 0;
    Task<MessagePageResult> ShowAsync(MessageType messageType, CancellationToken cancellation) {
        return ShowAsync(messageType, {}, {}, std::move(cancellation));
    }
};

} // namespace Pryx::Logic
