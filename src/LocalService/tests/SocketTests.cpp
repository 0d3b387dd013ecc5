/*
 * Tests the event socket and the groups of people who watch together. Peer is a bare connection
 * that queues incoming events; Viewer signs in and authenticates a Peer, so that it can join and
 * leave groups as a screen. The fixtures add the phone's side through /control/groups and read the
 * groups back from there. Viewers are made before the clock is frozen; after that a test moves
 * time with Clock::Advance, while waiting for events runs on real time.
 */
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
        // Gives up after two seconds without a word, so a failed connection shows only in
        // IsOpen().
        WaitUntil([this] { return socket_.isValid(); });
    }

    void Send(const QString& type, const Json& data) {
        const Json envelope = Fields({{"id", "e1"}, {"type", type}, {"data", data}});
        socket_.sendTextMessage(QString::fromUtf8(envelope.Write()));
    }

    // Takes the oldest event off the queue, waiting up to two seconds for one. A null Json means
    // that none came, which is what ends the search in Viewer::Hears.
    Json Next() {
        WaitUntil([this] { return !events_.empty(); });
        Json event = events_.empty() ? Json() : events_.front();
        if (!events_.empty())
            events_.erase(events_.begin());
        return event;
    }

    bool IsOpen() const { return socket_.isValid(); }

    // Events arrive through the event loop of this thread, so waiting has to keep it running. The
    // caller must check the condition again, since a timeout returns just like success.
    static void WaitUntil(const std::function<bool()>& isSo) {
        const QDeadlineTimer limit(2000); // the clock may be frozen
        while (!isSo() && !limit.hasExpired())
            QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
    }

private:
    QWebSocket socket_;
    std::vector<Json> events_;
};

const QString authentication = "urn:pryx:event:edge:sdk:authentication";

// Somebody in front of a screen, who watches together with others.
class Viewer {
public:
    // The client is a copy, so signing in leaves the caller's client as it was. The connection is
    // opened before the sign-in but authenticated after it. The last Next takes the answer off the
    // queue.
    Viewer(Client client, const char* who) : who_(who), peer_(client) {
        client.SignIn(who);
        peer_.Send(authentication, Fields({{"accessToken", client.Token}}));
        peer_.Next();
    }

    void Join(const Json& group) { Ask("joinRequested", group, "group:joined"); }
    void Leave(const Json& group) { Ask("deviceLeaveRequested", group, "group:deviceLeft"); }

    // Discards events until one whose type ends in the given text, and takes that one too. Two
    // events must therefore be asked for in the order in which they came; a missing one empties
    // the queue and costs two seconds.
    bool Hears(const QString& event) { // forgets what came before
        Json told;
        do
            told = peer_.Next();
        while (!told.IsNull() && !told[u"type"].ToText().endsWith(event));
        return !told.IsNull();
    }

private:
    void Ask(const QString& request, const Json& group, const QString& answer) {
        const Json own = Fields({{"profileName", who_}, {"profileAvatarId", "a"}, {"deviceName", "TV"}});
        peer_.Send("urn:pryx:event:tandro:fed:group:" + request, Merged(group, own));
        EXPECT_TRUE(Hears(answer));
    }

    const QString who_;
    Peer peer_;
};

class GroupTest : public testing::Test {
protected:
    // Sends no groupId, unlike InvitationTest::Ask, so the server has only the person and the
    // title to go by.
    int Phone(const char* who, const QString& verb, const char* title = "") const {
        const Json deed = Fields({{"who", who}, {"contentId", title}});
        return client_.Send("POST", "/control/groups/" + verb, deed.Write()).Status;
    }
    // Newest first: after low-orbit and then kill-fee were created, Titles() is expected to read
    // "kill-fee low-orbit". The fixtures count on this when they take Groups()[0] right after a
    // create.
    std::vector<Json> Groups() const { return client_.Send("GET", "/control/groups").Content.Members(); }
    QString Titles() const {
        QStringList titles;
        for (const Json& group : Groups())
            titles += TextAt(group, "playhead.contentId");
        return titles.join(' ');
    }
    // Runs through all groups, so the names are those of one group only while no other exists.
    QString Members() const { // of the newest group; the host comes first
        QStringList names;
        for (const Json& group : Groups())
            for (const Json& member : group[u"profiles"].Members())
                names += TextAt(member, "profileName");
        return names.join(' ');
    }

