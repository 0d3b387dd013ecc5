#pragma once
// WebSocket: whole messages both ways over one connection, which is opened once.
//     socket->MessageReceived.Connect(this, [this](SocketMessage& message) { Read(message.Content); });
//     const SocketAnswer answer = co_await socket->OpenAsync({.Url = url, .Protocols = {"json"}}, cancellation);

#include "HttpClient.h"

namespace System {

struct SocketRequest {
    QUrl Url; // ws or wss
    QStringList Protocols;
    HttpHeaders Headers;
    TimeSpan Limit = 30s;
};

struct SocketAnswer {
    int Status = 0;   // 101 when it is open; else what the server answered
    QString Protocol; // the one that the server chose
};

struct SocketMessage {
    QByteArray Content;
};

struct SocketClosed {
    int Code = 0;
    QString Reason;
};

class IWebSocket {
public:
    virtual ~IWebSocket() = default;

    virtual Task<SocketAnswer> OpenAsync(SocketRequest request, CancellationToken cancellation = {}) = 0;
    // Ends when the text is handed over.
    virtual Task<> SendAsync(QString text, CancellationToken cancellation = {}) = 0;
    virtual void Close(int code = 1000, const QString& reason = {}) = 0; // Closed is not raised then

    Event<SocketMessage> MessageReceived;
    Event<SocketClosed> Closed; // by the other side or the network
};

Ref<IWebSocket> MakeWebSocket();

} // namespace System
