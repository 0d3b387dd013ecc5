#include "Client.h"
#include "Platform/System/Certificates.h"
#include "Platform/System/WebSocket.h"

#include <QSslKey>
#include <QWebSocket>
#include <QWebSocketServer>

using namespace LocalService;

namespace {
// One device's end of the socket.
class Peer {
public:
    explicit Peer(const Client& client) {
        QObject::connect(&socket_, &QWebSocket::textMessageReceived, &socket_, [this](const QString& text) {
            events_.push_back(Json::Parse(text.toUtf8()));
        });
        QNetworkRequest request(client.Server->Socket.Url());
        request.setRawHeader("Sec-WebSocket-Protocol", Socket::Protocol);
        socket_.open(request);
        WaitUntil([this] { return socket_.isValid(); });
    }

    void Send(const QString& type, const Json& data) {
        const Json envelope = Fields({{"id", "e1"}, {"type", type}, {"data", data}});
        socket_.sendTextMessage(QString::fromUtf8(envelope.Write()));
    }

    Json Next() {
        WaitUntil([this] { return !events_.empty(); });
        Json event = events_.empty() ? Json() : events_.front();
        if (!events_.empty())
            events_.erase(events_.begin());
        return event;
    }

    bool IsOpen() const { return socket_.isValid(); }

    static void WaitUntil(const std::function<bool()>& isSo) {
        for (int i = 0; i < 200 && !isSo(); ++i)
            RunToEnd(Delay(10ms));
    }

private:
    QWebSocket socket_;
    std::vector<Json> events_;
};

const QString authentication = "urn:pryx:event:edge:sdk:authentication";
} // namespace

TEST(SocketTest, AcknowledgesWhatAnAuthenticatedDeviceSends) {
    const Client client;
    Peer device(client);
    device.Send("urn:pryx:event:ferrix:exposure", {});
    EXPECT_EQ(At(device.Next(), "data.status").ToText(), "rejected.envelope-subject-invalid");

    device.Send(authentication, Fields({{"accessToken", client.Register()}}));
    EXPECT_EQ(device.Next()[u"type"].ToText(), "urn:pryx:transport:edge:event:authenticated");
    device.Send("urn:pryx:event:ferrix:exposure", {});
    const Json received = device.Next();
    EXPECT_EQ(At(received, "data.status").ToText(), "delivered.sync");
    EXPECT_EQ(At(received, "data.eventId").ToText(), "e1");

    client.Send("POST", "/control/socket", R"({"close": 1011})");
    Peer::WaitUntil([&] { return !device.IsOpen(); });
    EXPECT_FALSE(device.IsOpen());
}

TEST(SocketTest, AGroupEndsSomeMinutesAfterItsFilmUnlessItGoesOn) {
    Client client;
    client.SignIn("Robin");
    Peer device(client);
    device.Send(authentication, Fields({{"accessToken", client.Token}}));
    device.Next();
    const auto act = [&](const char* who, const QString& verb, const char* film = "") {
        const Json deed = Fields({{"who", who}, {"contentId", film}});
        return client.Send("POST", "/control/groups/" + verb, deed.Write()).Status;
    };
    const auto films = [&] {
        const Json groups = client.Send("GET", "/control/groups").Content;
        QStringList films;
        for (const Json& group : groups.Members())
            films += TextAt(group, "playhead.contentId");
        return films.join(' ');
    };
    std::optional<Testing::FrozenClock> clock(std::in_place);
    for (const char* film : {"low-orbit", "kill-fee"}) {
        act("Kim", "create", film);
        act("Robin", "join");
        act("Kim", "play");
    }
    Clock::Advance(1min);
    act("Mika", "create", "sea-legs");
    EXPECT_EQ(act("Robin", "join"), 204) << "both others have seen their films";
    EXPECT_EQ(films(), "sea-legs kill-fee low-orbit");
    const QString goesOn = client.Send("GET", "/control/groups").Content.Members()[1][u"groupId"].ToText();
    act("Kim", "choose?groupId=" + goesOn, "copper-moon-rising");
    Clock::Advance(10min);
    EXPECT_EQ(films(), "sea-legs copper-moon-rising");
    clock.reset();
    Json told;
    do
        told = device.Next();
    while (!told.IsNull() && !told[u"type"].ToText().endsWith("group:profileLeft"));
    EXPECT_FALSE(told.IsNull());
}

TEST(SocketTest, TurnsAwayAWrongToken) {
    const Client client;
    Peer device(client);
    device.Send(authentication, Fields({{"accessToken", "wrong"}}));
    EXPECT_EQ(device.Next()[u"type"].ToText(), "urn:pryx:transport:edge:event:unauthenticated");
    Peer::WaitUntil([&] { return !device.IsOpen(); });
    EXPECT_FALSE(device.IsOpen());
}

TEST(SocketTest, ACodeOnTheScreenSignsItsDeviceIn) {
    const Client client;
    const QString token = client.Register();
    Peer device(client);
    device.Send(authentication, Fields({{"accessToken", token}}));
    device.Next();

    const Json plate = client.Ask("requestLicensePlate", {}, token).Content;
    const Json typed = Fields({{"licensePlate", plate[u"licensePlate"]}});
    EXPECT_EQ(client.Send("POST", "/control/activate", typed.Write()).Status, 204);
    const Json told = device.Next();
    EXPECT_EQ(told[u"type"].ToText(), "urn:pryx:event:offDeviceLogin:refresh");

    const QString form = "grant_type=refresh_token&refresh_token=" + TextAt(told, "data.refreshToken");
    const QString signedIn =
        TextAt(client.Send("POST", "/token", form.toLatin1(), "key").Content, "access_token");
    EXPECT_EQ(client.Ask("me", {}, signedIn).Status, 200);
}

// A deployment may have an authority of its own: the event socket trusts it like all other requests.
TEST(SocketTest, TheClientTrustsTheAdditionalAuthority) {
    const Certificate certificate = Certificate::Make();
    QSslConfiguration tls;
    tls.setLocalCertificate(QSslCertificate(certificate.Public));
    tls.setPrivateKey(QSslKey(certificate.PrivateKey, QSsl::Ec));
    tls.setPeerVerifyMode(QSslSocket::VerifyNone);
    QWebSocketServer server("tests", QWebSocketServer::SecureMode);
    server.setSslConfiguration(tls);
    server.listen(QHostAddress::LocalHost);
    const auto open = [&] { return System::MakeWebSocket()->OpenAsync({.Url = server.serverUrl()}); };
    EXPECT_TRUE(Testing::Throws<System::NetworkFailure>(open()));
    System::SetAdditionalAuthority(certificate.Public);
    EXPECT_EQ(RunToEnd(open()).Status, 101);
    System::SetAdditionalAuthority({});
}
