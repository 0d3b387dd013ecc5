/*
 * Listens on this machine's own address in the local network and hands waiting sockets to the
 * handlers of ConnectionReceived as TcpConnection. The listener is all the state there is:
 * StartAsync makes it, Stop drops it, and afterwards it can be started again.
 */
#include "TcpConnectionProvider.h"

#include <QNetworkProxy>
#include <QTcpServer>

namespace System {

TcpConnectionProvider::TcpConnectionProvider(Ref<LocalNetwork> network, int port)
    : network_(std::move(network)),
      port_(port) {
    REQUIRE(network_);
}

TcpConnectionProvider::~TcpConnectionProvider() = default;

Task<> TcpConnectionProvider::StartAsync() {
    if (listener_)
        co_return;
    decltype(listener_) listener(new QTcpServer);
    listener->setProxy(QNetworkProxy::NoProxy);
    if (!listener->listen(network_->Own, CheckedPort(port_)))
        throw SocketFailure(listener->errorString());
    // Kept only once it listens, so a failed start leaves the provider stopped and may be tried
    // again.
    listener_ = std::move(listener);
    // Queued: the listener then rests when its queue is full, and a flood cannot hold the event loop.
    const auto accept = Guarded("Unable to accept a connection", [weak = Weak(this)] {
        if (const auto self = weak.Lock())
            self->Accept();
    });
    QObject::connect(
        listener_.get(),
        &QTcpServer::pendingConnectionAvailable,
        listener_.get(),
        accept,
        Qt::QueuedConnection
    );
}

void TcpConnectionProvider::Stop() {
    listener_.reset();
}

void TcpConnectionProvider::Accept() {
    // Without a listener or a waiting socket there is nothing to tell.
    if (QTcpSocket* socket = listener_ ? listener_->nextPendingConnection() : nullptr)
        ConnectionReceived.Raise({New<TcpConnection>(socket)});
}

} // namespace System
