/*
 * Carries one line over a socket, as sender or as receiver, in coroutines that wait for the
 * socket's signals. Whatever it reports raises changed_, and WaitUntilAsync then checks its
 * condition again. Both directions go through that wait, so the end of the connection,
 * cancellation and the time limit are handled in one place.
 */
#include "TcpConnection.h"

#include <QNetworkProxy>
#include <QTcpSocket>

namespace System {

TcpConnection::TcpConnection(QTcpSocket* socket) : RemoteAddress(socket->peerAddress()), socket_(socket) {
    // A listener would delete its accepted socket along with itself, but from here on socket_ is
    // the only owner.
    socket->setParent(nullptr);
    socket->setReadBufferSize(1); // until somebody says how much is wanted
    // Waiters go on outside the socket's own functions, where they may close it.
    const auto tell = [weak = Weak(this)] {
        Post([weak] {
            if (const auto self = weak.Lock())
                self->changed_.Raise();
        });
    };
    QObject::connect(socket, &QTcpSocket::readyRead, tell);
    QObject::connect(socket, &QTcpSocket::bytesWritten, tell);
    QObject::connect(socket, &QTcpSocket::stateChanged, tell);
}

TcpConnection::~TcpConnection() {
    // Drops what is still unwritten, so SendAsync has to wait for its bytes before it returns.
    socket_->abort();
}

bool TcpConnection::HasEnded() const {
    return socket_->state() == QTcpSocket::UnconnectedState;
}

// Or until the connection has ended.
Task<> TcpConnection::WaitUntilAsync(std::function<bool()> condition, CancellationToken cancellation) {
    const Completion<> met;
    const auto check = [&] {
        if (HasEnded() || condition())
            met.Set();
    };
    const Connection checking = changed_.Connect(check);
    // The condition may hold already, and then no signal would come to tell.
    check();
    const auto waited = co_await Settle(Wait(met.Task(), cancellation, TimeLimit));
    if (waited.Failed<TimeoutFailure>())
        throw SocketFailure("The other side says nothing.");
    co_await waited.Work;
}

Task<> TcpConnection::SendAsync(
    Ref<LocalNetwork> network, QHostAddress host, int port, QByteArray data, CancellationToken cancellation
) {
    ThrowIfCancelled(cancellation);
    auto* socket = new QTcpSocket;
    const auto connection = New<TcpConnection>(socket);
    socket->setProxy(QNetworkProxy::NoProxy);
    if (!socket->bind(network->Own))
        throw SocketFailure(socket->errorString());
    socket->connectToHost(host, CheckedPort(port));
    qint64 unsent = data.size();
    // Declared after unsent and so destroyed before it: this cuts the slot that refers to unsent.
    const QObject counting;
    QObject::connect(socket, &QTcpSocket::bytesWritten, &counting, [&](qint64 count) { unsent -= count; });
    if (!connection->HasEnded())
        socket->write(data);
    co_await connection->WaitUntilAsync([&] { return unsent == 0; }, cancellation);
    // The wait also ends with the connection, so what is left over tells failure from success.
    if (unsent > 0)
        throw SocketFailure(socket->errorString());
}

Task<QByteArray> TcpConnection::ReadLineAsync(qsizetype mostBytes, CancellationToken cancellation) {
    // One byte more than allowed leaves room for the line feed and shows what is too long. With 4,
    // "abcd" and its line feed pass, while "abcde" ends the wait at 5 bytes and fails below.
    socket_->setReadBufferSize(mostBytes + 1);
    co_await WaitUntilAsync(
        [&] { return socket_->canReadLine() || socket_->bytesAvailable() > mostBytes; }, cancellation
    );
    QByteArray line = socket_->readLine();
    if (line.endsWith('\n'))
        line.chop(1);
    if (line.size() > mostBytes)
        throw SocketFailure("The line is too long.");
    co_return line;
}

} // namespace System
