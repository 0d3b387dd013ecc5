#pragma once
// IBroadcastService: datagrams from and to everybody on the local network.

#include "LocalNetwork.h"

class QUdpSocket;

namespace System {

struct BroadcastMessageEventArgs {
    QHostAddress Sender;
    QByteArray Data;
};

struct BroadcastMessageErrorEventArgs {
    Caught Error;
};

// In a subnet of this machine. Others can only be reached by routers, which pass no broadcasts on.
bool IsNeighbour(const QHostAddress& host);

class IBroadcastService {
public:
    virtual ~IBroadcastService() = default;

    Event<BroadcastMessageEventArgs> MessageReceived;
    Event<BroadcastMessageErrorEventArgs> MessageReceiveFailed; // the listening goes on

    // Both fail with SocketFailure.
    virtual Task<> SendAsync(int port, QByteArray data) = 0;
    virtual Task<> ListenAsync(int port) = 0; // in place of the port before
    virtual void StopListening() = 0;
};

class BroadcastService : public Object, public IBroadcastService {
public:
    explicit BroadcastService(Ref<LocalNetwork> network);
    ~BroadcastService() override;

    Task<> SendAsync(int port, QByteArray data) override;
    Task<> ListenAsync(int port) override;
    void StopListening() override;

private:
    using Socket = std::unique_ptr<QUdpSocket, CloseSocket>;

    static Socket Bind(const QHostAddress& address, int port);
    void Receive();

    const Ref<LocalNetwork> network_;
    Socket sender_;
    Socket receiver_;
};

} // namespace System
