#include "Application.h"

#include "Machine.h"
#include "ReplacedFunctions.h"

#include <openssl/crypto.h>
#include <QThread>
#include <QThreadPool>
#include <thread>
#include <unistd.h>

namespace System {

// Qt calls a thread ended before the destructors of its thread-local data have run. OpenSSL's would then free
// what its clean-up at exit frees too, and damage the heap. So there is no such clean-up.
[[maybe_unused]] static const int withoutCleanUp = OPENSSL_init_crypto(OPENSSL_INIT_NO_ATEXIT, nullptr);

Application::Application(int& argc, char** argv) : QGuiApplication(argc, argv) {
    ReplaceFunctions();
}

Application::~Application() {
    Machine::Current() = {};
    // What still waits in the event loop holds objects that cannot end without one.
    constexpr int Rounds = 3; // ending them lets others go
    for (int round = 0; round < Rounds; ++round) {
        QThreadPool::globalInstance()->waitForDone(); // workers hand their results to this object
        sendPostedEvents();
        sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
}

Application& Application::Instance() {
    return *static_cast<Application*>(QCoreApplication::instance());
}

void Application::EndWithin(TimeSpan limit) {
    std::thread([limit] {
        std::this_thread::sleep_for(limit);
        _exit(0);
    }).detach();
}

void Application::Fail(const char* context, const Caught& failure) const {
    if (failure.As<Cancelled>())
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
