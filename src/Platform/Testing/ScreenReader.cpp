#include "ScreenReader.h"

#include <QtDBus/QDBusMessage>
#include <QtDBus/QDBusVariant>

namespace Testing {

static const char* const always = "QT_LINUX_ACCESSIBILITY_ALWAYS_ON";

static QDBusConnection Reader() {
    return QDBusConnection("reader");
}

static QString Ask(
    const QDBusConnection& bus,
    const QString& service,
    const QString& path,
    const QString& interface,
    const QString& method,
    const QVariantList& arguments = {}
) {
    QDBusMessage call = QDBusMessage::createMethodCall(service, path, interface, method);
    call.setArguments(arguments);
    const QVariant answer = bus.call(call).arguments().value(0);
    return answer.canConvert<QDBusVariant>() ? answer.value<QDBusVariant>().variant().toString()
                                             : answer.toString();
}

ScreenReader::ScreenReader(const Bus& desktop) {
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.insert("XDG_RUNTIME_DIR", folder_.path());
    accessibility_.setProcessEnvironment(environment);
    accessibility_.start("/usr/libexec/at-spi-bus-launcher", {"--launch-immediately"});
    accessibility_.waitForStarted();
    qputenv(always, "1");

    const QString launcher = "org.a11y.Bus";
    QDBusConnection::connectToBus(
        Ask(desktop.Connection(), launcher, "/org/a11y/bus", launcher, "GetAddress"), "reader"
    );
    Reader().connect({}, {}, "org.a11y.atspi.Event.Object", "StateChanged", this, SLOT(Hear(QDBusMessage)));
    const QString registry = "org.a11y.atspi.Registry";
    for (const QString event : {"object:state-changed:showing", "object:state-changed:focused"})
        Ask(Reader(),
            registry,
            "/org/a11y/atspi/registry",
            registry,
            "RegisterEvent",
            {event, QStringList(), ""});
}

ScreenReader::~ScreenReader() {
    QDBusConnection::disconnectFromBus("reader");
    qunsetenv(always);
    accessibility_.terminate(); // and its bus with it
    accessibility_.waitForFinished();
}

void ScreenReader::Hear(const QDBusMessage& event) {
    const QVariant state = event.arguments().value(0);
    const QVariantList name{"org.a11y.atspi.Accessible", "Name"};
    if ((state == "showing" || state == "focused") && event.arguments().value(1) == 1)
        Heard += Ask(Reader(), event.service(), event.path(), "org.freedesktop.DBus.Properties", "Get", name);
}

bool ScreenReader::Hears(const QString& name) const {
    for (const QDeadlineTimer patience(30s); !Heard.contains(name) && !patience.hasExpired();)
        RunToEnd(Delay(10ms));
    return Heard.contains(name);
}

} // namespace Testing

#include "moc_ScreenReader.cpp"
