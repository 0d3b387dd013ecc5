#include "LoginManager.h"

#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusPendingCallWatcher>
#include <QDBusPendingReply>

namespace System {

static const QString service = QStringLiteral("org.freedesktop.login1");
static const QString path = QStringLiteral("/org/freedesktop/login1");
static const QString manager = QStringLiteral("org.freedesktop.login1.Manager");

LoginManager::LoginManager(std::function<void(Delay delay)> fallAsleep, std::function<void()> wakeUp)
    : fallAsleep_(std::move(fallAsleep)),
      wakeUp_(std::move(wakeUp)) {
    QDBusConnection::systemBus().connect(
        service, path, manager, "PrepareForSleep", this, SLOT(prepareForSleep(bool))
    );
    DelaySleep();
}

void LoginManager::DelaySleep() {
    QDBusMessage call = QDBusMessage::createMethodCall(service, path, manager, "Inhibit");
    call.setArguments({"sleep", "QuillonPlus", "Saves where you are", "delay"});
    auto* answered = new QDBusPendingCallWatcher(QDBusConnection::systemBus().asyncCall(call), this);
    connect(answered, &QDBusPendingCallWatcher::finished, this, [this, answered] {
        if (const QDBusPendingReply<Delay> delay = *answered; !delay.isError())
            delay_ = delay.value();
        answered->deleteLater();
    });
}

void LoginManager::prepareForSleep(bool isBefore) {
    if (isBefore) {
        fallAsleep_(std::exchange(delay_, {}));
    } else {
        DelaySleep();
        wakeUp_();
    }
}

} // namespace System

#include "moc_LoginManager.cpp"
