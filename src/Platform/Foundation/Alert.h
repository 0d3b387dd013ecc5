#pragma once
// Alerts: what becomes of failures that nobody handles. The application logs them, tests read them.

#include "Failure.h"

#include <concepts>
#include <functional>
#include <utility>

namespace Foundation {

using AlertHandler = std::function<void(const QString& context, const Caught& failure)>;

void Alert(const QString& context, const Caught& failure = {}); // from any thread
AlertHandler SetAlertHandler(AlertHandler handler); // returns the one before; without any, a warning

// For functions that Qt or the clock calls, where a failure would end the process: it becomes an alert.
//     QObject::connect(socket, &QTcpSocket::readyRead, Guarded("Unable to read", [this] { Read(); }));
template <class Function>
auto Guarded(const char* context, Function function) {
    return [context, function = std::move(function)]<class... Args>(Args&&... args) mutable noexcept
        requires std::invocable<Function&, Args...>
    {
        try {
            function(std::forward<Args>(args)...);
        } catch (...) {
            Alert(QString::fromUtf8(context), Caught::Current());
        }
    };
}

} // namespace Foundation
