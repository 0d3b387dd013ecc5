#include "Application.h"

#include "Machine.h"

namespace System {

Application::~Application() {
    Machine::Current() = {};
}

bool Application::notify(QObject* receiver, QEvent* event) {
    bool isHandled = false;
    Guarded("An event handler failed", [&] { isHandled = QGuiApplication::notify(receiver, event); })();
    return isHandled;
}

} // namespace System
