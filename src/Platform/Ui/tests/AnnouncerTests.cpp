#include "Platform/Testing/Bus.h"
#include "Platform/Testing/Child.h"
#include "Platform/Testing/XServer.h"
#include "Platform/Ui/Announcer.h"

#include <QtDBus/QDBusMessage>
#include <QtDBus/QDBusVariant>
#include <QTemporaryDir>
#include <QWindow>

namespace Ui {

using namespace Testing;

TEST(Child, DISABLED_Announces) {
    QWindow window;
    window.show();
    window.requestActivate();
    for (;;) { // until somebody has heard it
        Announcer::Instance().Say("Added to your list");
        RunToEnd(Delay(50ms));
    }
}

namespace {
QString Ask(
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

// Notes the names of what appears, as a screen reader reads them out.
class ScreenReader : public QObject {
    Q_OBJECT

public:
    explicit ScreenReader(const QString& address) : bus_(QDBusConnection::connectToBus(address, "reader")) {
        bus_.connect({}, {}, "org.a11y.atspi.Event.Object", "StateChanged", this, SLOT(hear(QDBusMessage)));
        const QVariantList appearance{"object:state-changed:showing", QStringList(), ""};
        const QString registry = "org.a11y.atspi.Registry";
        Ask(bus_, registry, "/org/a11y/atspi/registry", registry, "RegisterEvent", appearance);
    }
    ~ScreenReader() override { QDBusConnection::disconnectFromBus("reader"); }

    Q_SLOT void hear(const QDBusMessage& event) {
        const QVariantList name{"org.a11y.atspi.Accessible", "Name"};
        if (event.arguments()[0] == "showing" && event.arguments()[1] == 1)
            Heard += Ask(bus_, event.service(), event.path(), "org.freedesktop.DBus.Properties", "Get", name);
    }

    QStringList Heard;

private:
    QDBusConnection bus_;
};
} // namespace

TEST(Announcer, AScreenReaderHearsWhatIsAnnounced) {
    const Bus bus;
    const XServer server;
    const QTemporaryDir folder;
    QProcess accessibility;
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.insert("XDG_RUNTIME_DIR", folder.path());
    accessibility.setProcessEnvironment(environment);
    accessibility.start("/usr/libexec/at-spi-bus-launcher", {"--launch-immediately"});
    accessibility.waitForStarted();
    qputenv("QT_LINUX_ACCESSIBILITY_ALWAYS_ON", "1");
    const Child child(folder.path(), "Announces");
    const char* const desktop = "org.a11y.Bus";
    const ScreenReader reader(Ask(bus.Connection(), desktop, "/org/a11y/bus", desktop, "GetAddress"));
    for (int i = 0; i < 500 && !reader.Heard.contains("Added to your list"); ++i)
        RunToEnd(Delay(10ms));
    EXPECT_TRUE(reader.Heard.contains("Added to your list")) << reader.Heard.join(u'|').toStdString();
    accessibility.terminate(); // and its bus with it
    accessibility.waitForFinished();
    qunsetenv("QT_LINUX_ACCESSIBILITY_ALWAYS_ON");
}

} // namespace Ui

#include "AnnouncerTests.moc"
