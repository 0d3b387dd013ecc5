#pragma once
// Socket: the event socket. A device authenticates with its access token, then both sides send events.
//     server->Socket.Add("urn:pryx:event:tandro:group:join", [&](const Claims& caller, const Json& data) { … });
//     server->Socket.Send(device, "urn:pryx:event:edge:sdk:reconnect", Fields({{"region", "local"}}));

#include "Tokens.h"

#include <memory>
#include <QUrl>

class QWebSocket;
class QWebSocketServer;

namespace LocalService {

class Socket {
public:
    using Reader = std::function<Ref<Claims>(const QString& accessToken)>; // absent when it is refused
    using Handler = std::function<void(const Claims& caller, const Json& data)>;

    static constexpr const char* Protocol = "pryx.event.json";

    explicit Socket(Reader reader, quint16 port = 0); // on another one where that is taken
    ~Socket();

    QUrl Url() const;
    void Add(const QString& type, Handler handler); // of an event that devices send

    void Send(const QString& device, const QString& type, const Json& data) const;
    void SendToAll(const QString& type, const Json& data) const;
    void Close(int code) const;                                                     // all connections
    std::vector<QString> Devices(const std::optional<QString>& profile = {}) const; // on which it is watching

    // The device has a new access token: its connection now speaks for the user whom the token names.
    void Renew(const Claims& claims) const;

private:
    void Accept(QWebSocket* socket);
    void Take(QWebSocket* socket, const QString& text);
    void Authenticate(QWebSocket* socket, const QString& accessToken);

    Reader reader_;
    std::unique_ptr<QWebSocketServer> server_;
    QHash<QWebSocket*, Ref<Claims>> callers_; // absent until the device has authenticated
    QHash<QString, Handler> handlers_;
};

} // namespace LocalService
