#pragma once
// LogSynchronizer: one connection of the event socket, from its opening to its end.

#include "Kest/Sdk/Configuration/SectionConfigurations.h"
#include "Kest/Sdk/Token/AccessTokenProvider.h"
#include "Platform/System/WebSocket.h"
#include "SocketExceptions.h"
#include "SocketMessage.h"

namespace Kest::Sdk::Socket {

using Services::Socket::ConnectionClosedReason;

struct ConnectionTerminatedEventArgs {
    ConnectionClosedReason Reason;
};

class LogSynchronizer : public Object {
public:
    LogSynchronizer(
        Ref<System::IWebSocket> webSocket,
        Ref<LogSynchronizerConfiguration> configuration,
        SocketMessageTypes types
    );

    // At the address of the region, or else of the token's own.
    Task<> OpenConnectionAsync(Ref<AccessToken> accessToken, QString region, CancellationToken cancellation);

    Task<> SendSocketMessageAsync(Ref<SocketMessage> message, CancellationToken cancellation);
    Task<Ref<SocketMessage>> NextMessageAsync(CancellationToken cancellation, TimeSpan limit);

    bool IsDisposed() const { return !webSocket_; }
    void Dispose(ConnectionClosedReason reason); // raises nothing

    Event<SocketMessage> ServerMessageReceived;                // frames that cannot be read are left out
    Event<ConnectionTerminatedEventArgs> ConnectionTerminated; // by the service or the network

private:
    QUrl FindAddress(const QString& region) const;
    QStringList SupportedProtocolNames() const;
    void Receive(const QByteArray& content);
    void End(int code);

    Ref<System::IWebSocket> webSocket_; // absent when it has ended
    Ref<LogSynchronizerConfiguration> configuration_;
    SocketMessageTypes types_;
};

} // namespace Kest::Sdk::Socket
