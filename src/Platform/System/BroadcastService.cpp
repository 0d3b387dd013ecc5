/*
 * Sends datagrams to the local network from one socket and hears them on another, both bound to
 * this machine's address in network_. The sender is bound at the first message and kept, the
 * receiver whenever another port is asked for. What arrives goes from readyRead to Receive, which
 * raises an event for a neighbour's message or for a failure and drops the rest.
 */
#include "BroadcastService.h"

#include <QDeadlineTimer>
#include <QNetworkDatagram>
#include <QNetworkInterface>
#include <QNetworkProxy>
#include <QUdpSocket>

namespace System {

// Asking the system takes longer than all else that a datagram costs, and there may be a flood of them.
static const QList<QNetworkAddressEntry>& OwnAddresses() {
    static QList<QNetworkAddressEntry> addresses;
    static QDeadlineTimer fresh;
    // A new QDeadlineTimer has already expired, so the first call fills the list. A changed
    // address may go unnoticed for a second.
    if (fresh.hasExpired()) {
        addresses.clear();
        for (const QNetworkInterface& each : QNetworkInterface::allInterfaces())
            addresses += each.addressEntries();
        fresh.setRemainingTime(1s);
    }
    return addresses;
}

bool IsNeighbour(const QHostAddress& host) {
    return std::ranges::any_of(OwnAddresses(), [&](const QNetworkAddressEntry& own) {
        return own.prefixLength() > 0 && host.isInSubnet(own.ip(), own.prefixLength());
    });
}

BroadcastService::BroadcastService(Ref<LocalNetwork> network) : network_(std::move(network)) {
    REQUIRE(network_);
}

BroadcastService::~BroadcastService() = default;

BroadcastService::Socket BroadcastService::Bind(const QHostAddress& address, int port) {
    Socket socket(new QUdpSocket);
    socket->setProxy(QNetworkProxy::NoProxy);
    if (!socket->bind(address, CheckedPort(port), QUdpSocket::DontShareAddress))
        throw SocketFailure(socket->errorString());
    return socket;
}

Task<> BroadcastService::SendAsync(int port, QByteArray data) {
    if (!sender_)
        sender_ = Bind(network_->Own, 0);
    if (sender_->writeDatagram(data, network_->Everybody, CheckedPort(port)) < 0)
        throw SocketFailure(sender_->errorString());
    // Nothing is awaited, but this makes the function a coroutine, so what is thrown above fails
    // the task.
    co_return;
}

Task<> BroadcastService::ListenAsync(int port) {
    if (receiver_ && receiver_->localPort() == port)
        co_return;
    // The old socket goes first: if Bind throws, nothing is listened to any more.
    StopListening();
    receiver_ = Bind(network_->Own, port);
    const auto receive = Guarded("Unable to receive a broadcast", [this] { Receive(); });
    QObject::connect(receiver_.get(), &QUdpSocket::readyRead, receive);
}

void BroadcastService::StopListening() {
    receiver_.reset();
}

// One for each turn of the event loop, so that a flood cannot hold it.
void BroadcastService::Receive() {
    // A handler may drop the last reference to this service. It may also stop the listening, so
    // receiver_ is not touched once a message is raised.
    const Ref alive(this);
    try {
        const QNetworkDatagram datagram = receiver_->receiveDatagram();
        if (!datagram.isValid())
            throw SocketFailure(receiver_->errorString());
        if (IsNeighbour(datagram.senderAddress()))
            MessageReceived.Raise({datagram.senderAddress(), datagram.data()});
    } catch (const Failure&) {
        MessageReceiveFailed.Raise({Caught::Current()});
    }
}

} // namespace System
