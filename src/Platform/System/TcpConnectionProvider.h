/*
 * Separates what users need, a start, a stop and an event, from the class that owns the listening
 * socket.
 */
#pragma once
// ITcpConnectionProvider: accepts connections on one port. One that no handler keeps is closed.

#include "TcpConnection.h"

class QTcpServer;

namespace System {

struct TcpConnectionReceivedEventArgs {
    // A handler that wants to read later has to copy this reference.
    Ref<TcpConnection> Socket;
};

class ITcpConnectionProvider {
public:
    virtual ~ITcpConnectionProvider() = default;

    Event<TcpConnectionReceivedEventArgs> ConnectionReceived;

    virtual bool IsRunning() const = 0;
    virtual Task<> StartAsync() = 0; // fails with SocketFailure
    // Connections already handed out stay open, because they no longer belong to the listener.
    virtual void Stop() = 0;
};

class TcpConnectionProvider : public Object, public ITcpConnectionProvider {
public:
    TcpConnectionProvider(Ref<LocalNetwork> network, int port);
    ~TcpConnectionProvider() override;

    // There is a listener only between a successful start and Stop.
    bool IsRunning() const override { return bool(listener_); }
    Task<> StartAsync() override;
    void Stop() override;

private:
    void Accept();

    const Ref<LocalNetwork> network_;
    const int port_;
    std::unique_ptr<QTcpServer, CloseSocket> listener_;
};

} // namespace System
