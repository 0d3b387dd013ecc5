#include "Kest/Sdk/Helpers/RetryManager.h"
#include "Kest/Sdk/Socket/SocketApi.h"
#include "Kest/Sdk/tests/TestAccess.h"
#include "Platform/Testing/Testing.h"
#include "ScriptedService.h"

#include <random>

using namespace Kest::Sdk;
using namespace Kest::Sdk::Socket;
using namespace Testing;
using Kest::Sdk::Orchestration::Models::Session;
using State = SocketConnectionState;

namespace {
struct NoteData : RecordOf<NoteData, SocketMessageData> {
    static constexpr char EventUrn[] = "urn:note";

    QString Text;

    QString Urn() const override { return EventUrn; }

    RECORD(FIELD(Text, "text"))
};

Ref<NoteData> Note(const QString& text) {
    const auto note = New<NoteData>();
    note->Text = text;
    return note;
}

class SocketManagerTest : public testing::Test, public Object {
protected:
    SocketManagerTest() {
        session_->SessionId = "s1";
        access_->Token->Region = "eu";
        Read(R"({
            "disabled": false,
            "client": {
                "endpoints": {
                    "edge-eu": {"href": "wss://eu/socket", "headers": {"a": "x y"}},
                    "edge-us": {"href": "wss://us/socket"}
                },
                "extras": {
                    "supportedProtocols": ["json", "protobuf"],
                    "protocolHeaders": {"json": "json", "protobuf": "proto"},
                    "regionalEndpointMapping": {"eu": "edge-eu", "us": "edge-us"}
                }
            },
            "extras": {
                "retryPolicy": {"retryBasePeriod": 2, "retryMultiplier": 2, "retryMaxAttempts": 5, "retryMaxPeriod": 5},
                "unacknowledgedEventBuffer": {"maxSize": 2},
                "messageDeduplicationStoreSize": 100
            }
        })");
    }

    void Read(const char* configuration) {
        configuration_ = FromJson<SocketManagerConfiguration>(Json::Parse(configuration));
        manager_ = New<SocketManager>(
            SocketSession{
                .Access = access_,
                .GetSessionAsync = [this](CancellationToken token) { return GetSessionAsync(token); },
                .StashedSession = [this] { return session_; },
                .ExchangeOffDeviceTokenAsync =
                    [this](QString token, auto, auto) { return ExchangeAsync(token); },
            },
            [this] { return New<ScriptedService::WebSocket>(service_.Get()); },
            New<EnvironmentInfo>(),
            configuration_
        );
        api_ = New<SocketApi>(manager_);
        api_->RegisterMessageType<NoteData>();
        api_->MessageReceived.Connect(this, [this](SocketMessage& message) {
            if (const auto note = message.Data.As<NoteData>())
                heard_ += note->Text;
            else
                heard_ += message.EventType;
        });
        api_->ConnectionStateChanged.Connect(this, [this](ConnectionStateChangedEventArgs& args) {
            states_ += NameOf(args.State);
        });
    }

    Task<Ref<Session>> GetSessionAsync(CancellationToken token) {
        co_await Wait(isSessionKnown_.Task(), token);
        co_return session_;
    }

    Task<> ExchangeAsync(QString token) {
        if (token != "good")
            throw Services::Token::TokenExchangeUnauthorizedException();
        co_return;
    }

    void Start() { RunToEnd(api_->StartAsync()); }
    void Write(const QByteArray& type, const QByteArray& id, const QByteArray& data = "{}") {
        service_->Open->Write(ScriptedService::Envelope(type, id, data));
    }
    void WriteNote(const QByteArray& text) { Write("urn:note", text, R"({"text":")" + text + R"("})"); }

    QString Received() { // by the service
        QStringList texts;
        for (const Json& envelope : std::exchange(service_->Received, {}))
            texts += envelope[u"data"][u"text"].ToText();
        return texts.join(u' ');
    }

    QString States() { return std::exchange(states_, {}).join(u' '); }

