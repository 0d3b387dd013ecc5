#include "Platform/System/WebSocket.h"
#include "Platform/Testing/CannedServer.h"
#include "Platform/Testing/Testing.h"

#include <QNetworkRequest>
#include <QTcpServer>
#include <QTcpSocket>
#include <QWebSocket>
#include <QWebSocketServer>

using namespace System;
using namespace Testing;

namespace {
class WebSocketTest : public testing::Test {
protected:
    WebSocketTest() {
        server_.setSupportedSubprotocols({"json", "protobuf"});
        server_.listen(QHostAddress::LocalHost);
        QObject::connect(&server_, &QWebSocketServer::newConnection, &server_, [this] {
            peer_.reset(server_.nextPendingConnection());
            QObject::connect(
                peer_.get(),
                &QWebSocket::textMessageReceived,
                &server_,
                [this](const QString& text) { peer_->sendTextMessage("echo " + text); }
            );
        });
    }

    SocketAnswer Open(SocketRequest request = {}) {
        request.Url = server_.serverUrl();
        return RunToEnd(socket_->OpenAsync(request));
    }

    QWebSocketServer server_{"tests", QWebSocketServer::NonSecureMode};
    std::unique_ptr<QWebSocket> peer_;
    Ref<IWebSocket> socket_ = MakeWebSocket();
};
} // namespace

TEST_F(WebSocketTest, CarriesMessagesBothWays) {
    const SocketAnswer answer = Open({.Protocols = {"xml", "json"}, .Headers = {{"X-Token", "a"}}});
    EXPECT_EQ(answer.Status, 101);
    EXPECT_EQ(answer.Protocol, "json");
    EXPECT_EQ(peer_->request().rawHeader("X-Token"), "a");
    const Task<SocketMessage> echo = socket_->MessageReceived.Next();
    RunToEnd(socket_->SendAsync("ä"));
    EXPECT_EQ(RunToEnd(echo).Content, "echo ä");
    EXPECT_TRUE(Throws<InvalidOperation>(socket_->OpenAsync({})));
}

TEST_F(WebSocketTest, AMessageThatCouldFillTheMemoryEndsTheConnection) {
    constexpr int MiB = 1024 * 1024;
    for (const int frame : {MiB / 4, 4 * MiB}) {
        socket_ = MakeWebSocket();
        Open();
        peer_->setOutgoingFrameSize(frame);
        const Task<SocketMessage> large = socket_->MessageReceived.Next();
        peer_->sendTextMessage(QString(MiB - 1000, u'a'));
        EXPECT_EQ(RunToEnd(large).Content.size(), MiB - 1000);
        const Task<SocketClosed> closed = socket_->Closed.Next();
        bool isTold = false;
        const Connection tooLarge = socket_->MessageReceived.Connect([&isTold] { isTold = true; });
        peer_->sendTextMessage(QString(2 * MiB, u'a'));
        RunToEnd(closed);
        EXPECT_FALSE(isTold);
    }
}

TEST_F(WebSocketTest, AnAnswerWithoutEndIsNotReadForEver) {
    constexpr int Endless = 64 * 1024 * 1024;
    QTcpServer server;
    server.listen(QHostAddress::LocalHost);
    QTcpSocket* peer = nullptr;
    QObject::connect(&server, &QTcpServer::newConnection, &server, [&] {
        peer = server.nextPendingConnection();
        peer->write("HTTP/1.1 101 " + QByteArray(Endless, 'a'));
    });
    const QUrl url("ws://127.0.0.1:" + QString::number(server.serverPort()));
    EXPECT_TRUE(Throws<TimeoutFailure>(socket_->OpenAsync({.Url = url, .Limit = 1s})));
    ASSERT_TRUE(peer);
    EXPECT_GT(peer->bytesToWrite(), Endless / 4 * 3); // the system's own buffers hold some
}

