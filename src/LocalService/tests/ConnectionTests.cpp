/*
 * Checks that the HTTP client opens a new connection when the old one can't be relied on. A small
 * local TLS server speaks just enough HTTP/2 to answer the first request of a connection with 200,
 * and hands the next one on that connection to a callback. The callback either lets the time limit
 * run out or cuts the socket, so a later 200 proves that a new connection was made.
 */
#include "LocalService/Server/Certificate.h"
#include "Platform/System/Certificates.h"
#include "Platform/System/HttpClient.h"
#include "Platform/Testing/Testing.h"

#include <QSslKey>
#include <QSslServer>
#include <QSslSocket>

using namespace LocalService;

namespace {
// A service as the real one, whose requests share a connection of HTTP/2. It answers the first on each.
class OneAnswerEach {
public:
    explicit OneAnswerEach(std::function<void(QTcpSocket&)> onNextRequest) {
        const Certificate certificate = Certificate::Make();
        System::SetAdditionalAuthority(certificate.Public);
        QSslConfiguration tls;
        tls.setLocalCertificate(QSslCertificate(certificate.Public));
        tls.setPrivateKey(QSslKey(certificate.PrivateKey, QSsl::Ec));
        tls.setPeerVerifyMode(QSslSocket::VerifyNone);
        tls.setAllowedNextProtocols({"h2"});
        server_.setSslConfiguration(tls);
        server_.listen(QHostAddress::LocalHost);
        QObject::connect(&server_, &QTcpServer::pendingConnectionAvailable, &server_, [=, this] {
            QTcpSocket* socket = server_.nextPendingConnection();
            const auto read = [=, isGreeted = false, isAnswered = false]() mutable {
                // The fixed preface comes once, before the first frame. The flag lives in the
                // lambda, so each connection keeps its own; the -1 drops the literal's closing
                // zero byte.
                if (!std::exchange(isGreeted, true))
                    socket->read(sizeof "PRI * HTTP/2.0\r\n\r\nSM\r\n\r\n" - 1);
                for (QByteArray frame; !(frame = ReadFrame(*socket)).isEmpty();) {
                    constexpr char Headers = 1;
                    if (frame[3] != Headers)
                        continue;
                    if (std::exchange(isAnswered, true))
                        return onNextRequest(*socket);
                    const QByteArray settings(QByteArray::fromHex("000000 04 00 00000000"));
                    // A HEADERS frame with a payload of one byte. Flags 05 end both headers and
                    // stream, bytes 5 to 8 repeat the stream of the request, and 0x88 is the
                    // compressed form of ":status: 200".
                    const QByteArray ok = QByteArray::fromHex("000001 01 05") + frame.sliced(5, 4) + '\x88';
                    socket->write(settings + ok);
                }
            };
            QObject::connect(socket, &QTcpSocket::readyRead, socket, read);
        });
    }

    ~OneAnswerEach() { System::SetAdditionalAuthority({}); }

    QUrl Url() const { return QUrl(QStringLiteral("https://127.0.0.1:%1/").arg(server_.serverPort())); }

private:
    // Takes a frame only when it is there in full. A length of 00000d needs 9 + 13 = 22 bytes;
    // with fewer, nothing is consumed and the next readyRead tries again.
    static QByteArray ReadFrame(QTcpSocket& socket) {
        constexpr qsizetype Head = 9;
        const qsizetype length = socket.peek(3).toHex().toInt(nullptr, 16);
        return socket.bytesAvailable() < Head + length ? QByteArray() : socket.read(Head + length);
    }

    QSslServer server_;
};
} // namespace

// The callback moves the frozen clock by the whole limit, so the second request times out without
// a real wait. If the third used the same connection, it would time out as well.
TEST(Connection, ADeadOneIsNotUsedForEver) {
    const Testing::FrozenClock clock;
    const OneAnswerEach server([](QTcpSocket&) { Clock::Advance(5s); });
    const auto http = System::MakeHttpClient();
    const System::HttpRequest request{.Url = server.Url(), .Limit = 5s};
    EXPECT_EQ(RunToEnd(http->Send(request))->Status, 200);
    EXPECT_TRUE(Testing::Throws<TimeoutFailure>(http->Send(request)));
    EXPECT_EQ(RunToEnd(http->Send(request))->Status, 200);
}

TEST(Connection, NoneIsUsedAgainAfterTheMachineHasSlept) {
    const OneAnswerEach server([](QTcpSocket& socket) { socket.abort(); });
    const auto http = System::MakeHttpClient();
    const System::HttpRequest request{.Method = "POST", .Url = server.Url()};
    EXPECT_EQ(RunToEnd(http->Send(request))->Status, 200);
    Clock::Freeze(Clock::Now() + 8h); // timers stand still meanwhile
    EXPECT_EQ(RunToEnd(http->Send(request))->Status, 200);
    Clock::Thaw();
}