    FrozenClock clock_;
    AlertLog alerts_;
    QStringList heard_;
    QStringList states_;
    Ref<ScriptedService> service_ = New<ScriptedService>();
    Ref<TestAccess> access_ = New<TestAccess>();
    Ref<Session> session_ = New<Session>();
    Completion<> isSessionKnown_ = [] {
        Completion<> known;
        known.Set();
        return known;
    }();
    Ref<SocketManagerConfiguration> configuration_;
    Ref<SocketManager> manager_;
    Ref<SocketApi> api_;
};
} // namespace

TEST_F(SocketManagerTest, WhoWaitsForAMessageSkipsOthersUnlessItMustBeTheNext) {
    const auto connection = New<LogSynchronizer>(
        New<ScriptedService::WebSocket>(service_.Get()),
        configuration_->Client,
        SocketMessageTypes{
            {NoteData::EventUrn, &NoteData::StaticType()},
            {ReconnectMessageData::EventUrn, &ReconnectMessageData::StaticType()},
        }
    );
    RunToEnd(connection->OpenConnectionAsync(access_->Token, {}, {}));
    const auto sometime = connection->WaitForEventAsync<NoteData>(false, {});
    const auto next = connection->WaitForEventAsync<NoteData>(true, {});
    Write(ReconnectMessageData::EventUrn, "1");
    WriteNote("hello");
    EXPECT_EQ(RunToEnd(sometime)->Text, "hello");
    EXPECT_TRUE(Throws<Services::Socket::IncorrectEventTypeException>(next));
}

TEST_F(SocketManagerTest, ComesBackWhateverGoesWrong) {
    for (const EnumInfo::Entry& fault : InfoOf<SocketFault>().Entries()) {
        service_->Faults = {SocketFault(fault.Value), SocketFault(fault.Value)};
        const auto started = api_->StartAsync();
        Clock::Advance(2min);
        EXPECT_FALSE(RunToEnd(Settle(started)).Failure) << fault.Name.toStdString();
        ASSERT_EQ(api_->CurrentConnectionState(), State::Connected) << fault.Name.toStdString();
        ASSERT_TRUE(service_->Open) << fault.Name.toStdString();
        WriteNote(fault.Name.toLatin1());
        EXPECT_EQ(heard_.value(heard_.size() - 1), fault.Name);

        service_->Faults = {SocketFault(fault.Value)};
        service_->Open->End();
        Clock::Advance(2min);
        ASSERT_EQ(api_->CurrentConnectionState(), State::Connected) << fault.Name.toStdString();
        api_->Stop();
        EXPECT_FALSE(service_->Open);
    }
    for (const QString& line : std::as_const(alerts_.Lines)) // whatever it was, it counts as one of the line
        EXPECT_TRUE(line.contains("Services.NetworkException")) << line.toStdString();
}

// Days of trouble: connections break at any step, the service sends its messages until it has seen a
// connection survive them, and among them what nobody can read.
TEST_F(SocketManagerTest, HearsEachMessageOnceThroughAllTrouble) {
    std::mt19937 random(1);
    const auto oneIn = [&](int count) { return random() % count == 0; };
    Start();
    QStringList sent;
    for (int i = 0; i < 2000; ++i) {
        const QByteArray text = QByteArray::number(i);
        sent += text;
        do {
            while (!service_->Open || api_->CurrentConnectionState() != State::Connected) {
                if (api_->CurrentConnectionState() == State::Closed) // all attempts have failed
                    Detach(api_->StartAsync(), "Unable to start");
                Clock::Advance(1s);
            }
            WriteNote(text);
            if (oneIn(3))
                service_->Open->Write(
                    oneIn(2) ? "{\"type\":" : ScriptedService::Envelope("urn:unknown", "x", "1")
                );
            if (oneIn(10)) {
                service_->Faults.push_back(SocketFault(random() % InfoOf<SocketFault>().Entries().size()));
                service_->Open->End();
            }
        } while (oneIn(4));
    }
    EXPECT_EQ(heard_, sent);
}

