#pragma once
// LocalNetwork: where this device listens for its neighbours, and where it calls them all.

#include "Platform/Foundation/Foundation.h"

#include <QHostAddress>

namespace System {

FAILURE(SocketFailure, Failure, "The local network cannot be used.", GeneralCode, IsTransient = true)

struct LocalNetwork : Object {
    LocalNetwork() = default;
    // Confined to addresses of this machine, as for development and tests.
    LocalNetwork(const QHostAddress& own, const QHostAddress& everybody) : Own(own), Everybody(everybody) {}

    QHostAddress Own = QHostAddress::AnyIPv4; // only IPv4 has broadcasts
    QHostAddress Everybody = QHostAddress::Broadcast;
};

inline quint16 CheckedPort(int port) {
    if (!std::in_range<quint16>(port))
        throw SocketFailure(QString("%1 is no port.").arg(port));
    return quint16(port);
}

// A socket may end while one of its own signals is running. It is closed at once all the same.
struct CloseSocket {
    void operator()(auto* socket) const {
        QObject::disconnect(socket, nullptr, nullptr, nullptr);
        socket->close();
        socket->deleteLater();
    }
};

} // namespace System
