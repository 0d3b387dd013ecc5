#pragma once
// LoginManager: tells before the machine sleeps, which then waits for us, and after it woke up.

#include <functional>
#include <QDBusUnixFileDescriptor>
#include <QObject>

namespace System {

class LoginManager : public QObject {
    Q_OBJECT

public:
    // Fall asleep is given what to call when the machine may go on. Without a login manager nothing happens.
    using Done = std::function<void()>;
    LoginManager(std::function<void(Done done)> fallAsleep, std::function<void()> wakeUp);

private:
    Q_SLOT void prepareForSleep(bool isBefore);
    void DelaySleep();

    std::function<void(Done done)> fallAsleep_;
    std::function<void()> wakeUp_;
    QDBusUnixFileDescriptor delay_; // the machine sleeps when all copies of it are closed
};

} // namespace System
