/*
 * Runs the activation service against a simulated phone over local sockets, with an application
 * clock that the tests move themselves. The fixture writes what the detected devices report into
 * told_ as words, and the tests send lines or broadcasts and then compare those words, the
 * messages the phone has heard and the logged alerts. Tells and Alerts empty what they have looked
 * at, so the order of the checks counts. An event that must not happen is mostly shown by a later
 * one: Tells compares the whole list, and an extra word makes it fail.
 */
#include "LocalService/Accounts/Phone.h"
#include "Platform/System/Machine.h"
#include "Platform/Testing/Testing.h"
#include "Pryx/Logic/Pairing/CtvActivationService.h"

#include <QDeadlineTimer>
#include <QTcpSocket>
#include <QThread>

using namespace Pryx::Logic;
using LocalService::Fields;
using LocalService::Phone;

namespace {
const Json Credentials = Fields({{"email", "robin@quillon.example"}, {"password", "secret"}});

// The application's clock goes on slowly, so that no pong is late.
bool WaitUntil(const std::function<bool()>& condition) {
    // The limit of 20 s is real time. The application gains 200 µs a round and the thread sleeps
    // as long, so a timeout of many seconds has to be jumped with Clock::Advance.
    for (const QDeadlineTimer deadline(20s); !condition() && !deadline.hasExpired(); QThread::usleep(200)) {
        RunToEnd(NextTurn());
        Clock::Advance(200us);
    }
    // Asked once more, as the last round may have met it just when the time ran out. A condition
    // is therefore evaluated repeatedly and must not change what it looks at.
    return condition();
}

class Pairing : public testing::Test {
protected:
    Pairing() {
        RunToEnd(service_->StartAsync());
        detections_ = service_->DeviceDetected.Connect([this](auto& detected) {
            // A new detection replaces the device, so tests speak to the newest one, while the
            // handlers below go on recording what an earlier one reports.
            device_ = detected.Device;
            told_ += "detected";
            device_->Disconnected.Connect(service_.Get(), [this] { told_ += "disconnected"; });
            device_->CredentialsRetrieved.Connect(service_.Get(), [this](auto& response) {
                told_ +=
                    (NameOf(response.Result) + ' ' + response.Username + ' ' + response.Password).trimmed();
            });
        });
    }

    // A failed ASSERT leaves just this helper, not the test, so callers that go on afterwards wrap
    // it in ASSERT_NO_FATAL_FAILURE.
    void Pair() {
        RunToEnd(phone_->StartAsync());
        ASSERT_TRUE(Tells("detected"));
        RunToEnd(device_->ConnectAsync());
        ASSERT_TRUE(Hears("pair"));
    }
    // Waits for exactly these events in this order, joined by commas as in
    // "disconnected,detected". The list is emptied even after a mismatch, so that one failure does
    // not spoil the next check.
    bool Tells(const QString& events) {
        WaitUntil([&] { return told_.join(',') == events; });
        const QString told = std::exchange(told_, {}).join(',');
        EXPECT_EQ(told, events) << alerts_.Lines.join('\n').toStdString();
        return told == events;
    }
    // Takes out one occurrence, so that a second "ping" has to arrive before the next call
    // succeeds.
    bool Hears(const QString& type) const {
        return WaitUntil([&] { return phone_->Heard.contains(type); }) && phone_->Heard.removeOne(type);
    }
    // Clears all lines, not just those that match: alerts to be checked together need one call.
    bool Alerts(const QString& text) {
        const bool isThere = WaitUntil([&] { return !alerts_.Lines.filter(text).isEmpty(); });
        alerts_.Lines.clear();
        return isThere;
    }
    void Send(const QByteArray& line) const { RunToEnd(phone_->SendAsync(line)); }
    void Broadcast(const QByteArray& data) const {
        RunToEnd(New<System::BroadcastService>(phone_->Network)->SendAsync(Phone::Port, data));
    }

