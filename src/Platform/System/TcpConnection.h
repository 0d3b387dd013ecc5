#pragma once
// TcpConnection: a connection that carries one line. It is closed when the last reference to it ends.

#include "LocalNetwork.h"

class QTcpSocket;

namespace System {

class TcpConnection : public Object {
public:
    explicit TcpConnection(QTcpSocket* socket); // takes it
    ~TcpConnection() override;

    // Both fail with SocketFailure, also after this time.
    static constexpr TimeSpan TimeLimit = 10s;

    // Connects, writes and closes.
    static Task<> SendAsync(
        Ref<LocalNetwork> network,
        QHostAddress host,
        int port,
        QByteArray data,
        CancellationToken cancellation
    );
    // Up to a line feed or the end of the stream.
    Task<QByteArray> ReadLineAsync(qsizetype mostBytes, CancellationToken cancellation);

    const QHostAddress RemoteAddress; // of one that was accepted

private:
    Task<> WaitUntilAsync(std::function<bool()> condition, CancellationToken cancellation);
    bool HasEnded() const;

    const std::unique_ptr<QTcpSocket, CloseSocket> socket_;
    Event<> changed_;
};

} // namespace System
