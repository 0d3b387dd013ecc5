#include "Bus.h"

#include <fcntl.h>
#include <poll.h>
#include <QtDBus/QDBusMessage>
#include <QtDBus/QDBusMetaType>
#include <QtDBus/QDBusObjectPath>
#include <QtDBus/QDBusVariant>
#include <unistd.h>

namespace Testing {

Bus::Bus() {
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
    Connection().registerObject(path, object, all);
    Connection().registerService(service);
}

void Bus::Serve(const QString& service, QDBusVirtualObject& objects) {
    const QString path = u'/' + QString(service).replace(u'.', u'/');
    Connection().registerVirtualObject(path, &objects, QDBusConnection::SubPath);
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
    close(std::exchange(delay_, ends[0]));
    const QDBusUnixFileDescriptor theirs(ends[1]);
    close(ends[1]);
    return theirs;
}

bool LoginManagerDouble::IsDelayed() const {
    pollfd end{.fd = delay_, .events = POLLIN, .revents = 0};
    poll(&end, 1, 0);
    return !(end.revents & POLLHUP); // all have closed theirs
}

static void TellChange(
    const QDBusConnection& bus, const QString& path, const QString& interface, const QVariantMap& properties
) {
    QDBusMessage changed =
        QDBusMessage::createSignal(path, "org.freedesktop.DBus.Properties", "PropertiesChanged");
    changed.setArguments({interface, properties, QStringList()});
    bus.send(changed);
}

void SessionDouble::TellChange(const QDBusConnection& bus) const {
    Testing::TellChange(
        bus,
        "/org/freedesktop/login1/session/_32",
        "org.freedesktop.login1.Session",
        {{"LockedHint", IsLocked}, {"Active", IsActive}}
    );
}

void NetworkManagerDouble::TellChange(const QDBusConnection& bus) const {
    Testing::TellChange(
        bus,
        "/org/freedesktop/NetworkManager",
        "org.freedesktop.NetworkManager",
        {{"State", State}, {"Connectivity", Connectivity}}
    );
}

ModemManagerDouble::ModemManagerDouble() {
    qDBusRegisterMetaType<QMap<QString, QVariantMap>>();
    qDBusRegisterMetaType<Objects>();
}

ModemManagerDouble::Objects ModemManagerDouble::GetManagedObjects() {
    const auto modem = [](int state, uint kinds) {
        const QVariantMap properties{{"State", state}, {"AccessTechnologies", kinds}};
        return QMap<QString, QVariantMap>{{"org.freedesktop.ModemManager1.Modem", properties}};
    };
    const QString path = "/org/freedesktop/ModemManager1/Modem/";
    return {
        {QDBusObjectPath(path + '0'), modem(3, 0)},
        {QDBusObjectPath(path + '1'), modem(11, Kinds.takeFirst())},
    };
}

bool GeoClueDouble::handleMessage(const QDBusMessage& call, const QDBusConnection& bus) {
    const QString path = "/org/freedesktop/GeoClue2";
    const auto answer = [&](const QVariantList& arguments) { bus.send(call.createReply(arguments)); };
    const auto objectAt = [&](const QString& name) {
        return QVariant::fromValue(QDBusObjectPath(path + name));
    };
    Calls += call.member();
    if (call.member() == "GetClient") {
        answer({objectAt("/Client/1")});
    } else if (call.member() == "Get") {
        const double degrees = call.arguments()[1] == "Latitude" ? Latitude : 13.25;
        answer({QVariant::fromValue(QDBusVariant(degrees))});
    } else if (call.member() != "Start") {
        answer({});
    } else if (Manner == Manner::Refusing) {
        bus.send(call.createErrorReply(QDBusError::AccessDenied, "The user does not want it"));
    } else if (Manner == Manner::Helpful) {
        answer({});
        QDBusMessage updated =
            QDBusMessage::createSignal(call.path(), "org.freedesktop.GeoClue2.Client", "LocationUpdated");
        updated.setArguments({objectAt(""), objectAt("/Location/1")});
        bus.send(updated);
    }
    return true;
}

static const QString transaction = "/org/freedesktop/PackageKit/1";

static void Tell(const QDBusConnection& bus, const QString& what, const QVariantList& arguments) {
    const QString interface = "org.freedesktop.PackageKit.Transaction";
    QDBusMessage signal = QDBusMessage::createSignal(transaction, interface, what);
    signal.setArguments(arguments);
    bus.send(signal);
}

bool PackageKitDouble::handleMessage(const QDBusMessage& call, const QDBusConnection& bus) {
    if (call.member() == "CreateTransaction") {
        bus.send(call.createReply(QVariant::fromValue(QDBusObjectPath(transaction))));
    } else if (call.member() == "Get" && Manner == Manner::Silent) {
        bus.send(call.createErrorReply(QDBusError::UnknownObject, "There is no such transaction"));
    } else if (call.member() == "Get") {
        bus.send(call.createReply(QVariant::fromValue(QDBusVariant(40U))));
    } else if (call.member() == "UpdatePackages" && Manner == Manner::Refusing) {
        bus.send(call.createErrorReply(QDBusError::AccessDenied, "The password was wrong"));
    } else {
        bus.send(call.createReply());
    }
    if (call.member() == "RefreshCache") {
        Known = Updates;
        Finish(bus, 1);
    }
    if (call.member() == "GetUpdates") {
        for (const QString& update : Known)
            Tell(bus, "Package", {8U, update, "A summary"});
        Finish(bus, Search);
    }
    if (call.member() == "UpdatePackages")
        Installed = call.arguments()[1].toStringList();
    return true;
}

void PackageKitDouble::Finish(const QDBusConnection& bus, uint exit) {
    Tell(bus, "Finished", {exit, 100U});
}

} // namespace Testing

#include "moc_Bus.cpp"