    using Line = std::unique_ptr<QTcpSocket>;
    // Binding to a local address first makes the connection come from that host. The wait ends
    // when the attempt is over, whether it succeeded or not.
    Line OpenFrom(int host) const {
        auto line = std::make_unique<QTcpSocket>();
        line->bind(LocalAddress(*server_, host));
        line->connectToHost(network_->Own, Phone::Port);
        EXPECT_TRUE(WaitUntil([&] { return line->state() != QTcpSocket::ConnectingState; }));
        return line;
    }
    static bool IsClosed(const Line& line) { return line->state() == QTcpSocket::UnconnectedState; }

    // The clock and the log are declared first, so they exist before the server and the service
    // are built and are destroyed after them.
    Testing::FrozenClock clock_;
    Testing::AlertLog alerts_;
    const Ref<LocalService::Server> server_ = New<LocalService::Server>();
    const Ref<Phone> phone_ = New<Phone>(*server_);
    const Ref<System::LocalNetwork> network_ =
        New<System::LocalNetwork>(LocalAddress(*server_), LocalAddress(*server_));
    const Ref<CtvActivationService> service_ = New<CtvActivationService>(CtvActivationService::Needs{
        .Configuration = New<Pryx::Config::CtvActivationConfiguration>(),
        .BroadcastService = New<System::BroadcastService>(network_),
        .Network = network_,
        .Machine = New<System::Machine>(),
    });
    Connection detections_;
    Ref<CtvActivationDevice> device_;
    QStringList told_;
};
} // namespace

TEST_F(Pairing, AnAnswerIsAGrantOnlyWithAddressAndPassword) {
    ASSERT_NO_FATAL_FAILURE(Pair());
    // An unknown type has to pass in silence: an event would spoil the next Tells, an alert the
    // comparison at the end.
    Send(phone_->Envelope("something.new"));
    Send(phone_->Envelope("login.granted", Credentials).chopped(1)); // the end of the stream will do
    EXPECT_TRUE(Tells("Granted robin@quillon.example secret"));
    EXPECT_FALSE(device_->IsLoginDeclined);
    for (const QByteArray& answer :
         {phone_->Envelope("login.granted", Fields({{"email", "robin@quillon.example"}})),
          phone_->Envelope("login.granted", Fields({{"password", "secret"}})),
          phone_->Envelope("login.granted", {}),
          phone_->Envelope("login.declined")}) {
        Send(answer);
        EXPECT_TRUE(Tells("Declined"));
        // Set back to false, so that the next answer has to set it anew.
        EXPECT_TRUE(std::exchange(device_->IsLoginDeclined, false));
    }
    EXPECT_EQ(alerts_.Lines.join('\n'), "");
}

TEST_F(Pairing, AHostHasOneCompanionUntilTheServiceStops) {
    ASSERT_NO_FATAL_FAILURE(Pair());
    // The same companion announced again must cause no event; the Tells below would show it.
    RunToEnd(phone_->AnnounceAsync());
    phone_->PeerId = "restarted";
    RunToEnd(phone_->AnnounceAsync());
    EXPECT_TRUE(Tells("disconnected,detected"));
    ASSERT_EQ(service_->Devices().size(), 1);
    EXPECT_EQ(service_->Devices()[0]->PeerId, "restarted");

    service_->Stop();
    EXPECT_TRUE(service_->Devices().empty());
    EXPECT_TRUE(Testing::Throws<System::SocketFailure>(phone_->SendAsync("\n")));
    // The service can be started again after Stop. The exact "detected" below also requires that
    // Stop has reported no disconnection.
    RunToEnd(service_->StartAsync());
    RunToEnd(phone_->AnnounceAsync());
    EXPECT_TRUE(Tells("detected"));
}

TEST_F(Pairing, ACompanionThatCouldNotBeReachedIsFoundAgain) {
    // Announced before StartAsync, the phone cannot be connected to. The failed device has to be
    // dropped, or Pair would wait in vain for the same PeerId to be detected again.
    RunToEnd(phone_->AnnounceAsync());
    ASSERT_TRUE(Tells("detected"));
    EXPECT_TRUE(Testing::Throws<System::SocketFailure>(device_->ConnectAsync()));
    EXPECT_TRUE(Tells("disconnected"));
    Pair();
}

