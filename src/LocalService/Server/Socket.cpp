#include "Socket.h"

#include "Exchange.h"
#include "State.h"

#include <QWebSocket>
#include <QWebSocketServer>

namespace LocalService {

static void Write(QWebSocket* socket, const QString& type, const Json& data) {
    const Json envelope = Fields({
        {"id", NewId()},
        {"type", type},
        {"source", "urn:pryx:source:local-service"},
        {"time", Clock::Now().ToText(DateTime::Form::RoundTrip)},
        {"specversion", "0.3"},
        {"datacontenttype", "application/json;charset=utf-8"},
        {"data", data},
    });
    socket->sendTextMessage(QString::fromUtf8(envelope.Write()));
}

Socket::Socket(Reader reader, quint16 port)
    : reader_(std::move(reader)),
      server_(std::make_unique<QWebSocketServer>("local-service", QWebSocketServer::NonSecureMode)) {
    server_->setSupportedSubprotocols({Protocol});
    if (!server_->listen(QHostAddress::LocalHost, port))
        server_->listen(QHostAddress::LocalHost);
    QObject::connect(server_.get(), &QWebSocketServer::newConnection, server_.get(), [this] {
        while (QWebSocket* socket = server_->nextPendingConnection())
            Accept(socket);
    });
}

Socket::~Socket() {
    for (QWebSocket* socket : callers_.keys()) {
        socket->disconnect(server_.get());
        delete socket;
    }
}

QUrl Socket::Url() const {
    return QUrl(QString("ws://127.0.0.1:%1").arg(server_->serverPort()));
}

void Socket::Add(const QString& type, Handler handler) {
    handlers_[type] = std::move(handler);
}

void Socket::Accept(QWebSocket* socket) {
    callers_.insert(socket, {});
    QObject::connect(
        socket,
        &QWebSocket::textMessageReceived,
        server_.get(),
        [this, socket](const QString& text) { Take(socket, text); }
    );
    QObject::connect(socket, &QWebSocket::disconnected, server_.get(), [this, socket] {
        callers_.remove(socket);
        socket->deleteLater();
    });
}

void Socket::Authenticate(QWebSocket* socket, const QString& accessToken) {
    constexpr int AuthenticationError = 4001;
    const Ref<Claims> caller = reader_(accessToken);
    if (caller) {
        callers_[socket] = caller;
        Write(socket, "urn:pryx:transport:edge:event:authenticated", Json::Object());
        return;
    }
    const Json reason = Fields({{"code", "access-token.invalid"}, {"description", "auth.invalidated"}});
    Write(socket, "urn:pryx:transport:edge:event:unauthenticated", reason);
    socket->close(QWebSocketProtocol::CloseCode(AuthenticationError));
}

void Socket::Take(QWebSocket* socket, const QString& text) {
    Json envelope;
    try {
        envelope = Json::Parse(text.toUtf8());
    } catch (const JsonFailure&) {
        envelope = {}; // has no type, and is rejected for it
    }
    const QString type = envelope[u"type"].ToText();
    if (type == "urn:pryx:event:edge:sdk:authentication") {
        Authenticate(socket, At(envelope, "data.accessToken").ToText());
        return;
    }
    const Ref<Claims> caller = callers_.value(socket);
    const char* status = type.isEmpty() ? "rejected.envelope-malformed"
        : !caller                       ? "rejected.envelope-subject-invalid"
                                        : "delivered.sync";
    if (caller && handlers_.contains(type)) {
        try {
            handlers_[type](*caller, envelope[u"data"]);
        } catch (const Refusal&) {
            status = "rejected.envelope-data-malformed";
        }
    }
    const Json received = Fields({{"eventId", envelope[u"id"]}, {"status", status}});
    Write(socket, "urn:pryx:transport:edge:event:received", received);
}

void Socket::Send(const QString& device, const QString& type, const Json& data) const {
    for (auto entry = callers_.begin(); entry != callers_.end(); ++entry)
        if (entry.value() && entry.value()->Device == device)
            Write(entry.key(), type, data);
}

void Socket::SendToAll(const QString& type, const Json& data) const {
    for (const QString& device : Devices())
        Send(device, type, data);
}

void Socket::Close(int code) const {
    for (QWebSocket* socket : callers_.keys())
        socket->close(QWebSocketProtocol::CloseCode(code));
}

std::vector<QString> Socket::Devices(const std::optional<QString>& profile) const {
    std::vector<QString> devices;
    for (const Ref<Claims>& caller : callers_)
        if (caller && (!profile || caller->Profile == profile) && !Contains(devices, caller->Device))
            devices.push_back(caller->Device);
    return devices;
}

void Socket::Renew(const Claims& claims) const {
    for (const Ref<Claims>& caller : callers_)
        if (caller && caller->Device == claims.Device)
            *caller = claims;
}

} // namespace LocalService
