#include "WebSocket.h"

#include "Certificates.h"
#include "Proxy.h"
#include "RequestHeaders.h"

#include <QRegularExpression>
#include <QSslConfiguration>
#include <QTimer>
#include <QWebSocket>
#include <QWebSocketHandshakeOptions>

namespace System {

namespace {
constexpr int LargestMessage = 1024 * 1024; // the other side could fill the memory

class WebSocket final : public Object, public IWebSocket {
public:
    WebSocket() {
        socket_->setMaxAllowedIncomingFrameSize(LargestMessage);
        socket_->setMaxAllowedIncomingMessageSize(LargestMessage);
        QObject::connect(socket_.get(), &QWebSocket::connected, OnThis(&WebSocket::BeOpen));
        QObject::connect(socket_.get(), &QWebSocket::aboutToClose, [this] { isAgreed_ = true; });
        QObject::connect(socket_.get(), &QWebSocket::disconnected, OnThis(&WebSocket::TellEnd));
        QObject::connect(
            socket_.get(),
            qOverload<QAbstractSocket::SocketError>(&QWebSocket::error),
            OnThis(&WebSocket::NotOpen)
        );
        QObject::connect(socket_.get(), &QWebSocket::pong, [this] { isAlive_ = true; });
        QObject::connect(socket_.get(), &QWebSocket::textMessageReceived, OnThis(&WebSocket::TellText));
        QObject::connect(socket_.get(), &QWebSocket::binaryMessageReceived, OnThis(&WebSocket::Tell));
    }

    ~WebSocket() override { socket_->disconnect(); }

    Task<SocketAnswer> OpenAsync(SocketRequest request, CancellationToken cancellation) override {
        if (std::exchange(isUsed_, true))
            throw InvalidOperation("A socket is opened once.");
        if (request.Url.scheme() != "ws" && request.Url.scheme() != "wss")
            throw ArgumentFailure("Url", "This is no address of a socket: " + request.Url.toString());
        ThrowIfCancelled(cancellation);
        QNetworkRequest translated(request.Url);
        AddHeaders(translated, request.Headers);
        QWebSocketHandshakeOptions options;
        options.setSubprotocols(request.Protocols);
        if (request.Url.scheme() == "wss" && !AdditionalAuthority().isEmpty()) {
            QSslConfiguration tls = socket_->sslConfiguration();
            tls.addCaCertificates(QSslCertificate::fromData(AdditionalAuthority()));
            socket_->setSslConfiguration(tls);
        }
        socket_->setProxy(SocketProxy(co_await Wait(FindProxyAsync(request.Url), cancellation)));
        socket_->open(translated, options);
        socket_->setReadBufferSize(LargestMessage); // of the connection, which there is only now
        HurryLater();
        const auto answered = co_await Settle(Wait(answer_.Task(), cancellation, request.Limit));
        if (!isOpen_) {
            next_ = {};
            socket_->abort();
        }
        co_return co_await answered.Work;
    }

    Task<> SendAsync(QString text, CancellationToken cancellation) override {
        ThrowIfCancelled(cancellation);
        if (!isOpen_)
            throw NetworkFailure("The socket is not open.");
        socket_->sendTextMessage(text);
        co_return;
    }

    void Close(int code, const QString& reason) override {
        if (std::exchange(isOpen_, false))
            socket_->close(QWebSocketProtocol::CloseCode(code), reason);
    }

private:
    // Handlers may drop the last reference: the member function holds one while it runs.
    template <class... Args>
    std::function<void(std::remove_cvref_t<Args>...)> OnThis(void (WebSocket::*member)(Args...)) {
        return Guarded("A message of a socket failed", [this, member](std::remove_cvref_t<Args>... args) {
            const AnyRef self(this);
            (this->*member)(args...);
        });
    }

    // Qt tries one address of the host after the other, and waits 30 s for each. Where IPv6 packets vanish,
    // the next one would come too late.
    void HurryLater() {
        next_ = Timer(4s, [this] {
            for (QTimer* patience : socket_->findChildren<QTimer*>())
                if (patience->isActive())
                    patience->start(0);
            HurryLater();
        });
    }

    void BeOpen() {
        isOpen_ = true;
        PingLater();
        answer_.Set(SocketAnswer{101, socket_->subprotocol()});
    }

    // Who only listens would never notice that the other side cannot be reached any more.
    void PingLater() { next_ = Timer(30s, OnThis(&WebSocket::Ping)); }

    void Ping() {
        if (!std::exchange(isAlive_, false)) {
            socket_->disconnect(); // Qt would tell of an end in agreement
            socket_->abort();
            return TellEnd();
        }
        socket_->ping();
        Post([this, self = AnyRef(this)] { PingLater(); }); // time may have jumped, and the answer be unread
    }

    // Qt tells the status of a refusal only in words, and of 400 not even the number.
    void NotOpen(QAbstractSocket::SocketError) {
        static const QRegularExpression form("http status code: (\\d{3})");
        const QString error = socket_->errorString();
        if (error.contains("Unknown error condition") || error.contains("Server requests a version"))
            answer_.Set(SocketAnswer{400, {}});
        else if (const auto status = form.match(error); status.hasMatch())
            answer_.Set(SocketAnswer{status.captured(1).toInt(), {}});
        else
            answer_.Fail(NetworkFailure(error));
    }

    void TellText(const QString& text) { Tell(text.toUtf8()); }
    void Tell(const QByteArray& content) {
        isAlive_ = true;
        MessageReceived.Raise({content});
    }

    void TellEnd() {
        constexpr int Lost = 1006;
        next_ = {};
        if (std::exchange(isOpen_, false))
            Closed.Raise({isAgreed_ ? int(socket_->closeCode()) : Lost, socket_->closeReason()});
    }

    // Deleted later, because the last reference may end inside one of its signals.
    std::unique_ptr<QWebSocket, QScopedPointerDeleteLater> socket_{new QWebSocket};
    Completion<SocketAnswer> answer_;
    bool isUsed_ = false;
    bool isOpen_ = false;
    bool isAgreed_ = false; // the other side has said that it closes
    bool isAlive_ = true;   // it has sent something since the last ping
    Timer next_;
};
} // namespace

Ref<IWebSocket> MakeWebSocket() {
    return New<WebSocket>();
}

} // namespace System