    const Client client_;
};

// Two friends who sit before their screens and watch an episode.
class EpisodeTest : public GroupTest {
protected:
    EpisodeTest() {
        Phone("Robin", "create", "the-varn-ferry.s1.e1");
        group_ = Groups()[0];
        robin_.Join(group_);
        noor_.Join(group_);
    }

    Viewer robin_{client_, "Robin"};
    Viewer noor_{client_, "Noor"};
    // Declared after the viewers, so they connect and sign in while the clock still runs.
    const Testing::FrozenClock clock_;
    Json group_;
};

// Noor and Robin sit before a film, and Mika invites to the next one. All else is done by phone.
class InvitationTest : public GroupTest {
protected:
    // group_ has to be read before Mika's create, since the newest group is then next_. At the end
    // Noor is the host, both screens have joined and the film is playing.
    void Begin(const char* title) {
        Phone("Noor", "create", title);
        group_ = Groups()[0];
        noor_.Join(group_);
        robin_.Join(group_);
        Phone("Noor", "play");
        Phone("Mika", "create", "sea-legs");
        next_ = Groups()[0];
    }

    // One word lets time pass, two act on group_, and a third word, whatever it is, turns the deed
    // to next_. Only Noor and Robin have screens to come or hide; all other verbs go by phone and
    // must answer 204.
    void Do(const QStringList& deed) { // "10s", "Noor hides", "Robin join next"
        if (deed.size() == 1) {
            // "3min" leaves 3 once the letters are gone and ends in min, so the clock moves three
            // minutes; "10s" moves it ten seconds.
            const int count = QString(deed[0]).remove(QRegularExpression("[a-z]")).toInt();
            return Clock::Advance(deed[0].endsWith("min") ? TimeSpan(count * 1min) : TimeSpan(count * 1s));
        }
        // Keeps two deeds from happening at the same instant of the frozen clock.
        Clock::Advance(1ms);
        const Json& group = deed.size() == 3 ? next_ : group_;
        Viewer& viewer = deed[0] == "Noor" ? noor_ : robin_;
        if (deed[1] == "comes")
            viewer.Join(group);
        else if (deed[1] == "hides")
            viewer.Leave(group);
        else
            EXPECT_EQ(Ask(deed[0], deed[1], group), 204) << deed.join(' ').toStdString();
    }

    // Sorted, so the host does not stand out here and the tables list the names by alphabet. A
    // group that is no longer listed gives an empty text.
    QString MembersOf(const Json& group) const {
        QStringList names;
        for (const Json& each : Groups())
            if (TextAt(each, "groupId") == TextAt(group, "groupId"))
                for (const Json& member : each[u"profiles"].Members())
                    names += TextAt(member, "profileName");
        names.sort();
        return names.join(' ');
    }

    // Takes everyone who may be left out of both groups, so that the next row starts without them.
    // The answers are ignored, as some are no members by then.
    void End() {
        for (const char* who : {"Noor", "Robin", "Kim", "Mika"})
            for (const Json& group : {group_, next_})
                Ask(who, "leave", group);
    }

