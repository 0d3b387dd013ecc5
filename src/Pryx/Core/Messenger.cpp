#include "Messenger.h"

namespace Pryx::Core {

void Messenger::Add(
    const std::type_info& channel,
    const std::type_info& type,
    const Object* recipient,
    const QString& token,
    std::function<void(void* message)> handler
) {
    std::erase_if(registrations_, [](const Registration& old) { return !old.Recipient.Lock(); });
    const AnyWeak weak(recipient);
    const auto receive = [weak, token, handler = std::move(handler)](Delivery& delivery) {
        const AnyRef alive = weak.Lock();
        if (alive && delivery.Token == token && (!delivery.IsFor || delivery.IsFor(alive)))
            handler(delivery.Message);
    };
    registrations_.push_back({weak, &type, token, channels_[channel].Connect(receive)});
}

void Messenger::Remove(const Object* recipient, const std::type_info* type, const QString& token) {
    std::erase_if(registrations_, [&](const Registration& registration) {
        return registration.Recipient.Lock().Owner() == recipient && (!type || *type == *registration.Type) &&
            (token.isNull() || token == registration.Token);
    });
}

} // namespace Pryx::Core
