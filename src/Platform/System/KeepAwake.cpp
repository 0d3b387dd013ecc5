#include "Desktop.h"
#include "X11.h"

#include <QCoreApplication>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusPendingCallWatcher>
#include <QDBusPendingReply>

namespace System {

namespace {
// The screen saver answers a request with a number, by which it is taken back.
class AwakeRequest final : public Object {
public:
    explicit AwakeRequest(const QString& reason)
        : answer_(Call("Inhibit", {QStringLiteral("QuillonPlus"), reason})) {
        X11::SuspendScreenSaver(true);
    }

    // Without a bus there will be no answer. With one, the program may end first: then the screen saver sees
    // our connection close.
    ~AwakeRequest() override {
        X11::SuspendScreenSaver(false);
        auto* application = QCoreApplication::instance();
        if (!application || answer_.isError())
            return;
        auto* answered = new QDBusPendingCallWatcher(answer_, application);
        QObject::connect(answered, &QDBusPendingCallWatcher::finished, answered, [answered] {
            if (const QDBusPendingReply<uint> number = *answered; !number.isError())
                Call("UnInhibit", {number.value()});
            answered->deleteLater();
        });
    }

private:
    static QDBusPendingCall Call(const char* method, const QVariantList& arguments) {
        const QString name = QStringLiteral("org.freedesktop.ScreenSaver");
        QDBusMessage call =
            QDBusMessage::createMethodCall(name, "/org/freedesktop/ScreenSaver", name, method);
        call.setArguments(arguments);
        return QDBusConnection::sessionBus().asyncCall(call);
    }

    QDBusPendingCall answer_;
};

class KeepAwake final : public Object, public IKeepAwake {
public:
    AnyRef Request(const QString& reason) override { return New<AwakeRequest>(reason); }
};
} // namespace

Ref<IKeepAwake> MakeKeepAwake() {
    return New<KeepAwake>();
}

} // namespace System
