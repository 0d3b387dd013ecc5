#pragma once
// Messenger: tells whoever is interested, without knowing them. One event for each type of message.
//     messenger->Register<ContainerViewMessage>(this, [this](ContainerViewMessage& m) { Report(m); });
//     messenger->Send(ContainerViewMessage{pageViewId, container});

#include "Platform/Foundation/Foundation.h"

#include <typeindex>
#include <unordered_map>

namespace Pryx::Core {

class Messenger final : public Object {
public:
    // Until the recipient ends; the messenger does not keep it.
    template <class Message, class Handler>
    void Register(const Object* recipient, Handler handler) {
        Of<Message>().Connect(recipient, std::move(handler));
    }

    // Until the connection ends, which a view holds as a member.
    template <class Message, class Handler>
    Connection Register(Handler handler) {
        return Of<Message>().Connect(std::move(handler));
    }

    // The handlers run before it returns.
    template <class Message>
    void Send(Message message) {
        Of<Message>().Raise(message);
    }

private:
    template <class Message>
    struct Channel : Object {
        Event<Message> Sent;
    };

    template <class Message>
    Event<Message>& Of() {
        AnyRef& channel = channels_[typeid(Message)];
        if (!channel)
            channel = New<Channel<Message>>();
        return static_cast<Channel<Message>*>(channel.Owner())->Sent;
    }

    std::unordered_map<std::type_index, AnyRef> channels_;
};

} // namespace Pryx::Core