TEST_F(WebSocketTest, TellsOfTheOthersEndOnly) {
    Open();
    const Task<SocketClosed> closed = socket_->Closed.Next();
    peer_->close(QWebSocketProtocol::CloseCode(4001), "enough");
    EXPECT_EQ(RunToEnd(closed).Code, 4001);
    EXPECT_EQ(RunToEnd(closed).Reason, "enough");
    EXPECT_TRUE(Throws<NetworkFailure>(socket_->SendAsync("late")));

    socket_ = MakeWebSocket();
    Open();
    const Task<SocketClosed> lost = socket_->Closed.Next();
    peer_->abort();
    EXPECT_EQ(RunToEnd(lost).Code, 1006);

    socket_ = MakeWebSocket();
    Open();
    int ends = 0;
    const Connection counting = socket_->Closed.Connect([&] { ++ends; });
    QEventLoop ended;
    QObject::connect(peer_.get(), &QWebSocket::disconnected, &ended, &QEventLoop::quit);
    socket_->Close(4002, "bye");
    ended.exec();
    EXPECT_EQ(int(peer_->closeCode()), 4002);
    EXPECT_EQ(ends, 0);
}

// Nobody else would notice it on a connection over which nothing is sent.
TEST_F(WebSocketTest, APeerThatHasVanishedCountsAsTheEnd) {
    const FrozenClock clock;
    Open();
    int ends = 0;
    const Connection counting = socket_->Closed.Connect([&](SocketClosed& closed) { ends += closed.Code; });
    const auto pass = [&] {
        RunToEnd(NextTurn());
        Clock::Advance(30s);
    };
    for (int i = 0; i < 4; ++i) {
        for (int exchange = 0; exchange < 2;
             ++exchange) { // each behind the answer to the socket's own question
            QEventLoop answered;
            QObject::connect(peer_.get(), &QWebSocket::pong, &answered, &QEventLoop::quit);
            peer_->ping();
            answered.exec();
        }
        pass();
    }
    EXPECT_EQ(ends, 0);
    for (QTcpSocket* connection : server_.findChildren<QTcpSocket*>())
        connection->blockSignals(true);
    pass();
    pass();
    EXPECT_EQ(ends, 1006);
}

TEST_F(WebSocketTest, RefusalsHaveAStatusAndSilenceFails) {
    CannedServer http;
    const auto open = [&](TimeSpan limit, CancellationToken cancellation = {}) {
        QUrl url = http.Url();
        url.setScheme("ws");
        return MakeWebSocket()->OpenAsync({.Url = url, .Limit = limit}, cancellation);
    };
    for (const int status : {400, 401, 403, 500, 503}) {
        http.Answer(QByteArray::number(status) + " No", "");
        EXPECT_EQ(RunToEnd(open(10s)).Status, status);
    }
    EXPECT_TRUE(Throws<TimeoutFailure>(open(50ms)));
    const CancellationSource cancellation;
    const Task<SocketAnswer> cancelled = open(10s, cancellation.Token());
    cancellation.Cancel();
    EXPECT_TRUE(Throws<Cancelled>(cancelled));
    EXPECT_TRUE(Throws<NetworkFailure>(MakeWebSocket()->OpenAsync({.Url = QUrl("ws://127.0.0.1:1")})));
    EXPECT_TRUE(Throws<ArgumentFailure>(MakeWebSocket()->OpenAsync({.Url = QUrl("file:///etc/passwd")})));
}

// As an IPv6 address does whose packets vanish. The service may have another one.
TEST_F(WebSocketTest, ASilentAddressDoesNotTakeAllTheTime) {
    const FrozenClock clock;
    QTcpServer server;
    server.setListenBacklogSize(0);
    server.listen(QHostAddress::LocalHost);
    server.pauseAccepting();
    QTcpSocket first; // there is room for one, and nobody else is answered
    first.connectToHost(server.serverAddress(), server.serverPort());
    EXPECT_TRUE(first.waitForConnected());
    const QUrl url("ws://127.0.0.1:" + QString::number(server.serverPort()));
    const Task<SocketAnswer> opened = socket_->OpenAsync({.Url = url});
    const auto pass = [&](TimeSpan span) {
        Clock::Advance(span);
        for (int turn = 0; turn < 5; ++turn)
            QCoreApplication::processEvents();
        return opened.IsCompleted();
    };
    EXPECT_FALSE(pass(0s));
    EXPECT_FALSE(pass(4s)); // Qt tries each address twice
    ASSERT_TRUE(pass(4s));
    EXPECT_TRUE(Throws<NetworkFailure>(opened));
}