    Json group_;
    Json next_;

private:
    int Ask(const QString& who, const QString& verb, const Json& group) const {
        // Every deed names the second episode, which is what choose asks for. A skip seeks to
        // 60,000 ms, one minute in, and after a minute of play low-orbit counts as over in the
        // table further below.
        Json deed = Fields({{"who", who}, {"contentId", "the-varn-ferry.s1.e2"}});
        if (verb == "skip")
            deed.Add("playheadPositionMs", 60'000);
        const QString path = "/control/groups/" + (verb == "skip" ? "seek" : verb);
        return client_.Send("POST", path + "?groupId=" + TextAt(group, "groupId"), deed.Write()).Status;
    }

    Viewer robin_{client_, "Robin"};
    Viewer noor_{client_, "Noor"};
    const Testing::FrozenClock clock_;
};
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

TEST_F(GroupTest, EndsSomeMinutesAfterItsFilmUnlessItGoesOn) {
    Viewer robin(client_, "Robin"); // in no group with this screen
    const Testing::FrozenClock clock;
    for (const auto& [host, film] : {std::pair{"Robin", "low-orbit"}, {"Kim", "kill-fee"}}) {
        Phone(host, "create", film);
        Phone(host, "play");
    }
    Clock::Advance(1min);
    EXPECT_EQ(Titles(), "kill-fee low-orbit");
    Phone("Kim", "choose", "copper-moon-rising");
    // Now eleven minutes after both started: the group that got nothing new has ended, the one
    // with a newly chosen film remains.
    Clock::Advance(10min);
    EXPECT_EQ(Titles(), "copper-moon-rising");
    EXPECT_TRUE(robin.Hears("profileLeft"));
}

TEST_F(EpisodeTest, GoesOnAfterAnEpisodeWithThoseWhoAreThere) {
    Phone("Robin", "play");
    Clock::Advance(10min);
    ASSERT_EQ(Members(), "Robin Noor") << "after a long break";
    robin_.Leave(group_);
    Clock::Advance(20s);
    EXPECT_EQ(Members(), "Robin Noor") << "who may have hidden the window for a moment";
    Clock::Advance(1min);
    EXPECT_EQ(Members(), "Noor") << "and is the host";
    EXPECT_TRUE(noor_.Hears("profileLeft"));

    robin_.Join(group_); // without another invitation
    EXPECT_TRUE(noor_.Hears("profileJoined"));
    EXPECT_EQ(Members(), "Noor Robin");
    robin_.Leave(group_);
    EXPECT_EQ(Phone("Robin", "join"), 204) << "by the invitation";
    EXPECT_TRUE(robin_.Hears("profileJoined"));
    // Robin's last join came from the phone, so with Noor's screen hidden no screen is left, and
    // the group ends within six minutes.
    noor_.Leave(group_);
    Clock::Advance(6min);
    EXPECT_EQ(Titles(), "");
}

TEST_F(EpisodeTest, HasNoHostWhoHasGone) {
    Phone("Kim", "join");
    Phone("Robin", "play");
    Clock::Advance(1min);
    robin_.Leave(group_);
    Clock::Advance(1min);
    ASSERT_EQ(Members(), "Noor Kim");
    Phone("Noor", "leave"); // for good
    EXPECT_EQ(Members(), "Kim") << "and not Robin, who has gone before";
}

TEST_F(EpisodeTest, HasANextHostWhoIsThere) {
    Phone("Kim", "join"); // and does not come
    Phone("Noor", "leave");
    // Coming back makes Noor a later member than Kim, yet Noor becomes the host, as the one with a
    // screen there.
    noor_.Join(group_);
    Phone("Robin", "leave");
    EXPECT_EQ(Members(), "Noor Kim");
}

TEST_F(InvitationTest, ToANewerGroupEndsAMembershipThatHoldsNothingMore) {
    constexpr char Film[] = "low-orbit";
    constexpr char Episode[] = "the-varn-ferry.s1.e1";
    // Each row starts from Begin, and Members is who remains in group_. With "Robin join next,
    // Noor skip, 10s" Robin loses the old place once the film is at its end. After a pause it
    // counts how long the host's screen is away: hidden for 4 of 8 minutes, Noor and Robin both
    // stay; hidden for 6, nobody does.
    const struct {
        const char* Title;
        const char* Deeds;
        const char* Members;
    } cases[]{
        {Film, "Robin join next, 10s", "Noor Robin"},
        {Film, "Robin join next, Noor join next, Noor pause, Noor hides, 3min, Noor comes, 10s", "Noor Robin"
        },
        {Film, "Robin join next, Robin hides, 10s, Robin comes, 10s", "Noor Robin"},
        {Film, "Robin join next, Noor skip, 10s", "Noor"},
        {Episode, "Robin join next, Noor skip, 10s", "Noor"},
        {Episode, "Robin join next, Noor skip, Noor choose", "Noor"}, // Robin is not taken along
        {Film, "Robin join next, Noor leave, 10s", "Robin"},
        {Film, "Robin join next, Noor leave, 1min", ""},
        {Film, "Robin join next, Noor join next, Noor pause, Noor hides, Noor comes next, 10s", ""},
        {Film, "Robin join next, Noor pause, 4min, Noor hides, 4min", "Noor Robin"},
        {Film, "Robin join next, Noor pause, Noor hides, 6min", ""},
        {Film, "Robin join next, Noor pause, Noor hides, Noor join, 10s", "Noor Robin"}, // invited once more
        {Film, "Robin join next, Noor pause, Robin hides, 10min", "Noor Robin"},
        {Film, "Noor hides, Robin join next, 10s", "Noor Robin"},
        {Film, "Noor pause, Noor hides, Robin join next", "Noor"},
        {Film, "Kim join, Kim pause, Kim leave, Robin join next", "Noor"},
        {Film, "Kim join, Kim pause, Kim leave, Robin join next, Noor join next", ""},
        {Film, "Noor pause, Robin join next, 10min", "Noor Robin"}, // a break
        {Episode, "Noor choose, Robin join next", "Noor"},          // nothing has begun
        {Film, "Robin hides, Robin join next", "Noor"},
        {Film, "Kim join, Kim join next", "Noor Robin"},
        {Film, "Kim join, Noor skip, 10s", "Noor Robin"},
        {Film, "Kim join, Robin leave, Noor leave, 5min", ""},
        {Film, "Kim join, Kim join, Robin hides, Robin join", "Kim Noor Robin"}, // invited once more
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.Deeds);
        Begin(each.Title);
        for (const QString& deed : QString(each.Deeds).split(", "))
            Do(deed.split(' '));
        EXPECT_EQ(MembersOf(group_), each.Members);
        End();
    }
}

