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
    Listen();
}

LoopbackServer::LoopbackServer(Ref<IRandomAccessStream> file)
    : secret_('/' + MakeSecret() + '/'),
      file_(std::move(file)) {
    Listen();
}

void LoopbackServer::Listen() {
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

// "Range: bytes=100-", from where a reader goes on after a seek.
static qint64 ReadStart(const QByteArray& request) {
    const QByteArray name = "\r\nrange: bytes=";
    const qsizetype range = request.toLower().indexOf(name);
    return range < 0 ? 0 : request.mid(range + name.size()).split('-')[0].toLongLong();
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
    if (file_ && target.startsWith(secret_))
        Detach(SendFileAsync(socket, ReadStart(request)), "Unable to send the player a file");
    else
        Detach(AnswerAsync(socket, target), "Unable to answer the player");
}

Task<> LoopbackServer::AnswerAsync(QPointer<QTcpSocket> socket, QString target) {
    QByteArray body;
    bool found = handler_ && target.startsWith(secret_);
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

Task<QByteArray> LoopbackServer::ReadFileAsync(qint64 start) const {
    constexpr qint64 Piece = 64 << 10;
    const auto held = co_await reading_.Enter(closed_.Token()); // after a seek, two answers may overlap
    file_->Seek(start);
    co_return co_await file_->ReadAsync(Piece, closed_.Token());
}

Task<> LoopbackServer::SendFileAsync(QPointer<QTcpSocket> socket, qint64 start) {
    constexpr qint64 MostUnsent = 1 << 20; // the reader takes no more than it needs
    struct Progress : Object {
        Event<> Made;
    };
    const auto progress = New<Progress>();
    const auto tell = [progress] { progress->Made.Raise(); };
    QObject::connect(socket.data(), &QTcpSocket::bytesWritten, tell);
    QObject::connect(socket.data(), &QTcpSocket::disconnected, tell);

    const QByteArray size = QByteArray::number(file_->Size());
    socket->write(
        "HTTP/1.1 206 Partial Content\r\nAccept-Ranges: bytes\r\nContent-Length: " +
        QByteArray::number(file_->Size() - start) + "\r\nContent-Range: bytes " + QByteArray::number(start) +
        '-' + QByteArray::number(file_->Size() - 1) + '/' + size + "\r\n\r\n"
    );
    const auto isOpen = [&] { return socket && socket->state() == QAbstractSocket::ConnectedState; };
    while (isOpen() && start < file_->Size()) {
        const auto read = co_await Settle(ReadFileAsync(start));
        ThrowIfCancelled(closed_.Token());
        const QByteArray part = read.Failure ? QByteArray() : co_await read.Work;
        if (part.isEmpty()) {
            Failed.Raise(
                {read.Failure ? read.Failure : Caught(std::make_exception_ptr(MediaNetworkFailure()))}
            );
            co_return;
        }
        start += part.size();
        if (isOpen())
            socket->write(part);
        while (isOpen() && socket->bytesToWrite() > MostUnsent)
            co_await progress->Made.Next(closed_.Token());
    }
}

} // namespace Streaming