TEST_F(SocketManagerTest, WaitsLongerAfterEachAttemptAndGivesUpInTheEnd) {
    service_->Faults.assign(5, SocketFault::NoNetwork);
    const auto first = api_->StartAsync();
    const auto second = api_->StartAsync(); // joins it
    std::vector<TimeSpan> waits;
    TimeSpan last = Clock::Elapsed();
    while (!first.IsCompleted()) {
        const auto attempts = service_->Requests.size();
        Clock::Advance(1s);
        if (service_->Requests.size() > attempts)
            waits.push_back(Clock::Elapsed() - std::exchange(last, Clock::Elapsed()));
    }
    EXPECT_EQ(waits, (std::vector<TimeSpan>{2s, 4s, 5s, 5s}));
    EXPECT_EQ(service_->Requests.size(), 5);
    EXPECT_EQ(service_->Requests[0], "wss://eu/socket?a=x%20y");
    EXPECT_TRUE(Throws<ConnectionStartException>(first));
    EXPECT_TRUE(Throws<ConnectionStartException>(second));
    EXPECT_EQ(api_->CurrentConnectionState(), State::Closed);
    Start();
    Start();
    EXPECT_EQ(service_->Requests.size(), 6);

    service_->Faults.assign(5, SocketFault::NoNetwork);
    service_->Open->End(); // and now nobody waits
    Clock::Advance(2min);
    EXPECT_EQ(api_->CurrentConnectionState(), State::Closed);

    Start();
    api_->Suspend();
    service_->Faults.assign(5, SocketFault::NoNetwork); // when the machine wakes up
    const Task<> resumed = api_->ResumeAsync();
    Clock::Advance(2min);
    RunToEnd(resumed);
}

// The service may close every connection as soon as it is made.
TEST_F(SocketManagerTest, DoesNotComeBackAtOnceAfterShortConnections) {
    service_->Faults.assign(100, SocketFault::ClosesAfterAnswer);
    Detach(api_->StartAsync(), "Unable to start");
    Clock::Advance(20s);
    EXPECT_LE(service_->Requests.size(), 6); // ever more seldom
}

// A service that is overloaded may ask everybody to move, and so may the next one.
TEST_F(SocketManagerTest, AServiceThatKeepsSendingItAwayIsNotStormed) {
    Start();
    for (int second = 0; second < 20; ++second) {
        Write(ReconnectMessageData::EventUrn, QByteArray::number(second));
        EXPECT_EQ(api_->CurrentConnectionState(), State::Connected);
        Clock::Advance(1s);
    }
    EXPECT_GE(service_->Requests.size(), 4);
    EXPECT_LE(service_->Requests.size(), 6);
}

TEST_F(SocketManagerTest, AStopEndsTheLifeAtAnyStep) {
    const struct {
        const char* Step;
        std::function<void()> Prepare;
        State Expected;
    } steps[]{
        {"session", [this] { isSessionKnown_ = {}; }, State::Connecting},
        {"opening", [this] { service_->Faults = {SocketFault::NeverOpens}; }, State::Connecting},
        {"answer", [this] { service_->Faults = {SocketFault::NeverAnswers}; }, State::Connecting},
        {"pause", [this] { service_->Faults = {SocketFault::NoNetwork}; }, State::Disconnected},
        {"connected", [] {}, State::Connected},
    };
    for (const auto& [step, prepare, expected] : steps) {
        prepare();
        const auto started = api_->StartAsync();
        EXPECT_EQ(api_->CurrentConnectionState(), expected) << step;
        api_->Suspend();
        EXPECT_EQ(api_->CurrentConnectionState(), State::Closed) << step;
        EXPECT_EQ(Throws<Cancelled>(started), expected != State::Connected) << step;
        const auto attempts = service_->Requests.size();
        isSessionKnown_.Set(); // what was under way may still end
        Clock::Advance(1h);
        EXPECT_EQ(service_->Requests.size(), attempts) << step;
        EXPECT_FALSE(service_->Open) << step;

        RunToEnd(api_->ResumeAsync());
        EXPECT_EQ(api_->CurrentConnectionState(), State::Connected) << step;
        api_->Stop();
        api_->Suspend();
        RunToEnd(api_->ResumeAsync());
        EXPECT_EQ(api_->CurrentConnectionState(), State::Closed) << step; // as it was
    }
    EXPECT_TRUE(service_->Closed.contains("1000 Normal closure."));
}

