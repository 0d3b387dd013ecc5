#pragma once
// LoginManager: tells before the machine sleeps, which then waits for us, after it woke up, and when the user
// locks the screen or unlocks it.

#include <functional>
#include <QDBusUnixFileDescriptor>
#include <QObject>

namespace System {

class LoginManager : public QObject {
    Q_OBJECT

public:
    // The machine sleeps when all copies of it are closed, or after some 5 s.
    using Delay = QDBusUnixFileDescriptor;

    // Without a login manager nothing happens.
    LoginManager(
        std::function<void(Delay delay)> fallAsleep,
        std::function<void()> wakeUp,
        std::function<void(bool isLocked)> lock
    );

private:
    Q_SLOT void prepareForSleep(bool isBefore);
    Q_SLOT void askWhetherLocked();
    void DelaySleep();

    std::function<void(Delay delay)> fallAsleep_;
    std::function<void()> wakeUp_;
    std::function<void(bool isLocked)> lock_;
    Delay delay_; // of the next sleep
};

} // namespace System
