#include "Application.h"

#include "Platform/Ground/Ground.h"

namespace System {

bool Application::notify(QObject* receiver, QEvent* event) {
    bool isHandled = false;
    Guarded("An event handler failed", [&] { isHandled = QGuiApplication::notify(receiver, event); })();
    return isHandled;
}

} // namespace System
