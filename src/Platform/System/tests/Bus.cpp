/*
 * Starts a message bus for tests and plays desktop services on it. The constructor points both bus
 * variables at the new daemon, so programs started afterwards find the doubles that Serve has
 * registered. The doubles record requests or send signals, and the tests judge by these what a
 * program did.
 */
#include "Bus.h"

#include <fcntl.h>
#include <poll.h>
#include <QDBusMessage>
#include <unistd.h>

namespace System {

Bus::Bus() {
    // The daemon prints its address when it can be reached, so the next line also waits until
    // clients may connect.
    daemon_.start("dbus-daemon", {"--session", "--nofork", "--print-address"});
    daemon_.waitForReadyRead();
    const QByteArray address = daemon_.readLine().trimmed();
    qputenv("DBUS_SYSTEM_BUS_ADDRESS", address);
    qputenv("DBUS_SESSION_BUS_ADDRESS", address);
    QDBusConnection::connectToBus(QString::fromLatin1(address), "tests");
}

Bus::~Bus() {
    QDBusConnection::disconnectFromBus("tests");
    qunsetenv("DBUS_SYSTEM_BUS_ADDRESS");
    qunsetenv("DBUS_SESSION_BUS_ADDRESS");
    daemon_.kill();
    daemon_.waitForFinished();
}

void Bus::Serve(const QString& service, const QString& path, QObject* object) {
    const auto all = QDBusConnection::ExportAllSlots | QDBusConnection::ExportAllSignals |
        QDBusConnection::ExportAllProperties;
    // The object comes before the name: whoever sees the service appear can call it at once.
    Connection().registerObject(path, object, all);
    Connection().registerService(service);
}

LoginManagerDouble::~LoginManagerDouble() {
    close(delay_);
}

QDBusUnixFileDescriptor LoginManagerDouble::Inhibit(QString what, QString who, QString why, QString mode) {
    Requests += QStringList{what, who, why, mode}.join(u'|');
    int ends[2] = {};
    if (pipe2(ends, O_CLOEXEC) < 0)
        return {};
    // The read end stays here, and that of an earlier request is closed. Nothing is ever written;
    // only the closing of the other end counts.
    close(std::exchange(delay_, ends[0]));
    const QDBusUnixFileDescriptor theirs(ends[1]);
    // QDBusUnixFileDescriptor holds a duplicate. With this one left open the pipe would never hang
    // up, and the delay would seem to last forever.
    close(ends[1]);
    return theirs;
}

bool LoginManagerDouble::IsDelayed() const {
    // A timeout of 0 only looks and does not wait. POLLHUP is reported without being asked for.
    pollfd end{.fd = delay_, .events = POLLIN, .revents = 0};
    poll(&end, 1, 0);
    return !(end.revents & POLLHUP); // all have closed theirs
}

void NetworkManagerDouble::Change(const QDBusConnection& bus, uint state) {
    State = state;
    Connectivity = state == 70 ? 4 : 1;
    QDBusMessage changed = QDBusMessage::createSignal(
        "/org/freedesktop/NetworkManager", "org.freedesktop.DBus.Properties", "PropertiesChanged"
    );
    const QVariantMap properties{{"State", State}, {"Connectivity", Connectivity}};
    changed.setArguments({"org.freedesktop.NetworkManager", properties, QStringList()});
    bus.send(changed);
}

} // namespace System

#include "moc_Bus.cpp"
