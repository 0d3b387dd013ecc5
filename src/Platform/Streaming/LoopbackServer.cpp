#include "LoopbackServer.h"

#include <QPointer>
#include <QRandomGenerator>
#include <QTcpSocket>

namespace Streaming {

static QString MakeSecret() {
    std::array<quint32, 4> bits;
    QRandomGenerator::system()->fillRange(bits.data(), bits.size());
    return QString::fromLatin1(QByteArray(reinterpret_cast<char*>(bits.data()), sizeof bits).toHex());
}

LoopbackServer::LoopbackServer(Handler handler)
    : secret_('/' + MakeSecret() + '/'),
      handler_(std::move(handler)) {
    QObject::connect(&server_, &QTcpServer::newConnection, &server_, [this] { Accept(); });
    server_.listen(QHostAddress::LocalHost);
}

QUrl LoopbackServer::Url(const QString& path) const {
    return QUrl(QStringLiteral("http://127.0.0.1:%1%2%3").arg(server_.serverPort()).arg(secret_, path));
}

void LoopbackServer::Accept() {
    while (QTcpSocket* socket = server_.nextPendingConnection()) {
        // Else the end of a short answer waits until the reader confirms its head: 40 ms.
        socket->setSocketOption(QAbstractSocket::LowDelayOption, 1);
        QObject::connect(socket, &QTcpSocket::disconnected, socket, &QObject::deleteLater);
        QObject::connect(socket, &QTcpSocket::readyRead, &server_, [this, socket] { Read(socket); });
    }
}

void LoopbackServer::Read(QTcpSocket* socket) {
    constexpr qsizetype LongestHead = 8192;
    const QByteArray request = socket->peek(LongestHead);
    const qsizetype end = request.indexOf("\r\n\r\n");
    if (end < 0) {
        if (request.size() == LongestHead)
            socket->abort();
        return;
    }
    socket->skip(end + 4);
    const bool isGet = request.startsWith("GET ");
    const QString target = isGet ? QString::fromLatin1(request.split(' ').value(1)) : QString();
    Detach(AnswerAsync(socket, target), "Unable to answer the player");
}

Task<> LoopbackServer::AnswerAsync(QPointer<QTcpSocket> socket, QString target) {
    QByteArray body;
    bool found = target.startsWith(secret_);
    if (found) {
        const auto answer = co_await Settle(handler_(target.mid(secret_.size())));
        found = !answer.Failure;
        if (found)
            body = co_await answer.Work;
    }
    if (!socket) // the reader has gone meanwhile
        co_return;
    const QByteArray status = found ? "200 OK" : "404 Not Found";
    socket->write(
        "HTTP/1.1 " + status + "\r\nContent-Length: " + QByteArray::number(body.size()) + "\r\n\r\n"
    );
    socket->write(body);
}

} // namespace Streaming
