#include "Application.h"

#include "Machine.h"

#include <QThread>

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

Application& Application::Instance() {
    return *static_cast<Application*>(QCoreApplication::instance());
}

void Application::Fail(const char* context, const Caught& failure) const {
    if (Judge(failure.Pointer()) == Triage::Cancelled)
        return;
    Alert(context, failure);
    if (QThread::currentThread() == thread())
        Failed.Raise(Caught(failure));
}

bool Application::notify(QObject* receiver, QEvent* event) {
    try {
        return QGuiApplication::notify(receiver, event);
    } catch (...) {
        Guarded("Unable to tell about a failure", [this, failure = Caught::Current()] {
            Fail("An event handler failed", failure);
        })();
        return false;
    }
}

} // namespace System