TEST_F(InvitationTest, EndsTheRoleOfHostBeforeTheOthersAreLedToAnEpisodeThatNobodyStarts) {
    Begin("the-varn-ferry.s1.e1");
    // The choose still answers 204, but the group stays at the first episode and Noor is no longer
    // in it.
    for (const char* deed : {"Noor join next", "Noor skip", "Noor choose"})
        Do(QString(deed).split(' '));
    EXPECT_EQ(MembersOf(group_), "Robin");
    EXPECT_EQ(Titles(), "sea-legs the-varn-ferry.s1.e1");
}

TEST_F(GroupTest, KeepsAPlaceAsLongAsThereIsSomethingToComeBackTo) {
    // Watched is how long the title plays before the pause, Kept how long Robin's place lasts
    // after the screen has gone; 0s means that it is lost at once.
    struct Case {
        const char* Title;
        TimeSpan Watched;
        const char* Host;
        TimeSpan Kept;
    };
    const Case cases[]{
        {"low-orbit", 10s, "Noor", 4h},
        {"low-orbit", 1min, "Noor", 0s}, // it is over
        {"the-varn-ferry.s1.e1", 1min, "Noor", 4h},
        {"low-orbit", 10s, "Robin", 5min}, // who is alone
    };
    Viewer robin(client_, "Robin");
    Viewer noor(client_, "Noor");
    const Testing::FrozenClock clock;
    for (const Case& each : cases) {
        SCOPED_TRACE(&each - cases);
        Phone(each.Host, "create", each.Title);
        const Json group = Groups()[0];
        const QString host = Members();
        robin.Join(group);
        if (host == "Noor")
            noor.Join(group);
        Phone(each.Host, "play");
        Clock::Advance(each.Watched);
        Phone(each.Host, "pause");
        robin.Leave(group);
        if (each.Kept > 0s) {
            // Checks both sides of the limit: for 4h the place is there after 3h 59min and gone
            // after 4h 1min.
            Clock::Advance(each.Kept - 1min);
            EXPECT_TRUE(Members().contains("Robin"));
            Clock::Advance(2min);
        }
        EXPECT_EQ(Members(), host == "Noor" ? "Noor" : "");
        // Without this the host's group would still be listed in the next row, and Members() would
        // mix the two.
        Phone(each.Host, "leave");
    }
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
    // Concerns only a certificate of the client, which this server does not ask for.
    tls.setPeerVerifyMode(QSslSocket::VerifyNone);
    QWebSocketServer server("tests", QWebSocketServer::SecureMode);
    server.setSslConfiguration(tls);
    server.listen(QHostAddress::LocalHost);
    const auto open = [&] { return System::MakeWebSocket()->OpenAsync({.Url = server.serverUrl()}); };
    EXPECT_TRUE(Testing::Throws<System::NetworkFailure>(open()));
    System::SetAdditionalAuthority(certificate.Public);
    EXPECT_EQ(RunToEnd(open()).Status, 101);
    // The authority was set for the whole process and would otherwise reach later tests.
    System::SetAdditionalAuthority({});
}
