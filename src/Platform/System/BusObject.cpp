/*
 * Speaks to one remote object on the system bus without blocking. Call, Get and Set all go through
 * Send, which turns the pending reply into a task. Signals take the other way: the constructor
 * subscribes to them, and the slot hands each on through Signalled.
 */
#include "BusObject.h"

#include <QCoreApplication>
#include <QDBusConnection>
#include <QDBusPendingCallWatcher>
#include <QDBusVariant>

namespace System {

static const QString properties = QStringLiteral("org.freedesktop.DBus.Properties");

BusObject::BusObject(QString service, QString path, QString interface)
    : service_(std::move(service)),
      path_(std::move(path)),
      interface_(std::move(interface)) {
    // The empty name stands for every signal of the interface. The slot takes the whole message,
    // so it fits whatever arguments they carry.
    QDBusConnection::systemBus().connect(service_, path_, interface_, {}, this, SLOT(receive(QDBusMessage)));
}

Task<QVariantList> BusObject::Call(const QString& method, const QVariantList& arguments) const {
    return Send(interface_, method, arguments);
}

Task<QVariant> BusObject::Get(QString property) const {
    const QVariantList answer = co_await Send(properties, "Get", {interface_, property});
    // An answer without arguments gives an invalid QVariant here, not a failure.
    co_return answer.value(0).value<QDBusVariant>().variant();
}

Task<> BusObject::Set(QString property, QVariant value) const {
    // The bus expects a variant as the third argument. A bare bool would go out as "ssb" where
    // "ssv" is wanted.
    co_await Send(properties, "Set", {interface_, property, QVariant::fromValue(QDBusVariant(value))});
}

Task<QVariantList> BusObject::Send(
    const QString& interface, const QString& method, const QVariantList& arguments
) const {
    QDBusMessage call = QDBusMessage::createMethodCall(service_, path_, interface, method);
    call.setArguments(arguments);
    const Completion<QVariantList> answered;
    // The largest int means no time limit; by default the call would fail while the user is still
    // being asked. The watcher belongs to the application and its handler does not use this
    // object, which may therefore go before the answer comes.
    auto* watcher = new QDBusPendingCallWatcher(
        QDBusConnection::systemBus().asyncCall(call, std::numeric_limits<int>::max()),
        QCoreApplication::instance()
    );
    QObject::connect(watcher, &QDBusPendingCallWatcher::finished, watcher, [watcher, answered] {
        watcher->deleteLater();
        const QDBusMessage answer = watcher->reply();
        if (answer.type() == QDBusMessage::ReplyMessage)
            answered.Set(answer.arguments());
        else
            answered.Fail(BusFailure(answer.errorName() + ": " + answer.errorMessage()));
    });
    return answered.Task();
}

} // namespace System

#include "moc_BusObject.cpp"