TEST_F(SocketManagerTest, HandlersMayEndItsLife) {
    const auto stopAt = [this](State state) {
        return api_->ConnectionStateChanged.Connect([this, state](ConnectionStateChangedEventArgs& args) {
            if (args.State == state)
                api_->Stop();
        });
    };
    for (const State state : {State::Connecting, State::Connected, State::Disconnected}) {
        const Connection stopping = stopAt(state);
        Detach(Settle(api_->StartAsync()), {});
        if (service_->Open)
            service_->Open->End();
        Clock::Advance(1h);
        EXPECT_EQ(api_->CurrentConnectionState(), State::Closed) << NameOf(state).toStdString();
        EXPECT_FALSE(service_->Open);
    }
    Start();
}

TEST_F(SocketManagerTest, MessagesWaitForAConnection) {
    EXPECT_TRUE(Throws<Socket::SendMessageFailureException>(api_->SendMessageAsync(Note("0"))));
    service_->Faults = {SocketFault::NeverAnswers};
    const auto started = api_->StartAsync();
    RunToEnd(api_->SendMessageAsync(Note("1")));
    RunToEnd(api_->SendMessageAsync(Note("2")));
    api_->Stop(); // they outlast it
    EXPECT_TRUE(Throws<Cancelled>(started));
    session_->SessionId = "s2";
    Start();
    EXPECT_EQ(service_->Received[0][u"subject"].ToText(), "sessionId=s2,profileId=");
    EXPECT_EQ(Received(), "1 2");
    RunToEnd(api_->SendMessageAsync(Note("3")));
    EXPECT_EQ(Received(), "3");

    // The connection ends as soon as it is made: nothing was handed over yet.
    service_->Faults = {SocketFault::ClosesAfterAnswer};
    service_->Open->End();
    RunToEnd(api_->SendMessageAsync(Note("4")));
    Clock::Advance(1min);
    EXPECT_EQ(Received(), "4");
}

TEST_F(SocketManagerTest, AMessageThatTheServiceCouldNotTakeGoesOutOnceMore) {
    Start();
    for (const char* text : {"1", "2", "3"}) {
        RunToEnd(api_->SendMessageAsync(Note(text)));
        Clock::Advance(1ms); // or none of them would be the earliest
    }
    const std::vector<Json> sent = service_->Received;
    service_->Received.clear();
    auto answer = [&, id = 0](int index, const char* status) mutable {
        const QByteArray eventId = sent[index][u"id"].ToText().toLatin1();
        Write(
            ReceivedMessageData::EventUrn,
            "r" + QByteArray::number(++id),
            R"({"eventId":")" + eventId + R"(","status":")" + status + R"("})"
        );
        return std::exchange(service_->Received, {}).size();
    };
    EXPECT_EQ(answer(0, "rejected.internal-failure"), 0); // two are kept at most
    EXPECT_EQ(answer(1, "rejected.internal-failure"), 1);
    EXPECT_EQ(answer(1, "rejected.internal-failure"), 0);
    EXPECT_EQ(answer(2, "delivered.sync"), 0);
    Write(ReceivedMessageData::EventUrn, "for nothing", R"({"status":"delivered.sync"})");
    EXPECT_EQ(heard_, QStringList(3, ReceivedMessageData::EventUrn));
}

TEST_F(SocketManagerTest, MovesToAnotherRegionWithoutAGap) {
    Start();
    States();
    Write(ReconnectMessageData::EventUrn, "m", R"({"region":"moon"})");
    Clock::Advance(1min);
    EXPECT_EQ(service_->Requests.size(), 1); // where nobody is
    ScriptedService::WebSocket* old = service_->Open;
    service_->Faults = {SocketFault::NeverAnswers};
    Write(ReconnectMessageData::EventUrn, "r", R"({"region":"us"})");
    Clock::Advance(2s);
    EXPECT_EQ(service_->Requests.last(), "wss://us/socket");
    old->Write(ScriptedService::Envelope("urn:note", "1", R"({"text":"1"})"));
    EXPECT_EQ(heard_, QStringList("1")); // the old connection is still in use
    EXPECT_EQ(service_->Closed, QStringList());
    Clock::Advance(1min);
    EXPECT_EQ(service_->Closed, QStringList("1000 Normal closure."));
    EXPECT_EQ(service_->Requests.last(), "wss://us/socket");
    EXPECT_EQ(States(), "");
    WriteNote("1");
    WriteNote("2");
    EXPECT_EQ(heard_, QStringList({"1", "2"}));

    Clock::Advance(1min);
    service_->Open->End();
    EXPECT_EQ(States(), "Disconnected Connecting Connected");
    EXPECT_EQ(service_->Requests.last(), "wss://eu/socket?a=x%20y");
}

