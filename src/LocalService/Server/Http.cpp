#include "Http.h"

#include <QAbstractHttpServer>
#include <QHttpServerRequest>
#include <QHttpServerResponder>
#include <QMetaEnum>
#include <QSslKey>
#include <QSslSocket>
#include <QTcpServer>

namespace LocalService {

class Http::Port_ final : public QAbstractHttpServer {
public:
    explicit Port_(Handler handler) : handler_(std::move(handler)) {}

    bool handleRequest(const QHttpServerRequest& request, QTcpSocket* socket) override {
        Request read;
        read.Method = QMetaEnum::fromType<QHttpServerRequest::Method>().valueToKey(int(request.method()));
        read.Method = read.Method.toUpper();
        read.Path = request.url().path();
        read.Query = request.query();
        read.Body = request.body();
        read.IsSecure = qobject_cast<QSslSocket*>(socket);
        for (const auto& [name, value] : request.headers())
            read.Headers.Add(name, value);
        if (!turns_.contains(socket))
            connect(socket, &QObject::destroyed, this, [this, socket] { turns_.remove(socket); });
        Detach(AnswerInTurn(turns_[socket], handler_, std::move(read), socket), "Unable to answer");
        return true;
    }

    void missingHandler(const QHttpServerRequest&, QTcpSocket*) override {} // all are handled

private:
    static Task<> AnswerInTurn(AsyncLock turns, Handler handler, Request request, Connection connection) {
        const auto turn = co_await turns.Enter();
        co_await handler(std::move(request), connection);
    }

    Handler handler_;
    QHash<QTcpSocket*, AsyncLock> turns_;
};

Http::Http(Handler handler) : port_(std::make_unique<Port_>(std::move(handler))) {}
Http::~Http() = default;

void Http::UseTls(const Certificate& certificate) {
    QSslConfiguration tls;
    tls.setLocalCertificate(QSslCertificate(certificate.Public));
    tls.setPrivateKey(QSslKey(certificate.PrivateKey, QSsl::Ec));
    tls.setPeerVerifyMode(QSslSocket::VerifyNone); // clients show no certificate
    port_->sslSetup(tls);
}

bool Http::Listen(quint16 port) {
    return port_->listen(QHostAddress::LocalHost, port) != 0;
}

quint16 Http::Port() const {
    return port_->serverPorts().value(0);
}

Task<> Http::WriteAsync(Connection connection, Answer answer, bool hasBody, int rate) {
    if (!connection || connection->state() != QAbstractSocket::ConnectedState)
        co_return;
    const char* reason = QMetaEnum::fromType<QHttpServerResponder::StatusCode>().valueToKey(answer.Status);
    QByteArray head =
        "HTTP/1.1 " + QByteArray::number(answer.Status) + ' ' + (reason ? reason : "Status") + "\r\n";
    if (!answer.Body.isEmpty())
        head += "Content-Type: " + answer.Type + "\r\n";
    if (answer.Status != 204)
        head += "Content-Length: " + QByteArray::number(answer.Body.size()) + "\r\n";
    for (const auto& [name, value] : answer.Headers)
        head += name + ": " + value + "\r\n";
    connection->write(head + "\r\n");
    if (!hasBody)
        co_return;
    const qsizetype portion = rate > 0 ? std::max(rate / 10, 1) : answer.Body.size();
    for (qsizetype sent = 0; connection && sent < answer.Body.size(); sent += portion) {
        if (sent > 0)
            co_await Delay(100ms);
        if (connection)
            connection->write(answer.Body.mid(sent, portion));
    }
}

} // namespace LocalService