TEST_F(Pairing, ACompanionIsKeptWhileItAnswersPings) {
    ASSERT_NO_FATAL_FAILURE(Pair());
    // From here on the test sends the pongs itself, at times of its choosing.
    phone_->AnswersPings = false;
    for (int round = 0; round < 5; ++round) {
        Clock::Advance(10s);
        ASSERT_TRUE(Hears("ping"));
        // Late, but within the 30 s that end the connection below. Five rounds of 35 s make 175 s,
        // so a pong has to renew the time.
        Clock::Advance(25s);
        Send(phone_->Envelope("pong"));
        Send(phone_->Envelope("login.declined")); // shows when the pong has been read
        ASSERT_TRUE(Tells("Declined"));
    }
    Clock::Advance(10s);
    ASSERT_TRUE(Hears("ping"));
    Clock::Advance(30s);
    EXPECT_TRUE(Tells("disconnected"));
    EXPECT_TRUE(Alerts("Timeout waiting for pong message"));
    EXPECT_TRUE(service_->Devices().empty());
}

TEST_F(Pairing, ForgedAndRecordedMessagesGrantNothing) {
    ASSERT_NO_FATAL_FAILURE(Pair());
    // The bytes are kept because the same envelope has to be sent more than once.
    const QByteArray recorded = phone_->Envelope("login.granted", Credentials);
    Send(recorded);
    ASSERT_TRUE(Tells("Granted robin@quillon.example secret"));
    // The leading space changes the line but not its JSON, so comparing whole lines would not find
    // that repeat. None of the four may end the connection, as the messages after them still have
    // to arrive.
    for (const QByteArray& line :
         {recorded, QByteArray(' ' + recorded), QByteArray("{}\n"), QByteArray("\n")}) {
        Send(line);
        EXPECT_TRUE(Alerts("Exception reading CTV Activation message")) << line.data();
    }
    // A correctly signed grant under another AppId raises no event: Tells finds just the refusal
    // that follows it.
    phone_->AppId = "com.other";
    Send(phone_->Envelope("login.granted", Credentials));
    phone_->AppId = "com.quillon.quillonplus";
    Send(phone_->Envelope("login.declined"));
    ASSERT_TRUE(Tells("Declined"));

    // Signed with a key other than the one announced, the message ends the connection instead of
    // merely being dropped.
    const auto ownKey = std::exchange(phone_->KeyPair, System::CryptoProvider::GenerateKeyPair());
    Send(phone_->Envelope("login.granted", Credentials));
    EXPECT_TRUE(Tells("disconnected"));

    phone_->KeyPair = ownKey;
    ASSERT_NO_FATAL_FAILURE(Pair());
    // CtvActivationSocket generates a key pair for itself, so what was encrypted for the former
    // pairing cannot be decrypted in this one, and its list of received messages is not needed to
    // refuse it.
    Send(recorded); // of the pairing before
    EXPECT_TRUE(Alerts("mac check in GCM failed"));
    EXPECT_TRUE(told_.isEmpty());
}