TEST_F(SocketManagerTest, FollowsWhatTheServiceTells) {
    QStringList told;
    const AnyRef acceptance = api_->AcceptSignIns();
    const Connection signIns =
        api_->OffDeviceTokenRefreshed.Connect([&](OffDeviceTokenRefreshedEventArgs& args) {
            told += args.Error ? "failed" : args.ActionGrant + u' ' + args.OffDeviceRedemptionFlow;
        });
    const Connection ages =
        api_->AgeVerificationStateChanged.Connect([&](AgeVerificationChangedEventArgs& args) {
            told += NameOf(args.FlowState) + u' ' + args.Details->AccountId + u' ' + args.Details->ErrorCode;
        });
    Start();
    Write(TokenRefreshMessageData::EventUrn, "1", R"({"sessionId":"other","reason":"x"})");
    Write(TokenRefreshMessageData::EventUrn, "2", R"({"reason":"why"})");
    EXPECT_EQ(access_->Refreshes, QStringList("why"));
    Write(
        OffDeviceTokenRefreshMessageData::EventUrn,
        "3",
        R"({"refreshToken":"good","actionGrant":"g","offDeviceRedemptionFlow":"f"})"
    );
    Write(OffDeviceTokenRefreshMessageData::EventUrn, "4", R"({"refreshToken":"bad"})");
    Write("urn:pryx:event:age-verification:redeem:completed", "5", R"({"accountId":"a"})");
    Write("urn:pryx:event:age-verification:request:errored", "6", R"({"accountId":"a","errorCode":"e"})");
    Clock::Advance(10s); // between two tokens
    EXPECT_EQ(told, QStringList({"g f", "failed", "RequestFailure a e", "RedeemCompleted a "}));
    EXPECT_EQ(access_->Refreshes, QStringList({"why", "age-verification"}));
    Write(UnauthenticatedMessageData::EventUrn, "7"); // between socket and service
    EXPECT_EQ(heard_, QStringList());
}

TEST_F(SocketManagerTest, ManyWishesForAnotherTokenCostTwo) {
    Start();
    for (const char* id : {"1", "2", "3", "4"}) {
        Write(TokenRefreshMessageData::EventUrn, id, R"({"reason":"x"})");
        Write(
            "urn:pryx:event:age-verification:redeem:completed", id + QByteArray("a"), R"({"accountId":"a"})"
        );
    }
    EXPECT_EQ(access_->Refreshes.size(), 1);
    Clock::Advance(1min);
    EXPECT_EQ(access_->Refreshes.size(), 2); // the last wish may have had another cause
    Write(TokenRefreshMessageData::EventUrn, "5", R"({"reason":"x"})");
    EXPECT_EQ(access_->Refreshes.size(), 3);
    Write(TokenRefreshMessageData::EventUrn, "6", R"({"reason":"x"})");
    EXPECT_FALSE(access_->IsDue);
    api_->Suspend(); // while it waits
    EXPECT_TRUE(access_->IsDue);
}

