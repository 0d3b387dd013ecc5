#pragma once
// Messenger: brings a message to all that have registered for it, unknown to its sender. Any struct is one.
//     messenger->Register<ContainerViewMessage>(this, [this](ContainerViewMessage& m) { Report(m); });
//     messenger->Send(ContainerViewMessage{pageViewId, container});
// A token is a channel of its own: a message with one reaches only those who have registered with the same.

#include "Platform/Foundation/Foundation.h"

#include <typeindex>
#include <unordered_map>

namespace Pryx::Core {

// Messages derived from this one can also be received by their base classes.
struct MessageBase {
    explicit MessageBase(AnyRef sender = {}, AnyRef target = {})
        : Sender(std::move(sender)),
          Target(std::move(target)) {}
    virtual ~MessageBase() = default;

    AnyRef Sender;
    AnyRef Target; // for information only
};

class Messenger final : public Object {
public:
    // Until the recipient ends or is unregistered; the messenger does not keep it.
    template <class Message, class Handler>
    void Register(const Object* recipient, Handler handler, QString token = {}) {
        Add(typeid(Message), typeid(Message), recipient, token, [handler](void* message) mutable {
            Call(handler, *static_cast<Message*>(message));
        });
    }

    // The same, also for messages of derived classes. These handlers run first.
    template <std::derived_from<MessageBase> Message, class Handler>
    void RegisterForDerived(const Object* recipient, Handler handler, QString token = {}) {
        Add(typeid(AnyDerived), typeid(Message), recipient, token, [handler](void* base) mutable {
            if (auto* message = dynamic_cast<Message*>(static_cast<MessageBase*>(base)))
                Call(handler, *message);
        });
    }

    // Until the connection ends, which a view holds as a member.
    template <class Message, class Handler>
    Connection Register(Handler handler) {
        return channels_[typeid(Message)].Connect([handler](Delivery& delivery) mutable {
            if (delivery.Token.isNull() && !delivery.IsFor)
                Call(handler, *static_cast<Message*>(delivery.Message));
        });
    }

    void Unregister(const Object* recipient) { Remove(recipient, nullptr, {}); } // for all messages

    template <class Message>
    void Unregister(const Object* recipient, const QString& token = {}) { // without one: with any
        Remove(recipient, &typeid(Message), token);
    }

    // The handlers run before it returns.
    template <class Message>
    void Send(Message message, const QString& token = {}) {
        Deliver(message, token, nullptr);
    }

    // Only to recipients of this class.
    template <class Recipient, class Message>
    void SendTo(Message message) {
        Deliver(message, {}, [](const AnyRef& recipient) {
            return dynamic_cast<Recipient*>(recipient.Owner()) != nullptr;
        });
    }

private:
    struct AnyDerived {};
    using Filter = bool (*)(const AnyRef& recipient);

    struct Delivery {
        void* Message;
        QString Token;
        Filter IsFor; // null: for all
    };

    struct Registration {
        AnyWeak Recipient;
        const std::type_info* Type;
        QString Token;
        Connection Subscription;
    };

    template <class Handler, class Message>
    static void Call(Handler& handler, Message& message) {
        if constexpr (std::is_invocable_v<Handler&>)
            return handler();
        else
            return handler(message); // nothing: asynchronous work goes to Detach
    }

    template <class Message>
    void Deliver(Message& message, const QString& token, Filter isFor) {
        if constexpr (std::derived_from<Message, MessageBase>)
            channels_[typeid(AnyDerived)].Raise({static_cast<MessageBase*>(&message), token, isFor});
        channels_[typeid(Message)].Raise({&message, token, isFor});
    }

    void Add(
        const std::type_info& channel,
        const std::type_info& type,
        const Object* recipient,
        const QString& token,
        std::function<void(void* message)> handler
    );
    void Remove(const Object* recipient, const std::type_info* type, const QString& token);

    std::unordered_map<std::type_index, Event<Delivery>> channels_;
    std::vector<Registration> registrations_;
};

} // namespace Pryx::Core
