#pragma once
// BusObject: an object of a service on the system's message bus.
//     const auto manager = New<BusObject>(service, path, interface);
//     const QVariantList answer = co_await manager->Call("GetClient");

#include "Platform/Foundation/Foundation.h"

#include <QtDBus/QDBusMessage>

namespace System {

FAILURE(BusFailure, Failure, "The service on the bus is missing or refuses.")

class BusObject : public QObject, public Object {
    Q_OBJECT

public:
    BusObject(QString service, QString path, QString interface);

    Event<QDBusMessage> Signalled;

    // Fail with BusFailure. The service may first ask the user, who takes any time: set a limit if you have
    // one.
    Task<QVariantList> Call(const QString& method, const QVariantList& arguments = {}) const;
    Task<QVariant> Get(QString property) const;
    Task<> Set(QString property, QVariant value) const;

private:
    Task<QVariantList> Send(const QString& interface, const QString& method, const QVariantList& arguments)
        const;
    Q_SLOT void receive(const QDBusMessage& signal) { Signalled.Raise(QDBusMessage(signal)); }

    QString service_;
    QString path_;
    QString interface_;
};

} // namespace System
