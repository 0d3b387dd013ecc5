#include "Desktop.h"

#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusPendingCallWatcher>
#include <QDBusPendingReply>
#include <QGuiApplication>
#include <QLibrary>

namespace System {

namespace {
// An X server blanks the display by itself where no desktop's screen saver does: after ten minutes without a
// key. It counts our requests, and forgets them with our connection.
void SuspendServersSaver(bool isSuspended) {
    const auto* application = qobject_cast<QGuiApplication*>(QCoreApplication::instance());
    const auto* x11 =
        application ? application->nativeInterface<QNativeInterface::QX11Application>() : nullptr;
    Display* display = x11 ? x11->display() : nullptr;
    if (!display)
        return;
    static QLibrary library("Xss", 1);
    static const auto suspend =
        reinterpret_cast<void (*)(Display*, int)>(library.resolve("XScreenSaverSuspend"));
    static const auto flush = reinterpret_cast<int (*)(Display*)>(library.resolve("XFlush"));
    if (!suspend || !flush)
        return;
    suspend(display, isSuspended);
    flush(display);
}

// The screen saver answers a request with a number, by which it is taken back.
class AwakeRequest final : public Object {
public:
    explicit AwakeRequest(const QString& reason)
        : answer_(Call("Inhibit", {QStringLiteral("QuillonPlus"), reason})) {
        SuspendServersSaver(true);
    }

    // Without a bus there will be no answer. With one, the program may end first: then the screen saver sees
    // our connection close.
    ~AwakeRequest() override {
        SuspendServersSaver(false);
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