TEST_F(Pairing, ConnectionsThatSayTooMuchOrNothingAreClosed) {
    ASSERT_NO_FATAL_FAILURE(Pair());
    // No companion has been announced from host 3, so its connection closes although it has sent
    // nothing and the clock has not been jumped.
    const Line stranger = OpenFrom(3);
    EXPECT_TRUE(WaitUntil([&] { return IsClosed(stranger); }));

    const Line endless = OpenFrom(2);
    // Without a newline the line never ends, so its length has to stop it.
    endless->write(QByteArray(100'000, 'x'));
    EXPECT_TRUE(WaitUntil([&] { return IsClosed(endless); }));
    EXPECT_TRUE(Alerts("The line is too long."));

    std::vector<Line> silent;
    for (int i = 0; i < 200; ++i)
        silent.push_back(OpenFrom(2));
    const auto countOpen = [&] { return std::ranges::count(silent, false, IsClosed); };
    // Before the clock is jumped, fewer than 16 of the 200 may remain; the 10 s that follow use up
    // the time of the rest. Afterwards the companion must still get through.
    EXPECT_TRUE(WaitUntil([&] { return countOpen() < 16; })) << countOpen();
    Clock::Advance(10s);
    EXPECT_TRUE(WaitUntil([&] { return countOpen() == 0; })) << countOpen();

    Send(phone_->Envelope("login.declined"));
    EXPECT_TRUE(Tells("Declined"));
}

TEST_F(Pairing, AFloodOfBroadcastsCostsLittle) {
    Broadcast(R"({"payload": {"messageType": "pair", "peerId": "keyless"}})");
    EXPECT_TRUE(Alerts("Payload missing peer public key"));
    // Five rounds of five unusable broadcasts make 25, of which at most seven lines may reach the
    // log, and the real phone must still be detected after them.
    for (int i = 0; i < 5; ++i)
        for (const char* noise :
             {"",
              "null",
              R"({"payload": null})",
              R"({"payload": {"messageType": "ping", "peerId": "1"}})",
              R"({"payload": {"messageType": "pair", "peerId": "2", "context": {"publicKey": "AAAA"}}})"})
            Broadcast(noise);
    ASSERT_NO_FATAL_FAILURE(Pair());
    EXPECT_LT(alerts_.Lines.size(), 8);

    // Fifty new ids from one host may not keep another host waiting. With "other" among at most
    // three detections, no more than two of the restarts were reported.
    for (int restart = 0; restart < 50; ++restart) {
        phone_->PeerId = QString::number(restart);
        RunToEnd(phone_->AnnounceAsync());
    }
    const auto other = New<Phone>(*server_, 3);
    other->PeerId = "other";
    RunToEnd(other->AnnounceAsync());
    EXPECT_TRUE(WaitUntil([&] { return device_->PeerId == "other"; }));
    EXPECT_LT(told_.count("detected"), 4);
}

TEST_F(Pairing, AHostThatRepeatsABroadcastDoesNotHideTheCompanion) {
    const auto echo = New<Phone>(*server_, 3);
    echo->PeerId = phone_->PeerId;
    RunToEnd(echo->AnnounceAsync());
    ASSERT_TRUE(Tells("detected"));
    // The same PeerId from another host counts as a companion of its own, so whoever copies the id
    // first does not displace the real one.
    RunToEnd(phone_->AnnounceAsync());
    EXPECT_TRUE(Tells("detected"));
    for (const auto& phone : {echo, phone_}) {
        RunToEnd(phone->AnnounceAsync());
        // Nothing is expected, so there is no event to wait for; about 1,500 rounds of 200 µs give
        // the service its chance to report something.
        const TimeSpan later = Clock::Elapsed() + 300ms;
        WaitUntil([&] { return Clock::Elapsed() > later; });
    }
    EXPECT_EQ(told_, QStringList()); // they are known
}

TEST_F(Pairing, HostsThatHoldAllPlacesKeepNoOtherOut) {
    const auto names = [this] {
        QString all;
        for (const auto& device : service_->Devices())
            all += device->PeerId;
        return all;
    };
    std::map<QChar, Ref<Phone>> phones;
    const auto announce = [&](QChar name) {
        Ref<Phone>& phone = phones[name];
        // The character's code is the host number, 97 for 'a', so two names do not share a host,
        // and a name announced again comes from the same phone.
        if (!phone)
            phone = New<Phone>(*server_, name.unicode());
        phone->PeerId = name;
        RunToEnd(phone->AnnounceAsync());
        const TimeSpan later = Clock::Elapsed() + 300ms; // it has had its turn
        WaitUntil([&] { return Clock::Elapsed() > later; });
        return names();
    };
    for (const QChar name : QString("abcdefgh"))
        announce(name);
    ASSERT_EQ(names(), "abcdefgh");
    // Eight places are taken and none is free yet, so the ninth companion is left out.
    EXPECT_EQ(announce('O'), "abcdefgh");
    // After a minute a place can be taken over: 'b' goes, the oldest but for 'a', and the newcomer
    // joins at the end.
    Clock::Advance(1min);
    EXPECT_EQ(announce('O'), "acdefghO"); // the user is being asked about the first
    // Index 3 of "acdefghO" is 'e'. Having been declined it goes before 'c', which is older.
    service_->Devices()[3]->IsLoginDeclined = true;
    EXPECT_EQ(announce('b'), "acdfghOb");
}
