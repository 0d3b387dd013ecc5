/*
 * Passes on what logind reports over the system bus as three callbacks: before sleep, after
 * waking, and whether the session is locked. The constructor subscribes and at once asks for a
 * lock that delays the next sleep. Each sleep hands that lock over, and each waking asks for a new
 * one. The bus calls are asynchronous, so answers come later through the event loop, and a failed
 * one changes nothing.
 */
#include "LoginManager.h"

#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusPendingCallWatcher>
#include <QDBusPendingReply>

namespace System {

static const QString service = QStringLiteral("org.freedesktop.login1");
static const QString path = QStringLiteral("/org/freedesktop/login1");
static const QString manager = QStringLiteral("org.freedesktop.login1.Manager");

static const QString session = QStringLiteral("org.freedesktop.login1.Session");
static const QString properties = QStringLiteral("org.freedesktop.DBus.Properties");

LoginManager::LoginManager(
    std::function<void(Delay delay)> fallAsleep,
    std::function<void()> wakeUp,
    std::function<void(bool isLocked)> lock
)
    : fallAsleep_(std::move(fallAsleep)),
      wakeUp_(std::move(wakeUp)),
      lock_(std::move(lock)) {
    QDBusConnection bus = QDBusConnection::systemBus();
    bus.connect(service, path, manager, "PrepareForSleep", this, SLOT(prepareForSleep(bool)));
    // The match on the first argument lets through only changes of the Session interface. The
    // signal is just a cue, as the slot asks for the values itself.
    bus.connect( // of any session: ours has another path than the one by which we may ask for it
        service,
        {},
        properties,
        "PropertiesChanged",
        {session},
        {},
        this,
        SLOT(askWhetherLocked())
    );
    DelaySleep();
}

// Some desktops lock by showing the greeter on another terminal, which only makes our session inactive. So
// does another user who takes over.
void LoginManager::askWhetherLocked() {
    QDBusMessage call = QDBusMessage::createMethodCall(service, path + "/session/auto", properties, "GetAll");
    call.setArguments({session});
    auto* answered = new QDBusPendingCallWatcher(QDBusConnection::systemBus().asyncCall(call), this);
    connect(answered, &QDBusPendingCallWatcher::finished, this, [this, answered] {
        // Without "Active" in the answer the session counts as active, so a missing property does
        // not lock. The callback runs on every good answer, even when nothing has changed.
        if (const QDBusPendingReply<QVariantMap> known = *answered; !known.isError())
            lock_(known.value()["LockedHint"].toBool() || !known.value().value("Active", true).toBool());
        answered->deleteLater();
    });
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
        // The exchange leaves no copy here, which would hold up the sleep until its time runs out.
        fallAsleep_(std::exchange(delay_, {}));
    } else {
        DelaySleep();
        wakeUp_();
    }
}

} // namespace System

#include "moc_LoginManager.cpp"
