/*
 * Passes failures to one replaceable handler on the main thread; an alert from another thread is
 * posted there with copies of its arguments and looks up the handler only when it runs.
 */
#include "Alert.h"

#include "MainThread.h"

namespace Foundation {

static AlertHandler& Handler() {
    static AlertHandler handler = [](const QString& context, const Caught& failure) {
        qWarning("%s: %s", qUtf8Printable(context), qUtf8Printable(failure.Text()));
    };
    return handler;
}

AlertHandler SetAlertHandler(AlertHandler handler) {
    return std::exchange(Handler(), std::move(handler));
}

void Alert(const QString& context, const Caught& failure) {
    if (IsMainThread())
        Handler()(context, failure);
    else
        Post([context, failure] { Handler()(context, failure); });
}

} // namespace Foundation
