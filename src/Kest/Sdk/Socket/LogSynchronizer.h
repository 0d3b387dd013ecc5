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

    const ServiceEndpoint* FindEndpoint(const QString& region) const; // null where there is none

    // At the address of the region, or else of the token's own.
    Task<> OpenConnectionAsync(Ref<AccessToken> accessToken, QString region, CancellationToken cancellation);

    Task<> SendSocketMessageAsync(Ref<SocketMessage> message, CancellationToken cancellation);

    // The data of the next message of this kind. Others are skipped, unless it has to be the very next one.
    template <class Data>
    Task<Ref<Data>> WaitForEventAsync(
        bool expectAsNextEvent, CancellationToken cancellation, TimeSpan limit = Forever
    ) {
        const auto isWanted = [](const SocketMessage& message) { return bool(message.Data.As<Data>()); };
        const auto wanted = co_await WaitForMessageAsync(isWanted, expectAsNextEvent, cancellation, limit);
        co_return wanted->Data.template As<Data>();
    }

    bool IsDisposed() const { return !webSocket_; }
    void Dispose(ConnectionClosedReason reason); // raises nothing

    Event<SocketMessage> ServerMessageReceived;                // frames that cannot be read are left out
    Event<ConnectionTerminatedEventArgs> ConnectionTerminated; // by the service or the network

private:
    QUrl FindAddress(const QString& region) const;
    QStringList SupportedProtocolNames() const;
    Task<Ref<SocketMessage>> WaitForMessageAsync(
        bool (*isWanted)(const SocketMessage& message),
        bool expectAsNextEvent,
        CancellationToken cancellation,
        TimeSpan limit
    );
    void Receive(const QByteArray& content);
    void End(int code);

    Ref<System::IWebSocket> webSocket_; // absent when it has ended
    Ref<LogSynchronizerConfiguration> configuration_;
    SocketMessageTypes types_;
};

} // namespace Kest::Sdk::Socket
