#include "Application.h"

#include "Machine.h"

namespace System {

Application::~Application() {
    Machine::Current() = {};
    // What still waits in the event loop holds objects that cannot end without one.
    constexpr int Rounds = 3; // ending them lets others go
    for (int round = 0; round < Rounds; ++round) {
        sendPostedEvents();
        sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
}

bool Application::notify(QObject* receiver, QEvent* event) {
    bool isHandled = false;
    Guarded("An event handler failed", [&] { isHandled = QGuiApplication::notify(receiver, event); })();
    return isHandled;
}

} // namespace System