TEST_F(SocketManagerTest, OnlyACompleteConfigurationEnablesIt) {
    const char* extras = R"("client":{},"extras":{"retryPolicy":{"retryMaxAttempts":1}})";
    const struct {
        QByteArray Configuration;
        State Expected;
    } cases[]{
        {QByteArray("{\"disabled\":false,") + extras + "}", State::Closed},
        {QByteArray("{\"disabled\":true,") + extras + "}", State::Disabled},
        {QByteArray("{") + extras + "}", State::Disabled},
        {R"({"disabled":false,"client":{},"extras":{}})", State::Disabled},
        {R"({"disabled":false})", State::Disabled},
    };
    for (const auto& [configuration, expected] : cases) {
        Read(configuration);
        EXPECT_EQ(api_->CurrentConnectionState(), expected) << configuration.toStdString();
        const auto started = RunToEnd(Settle(api_->StartAsync())); // the others know no region
        EXPECT_EQ(bool(started.Failed<SocketDisabledException>()), expected == State::Disabled);
    }
    EXPECT_TRUE(Throws<SocketDisabledException>(api_->SendMessageAsync(Note("1"))));
    const SocketManager without({}, {}, New<EnvironmentInfo>(), configuration_);
    EXPECT_EQ(without.SocketDisabledReason(), SocketDisabledReason::Platform);
}

TEST_F(SocketManagerTest, ARefusedConnectionHasItsReason) {
    using namespace Services::Socket;
    struct Refusing : Object, System::IWebSocket {
        explicit Refusing(int status) : Status(status) {}
        Task<System::SocketAnswer> OpenAsync(System::SocketRequest, CancellationToken) override {
            co_return System::SocketAnswer{Status, "other"};
        }
        Task<> SendAsync(QString, CancellationToken) override { co_return; }
        void Close(int code, const QString&) override { Code = code; }
        int Status;
        int Code = 0;
    };
    const struct {
        int Status;
        const char* Region;
        const char* Expected;
    } cases[]{
        {400, "eu", "ConnectBadRequestException"},
        {403, "eu", "ConnectForbiddenException"},
        {415, "eu", "ConnectUnsupportedMediaTypeException"},
        {426, "us", "ConnectUpgradeRequiredException"},
        {503, "eu", "ConnectServerError"},
        {302, "eu", "ServiceRequestException"},
        {101, "eu", "UnrecognizedProtocolException"},
        {101, "asia", "ConnectUnrecognizedRegionException"},
        {101, "", "ConnectEmptyRegionException"},
    };
    const auto token = New<AccessToken>();
    for (const auto& [status, region, expected] : cases) {
        const auto socket = New<Refusing>(status);
        const auto connection = New<LogSynchronizer>(socket, configuration_->Client, SocketMessageTypes());
        const auto opened = RunToEnd(Settle(connection->OpenConnectionAsync(token, region, {})));
        ASSERT_TRUE(opened.Failure);
        EXPECT_EQ(opened.Failure->Name(), expected);
        EXPECT_EQ(socket->Code, opened.Failed<UnrecognizedProtocolException>() ? 4003 : 0);
    }
}

TEST(SocketMessageTest, HaveTheirFormOnTheWire) {
    const FrozenClock clock;
    struct About : NoteData {
        Dict<QString> SubjectValues() const override { return {{"groupId", "g"}}; }
        QString SchemaPath() const override { return "/note.yaml"; }
    };
    const auto about = New<About>();
    about->Text = "hello";
    const auto message = CreateSocketMessage(about, {"urn:me", "https://schemas", "s1", "p1"});
    message->EventId = "1";
    EXPECT_EQ(
        QString::fromUtf8(ToJson(*message).Write()),
        R"({"id":"1","type":"urn:note","source":"urn:me","time":"0001-01-01T00:00:00.0000000Z","data":{"text":"hello"},)"
        R"("specversion":"0.3","schemaurl":"https://schemas/note.yaml","datacontenttype":"application/json;charset=utf-8",)"
        R"("subject":"groupId=g,sessionId=s1,profileId=p1"})"
    );
    const auto types = GetSdkSupportedTypes();
    for (const char* broken :
         {"", "[]", "null", "{}", R"({"type":null})", R"({"type":"urn:pryx:event:edge:sdk:authentication"})"})
        EXPECT_THROW(ReadSocketMessage(broken, types), Failure) << broken;
    const auto read = ReadSocketMessage(
        ScriptedService::Envelope(ReceivedMessageData::EventUrn, "1", R"({"status":"new","more":1})"), types
    );
    EXPECT_EQ(read->Data.As<ReceivedMessageData>()->Status, ReceivedMessageStatus::Other);
}
