#pragma once
// PropertyChangedMessage<T>: tells by the messenger that a value has changed, for those who do not know its
// owner.
// For features to come: only its tests use it so far.

#include "Messenger.h"

namespace Pryx::Core {

template <class T>
struct PropertyChangedMessage final : MessageBase {
    PropertyChangedMessage(
        T oldValue, T newValue, QString propertyName, AnyRef sender = {}, AnyRef target = {}
    )
        : MessageBase(std::move(sender), std::move(target)),
          OldValue(std::move(oldValue)),
          NewValue(std::move(newValue)),
          PropertyName(std::move(propertyName)) {}

    T OldValue;
    T NewValue;
    QString PropertyName;
};

} // namespace Pryx::Core
