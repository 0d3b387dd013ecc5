// One device against a service that says what the test wants, while time stands still.
#include "Kest/Sdk/Socket/SocketExceptions.h"
#include "Kest/Sdk/Socket/tests/ScriptedService.h"
#include "Pryx/Media/Tandro/TandroAddIn.h"
#include "Pryx/Media/tests/PlayerFixture.h"
#include "TandroSocket.h"

#include <QRegularExpression>

using namespace Pryx::Media::Tandro;
using namespace Testing;

namespace {
// In the texts of these tests, #1 stands for the id 00000001-0000-…
QUuid Id(uint number) {
    // Only 0 to 9 can be used, since Say and Shortened know ids of a single digit.
    return QUuid(number, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0);
}

const QUuid TheGroup = Id(1);
const QUuid Me = Id(2);
const QUuid MyDevice = Id(3);
const QUuid ThePlayhead = Id(5); // #4 is the other member

// Makes JSON short enough to compare by eye, with ids such as #1 and no quotes. The ids of the
// tests go first, as the second pattern fits them too and would turn them into question marks.
QString Shortened(QString text) {
    static const QRegularExpression ours("0000000(\\d)-0000-0000-0000-0{12}");
    static const QRegularExpression random("[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}");
    return text.replace(ours, "#\\1").replace(random, "?").remove(u'"');
}

class TandroTest : public testing::Test {
protected:
    TandroTest() { Api->SetProfile(TandroUserProfile{"robin", "Robin", "avatar-3"}); }

    // "$name" is echoed from the last request.
    void Say(const QString& event, QString data) {
        static const QRegularExpression id("#(\\d)");
        static const QRegularExpression echo("\\$(\\w+)");
        // Each round replaces one name by its value in the newest request, until no $ is left. A
        // request must therefore have been received before a text with an echo is said.
        for (QRegularExpressionMatch found; (found = echo.match(data)).hasMatch();)
            data.replace(
                found.captured(), u'"' + Service->Received.back()[u"data"][found.captured(1)].ToText() + u'"'
            );
        data.replace(id, "\"0000000\\1-0000-0000-0000-000000000000\"");
        const QString type = "urn:pryx:event:tandro:coreServices:" + event;
        Service->Open->Write(
            ScriptedService::Envelope(type.toUtf8(), QByteArray::number(++said_), data.toUtf8())
        );
    }

    QString LastRequest() const {
        const Json& last = Service->Received.back();
        return last[u"type"].ToText().remove("urn:pryx:event:tandro:fed:") + u' ' +
            Shortened(last[u"data"].Write());
    }

    // Puts the user into group #1 as profile #2 on device #3, beside #4, who is the host unless
    // told otherwise. The answer is handled within Say, so the join must be complete right after
    // it.
    void Join(const char* host = "#4") {
        const auto joined = Api->JoinGroupAsync(TheGroup, {});
        Say("group:joined",
            QString(R"({"groupProfileId": #2, "groupDeviceId": #3, "groupState": {"groupId": #1,
            "hostGroupProfileId": %1, "profiles": [{"groupProfileId": #4, "deviceCount": 1},
            {"groupProfileId": #2, "deviceCount": 1}]}})")
                .arg(host));
        ASSERT_TRUE(joined.IsCompleted());
    }

    // Answers the newest request, which must be a latency check, as its id and time are sent back.
    // The ids inside the playhead text are replaced in Say, together with the rest.
    void AnswerCheck(const QString& playhead, int nextDelay = 0) {
        Say("latencyCheck:latencyCheckAcknowledged",
            QString(R"({"checkRequestedId": $checkRequestedId,
            "checkRequestedAtTime": $checkRequestedAtTime, "nextCheckDelayMs": %1, "playheadUpdated": %2})")
                .arg(nextDelay)
                .arg(playhead));
    }

    const AlertLog Alerts;
    const Ref<ScriptedService> Service = New<ScriptedService>();
    // Made before Api, so that time already stands still when Api is created.
    PlayerFixture Playback; // stops the clock
    const Ref<Pryx::Config::TandroConfiguration> Configuration = New<Pryx::Config::TandroConfiguration>();
    const Ref<TandroApi> Api =
        MakeTandroApi([this] { return New<ScriptedService::WebSocket>(Service.Get()); }, Configuration);

private:
    int said_ = 0;
};

// For a case of a table, which needs all of it afresh.
template <class Fixture>
struct Fresh final : Fixture {
    // Has to be there, as testing::Test leaves it pure virtual. Nothing runs SetUp on an object
    // made by hand, so the fixtures prepare everything in their constructors and in Hear or Run.
    void TestBody() override {}
};
} // namespace

TEST(RingBuffer, KeepsTheLastItems) {
    RingBuffer<int> buffer(3);
    for (const int each : {1, 2, 3, 4})
        buffer.Add(each);
    EXPECT_EQ(buffer.GetItems(), List<int>({2, 3, 4}));
    EXPECT_EQ(buffer.Count(), 3);
}

TEST(WeightedRingBuffer, FavoursWhatIsNewAndTypical) {
    // In the fourth case the mean is 200 and the deviations are 100, 100 and 200, so 400 weighs
    // nothing and 100 remains. In the last one 9000 has already been pushed out of the 3 places.
    const std::pair<std::vector<int>, double> cases[]{
        {{}, 0}, {{70}, 70}, {{100, 200}, 166.67}, {{100, 100, 400}, 100}, {{9000, 300, 300, 300}, 300}
    };
    for (const auto& [milliseconds, average] : cases) {
        WeightedRingBuffer buffer(3);
        for (const int each : milliseconds)
            buffer.Add(each * 1ms);
        EXPECT_NEAR(ToSeconds(buffer.GetWeightedAverage()) * 1000, average, 0.01);
    }
}

TEST_F(TandroTest, RequestsAreWrittenAsTheServiceReadsThem) {
    const CancellationSource end;
    const CancellationToken token = end.Token();
    // A request is written as soon as it is made, so its text can be compared right away. Nothing
    // answers here; the tasks stay open until the token is cancelled.
    const auto expect = [&](const AnyTask& request, const QString& text) {
        Detach(request, "It has failed");
        EXPECT_EQ(LastRequest(), text);
    };
    // Shows that the rest below a millisecond is cut off: rounding would give 62000.
    const TimeSpan position = 61'999'900us;
    expect(
        Api->CreateGroupAsync("film", 90s, token),
        "group:createRequested {requestId:?,contentId:film,contentDurationMs:90000,"
        "profileName:Robin,profileAvatarId:avatar-3,deviceName:Xbox One}"
    );
    expect(
        Api->JoinGroupAsync(TheGroup, token),
        "group:joinRequested {groupId:#1,profileName:Robin,profileAvatarId:avatar-3,deviceName:Xbox One}"
    );
    expect(Api->LeaveGroupAsync(TheGroup, Me, token), "group:profileLeaveRequested {groupId:#1}");
    expect(Api->DeviceLeaveAsync(TheGroup, MyDevice, token), "group:deviceLeaveRequested {groupId:#1}");
    expect(Api->GetAllGroupStatesAsync(token), "group:groupStateRequested {}");
    expect(
        Api->CreatePlayheadAsync(TheGroup, {}, "next", 5s, PlayState::Paused, token),
        "playhead:createRequested {contentId:next,contentDurationMs:5000,"
        "playState:paused,currentPlayheadId:null,requestId:?,groupId:#1}"
    );
    expect(
        Api->SeekAsync(TheGroup, ThePlayhead, position, PlayState::Playing, token),
        "playhead:seekRequested "
        "{playState:playing,playheadId:#5,playheadPositionMs:61999,requestId:?,groupId:#1}"
    );
    expect(
        Api->SendReactionAsync(TheGroup, ThePlayhead, "wink", position, token),
        "reactions:reactionSent {playheadId:#5,reactionId:wink,playheadPositionMs:61999,groupId:#1}"
    );
    // Ends the requests still open. That no alert follows shows that a cancellation is not
    // reported as a failure.
    end.Cancel();
    EXPECT_EQ(Alerts.Lines, QStringList());
}

// A join or leave in another group still raises its event but leaves this group alone, as the #9
// cases show. A join of a member already there raises nothing and moves it to the end with its new
// count. A device that joins comes without a profile and is counted for the user's own, unless it
// is this very device.
TEST(TandroApi, MessagesChangeTheGroupAndAreTold) {
    struct Case {
        const char* Event;
        const char* Data;
        // In "joined; #4x1 #2x1 #6x0 on #3" one event was raised, and #6 is there with no device
        // yet.
        const char* Outcome; // what is raised; the members with their devices, and this device
    };
    // clang-format off
    const Case cases[]{
        {"group:profileJoined", R"({"groupId": #1, "profile": {"groupProfileId": #6}})", "joined; #4x1 #2x1 #6x0 on #3"},
        {"group:profileJoined", R"({"groupId": #1, "profile": {"groupProfileId": #4, "deviceCount": 2}})", "; #2x1 #4x2 on #3"},
        {"group:profileJoined", R"({"groupId": #9, "profile": null})", "joined; #4x1 #2x1 on #3"},
        {"group:profileLeft", R"({"groupId": #1, "groupProfileId": #4})", "the host left; #2x1 on #3"},
        {"group:profileLeft", R"({"groupId": #1, "groupProfileId": #2})", "I left; no group"},
        {"group:profileLeft", R"({"groupId": #9, "groupProfileId": #4})", "left; #4x1 #2x1 on #3"},
        {"group:deviceJoined", R"({"groupId": #1, "groupDeviceId": #7})", "; #4x1 #2x2 on #3"},
        {"group:deviceJoined", R"({"groupId": #1, "groupDeviceId": #3})", "; #4x1 #2x1 on #3"},
        {"group:deviceLeft", R"({"groupId": #1, "groupDeviceId": #3})", "; #4x1 #2x0"},
        {"group:deviceLeaveErrored", R"({"groupId": #1, "code": "DEVICE_NOT_IN_GROUP"})", "; #4x1 #2x1"},
        {"group:groupStateErrored", R"({"groupId": #1, "code": "PROFILE_NOT_IN_GROUP"})", "; no group"},
        {"group:groupStateErrored", R"({"groupId": #1, "code": "SOMETHING_NEW"})", "; #4x1 #2x1 on #3"},
        {"group:joinErrored", R"({"groupId": #1, "code": "GROUP_FULL"})", "; #4x1 #2x1 on #3"},
        {"group:groupStateAcknowledged", R"({"items": []})", "; #4x1 #2x1 on #3"}, // nobody has asked
        {"playhead:playheadUpdated", R"({"groupId": #1, "lastUpdateReason": 0})", "seeked; #4x1 #2x1 on #3"},
        {"playhead:playheadUpdated", R"({"groupId": #1, "lastUpdateReason": "UserPaused"})", "paused; #4x1 #2x1 on #3"},
        {"playhead:playheadUpdated", R"({"groupId": #1, "lastUpdateReason": 17})", "; #4x1 #2x1 on #3"},
    };
    // clang-format on
    struct Run : TandroTest {
        // Joins first, since the messages act on a group that is already known, and listens only
        // afterwards, so that nothing of the join itself is told.
        QString Hear(const Case& each) {
            Join();
            QString told;
            const Connection connections[]{
                Api->ProfileJoined.Connect([&] { told += "joined"; }),
                Api->ProfileLeft.Connect([&](ProfileLeftEventArgs& e) {
                    told += e.IsMyProfile ? "I left" : e.WasHost == true ? "the host left" : "left";
                }),
                Api->UserSeeked.Connect([&] { told += "seeked"; }),
                Api->UserPaused.Connect([&] { told += "paused"; }),
            };
            Say(each.Event, each.Data);
            const auto group = Api->GetCurrentGroup();
            if (!group)
                return told + "; no group";
            told += u';';
            for (const auto& member : group->GroupState->Profiles)
                told += QString(" %1x%2").arg(member->GroupProfileId.toString()).arg(member->DeviceCount);
            // Empty after this device has left, or when the service says that it is not in the
            // group, while the group itself stays.
            if (group->GroupDeviceId)
                told += " on " + group->GroupDeviceId->toString();
            return Shortened(told).remove(u'{').remove(u'}');
        }
    };
    for (const Case& each : cases)
        EXPECT_EQ(Fresh<Run>().Hear(each), each.Outcome) << each.Data;
}

TEST_F(TandroTest, ALateAnswerDoesNotEndTheNextRequest) {
    // Both are made at once, but the second waits until the first has ended.
    const auto first = Api->CreateGroupAsync("first", 90s, {});
    const auto second = Api->CreateGroupAsync("second", 90s, {});
    ASSERT_EQ(Service->Received.size(), 1); // one at a time
    // Taken now, because $requestId would give the id of the second request once that has been
    // sent.
    const QString late = Service->Received[0][u"data"][u"requestId"].Write();
    // Long enough for the first request to time out, which lets the second one go.
    Clock::Advance(20s);
    EXPECT_TRUE(Throws<RequestTimedOutException>(first));

    // Both late answers carry the first id: neither the error nor the group #8 may end the second
    // request.
    Say("group:createErrored", R"({"requestId": )" + late + "}");
    Say("group:created", R"({"groupState": {"groupId": #8}, "requestId": )" + late + "}");
    Say("group:created", R"({"groupState": {"groupId": #1}, "requestId": $requestId})");
    EXPECT_FALSE(second.IsCompleted()); // its play-head is missing

    // Records whether the caller's task was already complete when the event was raised; a handler
    // may rely on that order.
    bool wasAnsweredFirst = false;
    const Connection created = Api->PlayheadCreated.Connect([&] { wasAnsweredFirst = second.IsCompleted(); });
    Say("playhead:playheadUpdated",
        R"({"groupId": #1, "contentId": "second", "requestId": $requestId, "lastUpdateReason": 3, "playState": "paused"})"
    );
    ASSERT_TRUE(wasAnsweredFirst);
    EXPECT_EQ(RunToEnd(second).Group->GroupState->GroupId, TheGroup);
    EXPECT_FALSE(Api->GetPlayhead(QString("SECOND"))->HasStreamStarted());
}

TEST_F(TandroTest, APauseThatIsNotHeardInTimeIsNeverSent) {
    Join();
    // Makes the attempts to reconnect fail, nine at most, while the pause waits for a connection.
    Service->Faults.assign(9, SocketFault::NoNetwork);
    Service->Open->End();
    const auto paused = Api->PauseAsync(TheGroup, ThePlayhead, 5s, {});
    Clock::Advance(Configuration->SocketConnectionTimeout);
    EXPECT_TRUE(Throws<Kest::Sdk::Socket::SendMessageFailureException>(paused));
    // Counted after the failure, so that the last line shows that the pause does not go out once
    // the line is back. A pause sent that late would stop a group that has long gone on.
    const std::size_t heard = Service->Received.size();
    Service->Faults.clear();
    Clock::Advance(1min);
    EXPECT_TRUE(Api->IsConnected());
    EXPECT_EQ(Service->Received.size(), heard);
}

TEST_F(TandroTest, ARefusalFailsItsRequestAndFreesTheWay) {
    const auto full = Api->JoinGroupAsync(TheGroup, {});
    Say("group:joinErrored", R"({"groupId": #1, "code": "GROUP_FULL", "description": "Full."})");
    const auto refused = RunToEnd(Settle(full));
    ASSERT_TRUE(refused.Failed<JoinGroupException>());
    EXPECT_EQ(refused.Failed<JoinGroupException>()->Error->Code, JoinGroupErrorCode::GroupFull);
    // Works only if the refused request no longer blocks the next one.
    Join();

    const auto state = Api->GetGroupStateAsync(TheGroup, {});
    // Neither the state nor the error of group #9 answers a question about group #1, so the
    // request stays open until its own group is named.
    Say("group:groupStateAcknowledged", R"({"items": [{"groupState": {"groupId": #9}}]})");
    Say("group:groupStateErrored", R"({"groupId": #9, "code": "GROUP_DOES_NOT_EXIST"})");
    EXPECT_FALSE(state.IsCompleted());
    Say("group:groupStateErrored", R"({"groupId": #1, "code": "GROUP_DOES_NOT_EXIST"})");
    EXPECT_TRUE(Throws<GroupStateException>(state));

    // Without a profile the call fails, though the service has said nothing.
    Api->SetProfile({});
    EXPECT_TRUE(Throws<UnknownProfileException>(Api->JoinGroupAsync(TheGroup, {})));
}

TEST_F(TandroTest, TheMonitorGetsItsAnswersHoweverOftenTheServiceWantsToBeAsked) {
    Join();
    int answers = 0;
    const Connection counted = Api->MonitorPlayheadIntervalReached.Connect([&] { ++answers; });
    const CancellationSource end;
    const auto monitor = Api->TryMonitorPlayheadAsync(TheGroup, end.Token());
    for (int check = 1; check <= 8; ++check) {
        const std::size_t before = Service->Received.size();
        while (Service->Received.size() == before)
            Clock::Advance(100ms);
        // The answer takes 400 ms, while the service asks for the next check after 100. No further
        // check may go out while this one is unanswered, hence exactly one more than before.
        Clock::Advance(400ms);
        ASSERT_EQ(Service->Received.size(), before + 1) << check;
        AnswerCheck(R"({"groupId": #1})", 100);
        EXPECT_EQ(answers, check);
    }
    EXPECT_EQ(Api->GetWeightedLatency(), 400ms);
    end.Cancel();
    EXPECT_TRUE(Throws<Cancelled>(monitor));
}

// ---- The player

namespace {
// Writes what the add-in tells the controls into the same list as the calls of the player, so that
// one line shows the order of both.
struct GroupControls : ScriptedControls, ITandroMediaTransportControls {
    explicit GroupControls(QStringList& told) : Told(told) {}

    void QueueTandroNotification(const TandroNotification& note) override {
        Told += '(' + NameOf(note.Kind) + (note.GroupProfileId == Me ? " by me)" : ")");
    }
    bool StaysPaused() const override { return IsPaused; }
    void OnPause() override {
        Told += "OnPause";
        IsPaused = true;
    }
    void OnPlay() override {
        Told += "OnPlay";
        IsPaused = false;
    }
    void OnSynchronizingStarted() override { Told += "["; }
    void OnSychronizingCompleted() override { Told += "]"; }

    QStringList& Told;
    bool IsPaused = false;
};

// The title lasts 100 s, of which 0 to 5 and 10 to 12 are buffered. Messages take no time.
class AddInScript : public TandroTest {
public:
    // Sets up the group, the film and the add-in, then plays the steps one by one and returns what
    // was called, in order. A script that starts with "host" makes the user the host.
    QString Run(const QString& script) {
        Join(script.startsWith("host") ? "#2" : "#4");
        Playback.Controller->AttachMediaPlayerElement(controls_);
        Playback.Run("load film");
        const auto addIn =
            New<TandroAddIn>(TandroMembership{TheGroup, ThePlayhead, Me, MyDevice}, Api, Configuration);
        addIn->Initialize(*Playback.Controller);
        Told().clear();
        for (const QString& step : script.split("; ")) {
            // Requests are listed after the calls of their step, even if they were sent earlier
            // within it. "(Pause by me) >pause 2000" therefore does not say which came first.
            const std::size_t before = Service->Received.size();
            Do(step.split(u' '));
            for (std::size_t i = before; i < Service->Received.size(); ++i)
                Note(Service->Received[i]);
        }
        const QString told = Told().join(u' ');
        // The add-in may have changed the rate to catch up; it has to be back at 1 once the add-in
        // is gone.
        addIn->Uninitialize();
        EXPECT_EQ(Playback.Platform->Rate(), 1);
        return told;
    }

private:
    QStringList& Told() { return Playback.Platform->Calls; }

    void Note(const Json& request) {
        const Json& data = request[u"data"];
        // Keeps the last part of the type, so a seek becomes ">seek 11000 playing". Data without
        // position and state leaves blanks, which are trimmed: ">latencyCheck".
        const QString name = request[u"type"].ToText().section(u':', -1).remove("Requested");
        const QStringList parts{name, data[u"playheadPositionMs"].ToText(), data[u"playState"].ToText()};
        Told() += '>' + parts.join(u' ').trimmed();
    }

    // "Played playing 3.5": why, in which state, and where; then perhaps by which device, and which play-head
    static QString Playhead(const QStringList& words) {
        // The sender is profile #4, by default on device #7 and for play-head #5. Device #3 makes
        // it an echo of what this device has asked for, and #6 is a play-head that the player does
        // not follow; the cases expect no call for either. Seconds are rounded to whole
        // milliseconds, since a product such as 2.801 * 1000 need not be exact.
        return QString(R"({"groupId": #1, "lastUpdateReason": "User%1", "playState": "%2",
            "currentPlayheadPositionMs": %3, "lastUpdateInitiatingGroupProfileId": #4,
            "lastUpdateInitiatingGroupDeviceId": %4, "playheadId": %5})")
            .arg(
                words[1],
                words[2],
                QString::number(qRound(words[3].toDouble() * 1000)),
                words.value(4, "#7"),
                words.value(5, "#5")
            );
    }

    void Do(const QStringList& words) {
        using Streaming::PlayerState;
        const QString& verb = words[0];
        const TimeSpan time = FromSeconds(words.value(1).toDouble());
        // A verb may be the name of a player state, as in "Paused 2". The position is set first,
        // so that whoever hears of the state finds the new position.
        if (const auto state = InfoOf<PlayerState>().Parse(verb)) {
            Playback.Platform->ReportPosition(time);
            Playback.Platform->Report(PlayerState(*state));
        } else if (verb == "group") {
            Say("playhead:playheadUpdated", Playhead(words));
        } else if (verb == "answer") {
            AnswerCheck(Playhead(words));
        } else if (verb == "left") { // the user, on another device
            Say("group:profileLeft", R"({"groupId": #1, "groupProfileId": #2})");
        } else if (verb == "refuse") {
            Say("group:groupStateErrored", R"({"groupId": #1, "code": "PROFILE_NOT_IN_GROUP"})");
        } else if (verb == "hosting") { // says the service
            Say("group:groupStateAcknowledged",
                R"({"items": [{"groupProfileId": #2, "groupState": {"groupId": #1, "hostGroupProfileId": #2}}]})"
            );
        } else if (verb == "renew") { // the profile has changed
            // The same profile again, yet the group is no longer taken as known: the add-in asks
            // >groupState where it would otherwise ask >latencyCheck.
            Api->SetProfile(TandroUserProfile{"robin", "Robin", "avatar-3"});
        } else if (verb == "reaction") {
            Say("reactions:reactionMulticasted",
                R"({"groupId": #1, "playheadId": #5, "groupProfileId": #4})");
        } else if (verb == "wait") {
            // Calls made while the time passes stand before the bar. "wait 1.9; wait 0.1" thus
            // pins a call to the 2 s mark. A rate other than 1 is added, as in |x1.13.
            Clock::Advance(time);
            Told() += Playback.Platform->Rate() == 1 ? "|" : QString("|x%1").arg(Playback.Platform->Rate());
        } else if (verb == "ready") {
            Playback.Controller->MediaReady.Raise();
        } else if (verb == "skip") {
            // The player is at its new position before the controls tell of the skip, so the cases
            // expect a seek request but no seek of the player.
            Playback.Platform->ReportPosition(time);
            controls_->SkippedForward.Raise({time});
        } else if (verb == "press") {
            // The flag changes before the event is raised, so that StaysPaused already gives the
            // new answer to whoever handles it.
            controls_->IsPaused = words[1] == "pause";
            (controls_->IsPaused ? controls_->UserPaused : controls_->UserPlayed).Raise();
        } else if (verb == "scrub") {
            Playback.Controller->MediaScrubbingStarted.Raise();
        } else if (verb == "drop" || verb == "cancel") {
            // A drop sends the new position to the group. A cancel leads only to a latency check,
            // whose answer brings the player back to the group.
            Playback.Platform->ReportPosition(time);
            Playback.Controller->MediaScrubbingCompleted.Raise({time, verb == "cancel"});
        } else if (verb == "rates") {
            // With these settings a gap of 2 s is met with a rate of 1.13 when behind or 0.87 when
            // ahead, not with a seek.
            Configuration->IsPlaybackRateAdjustmentEnabled = true;
            Configuration->SeekThreshold = 5s;
        } else {
            // Run has dealt with "host"; a misspelt verb fails here.
            ASSERT_EQ(verb, "host");
        }
    }

    const Ref<GroupControls> controls_ = New<GroupControls>(Told());
};
} // namespace

// Pairs a script with what it must lead to. Being 0.8 s off is let pass; at 2 against 2.801 the
// player is paused, sent 2 s ahead to 4.801 and started when 2 s have passed, so it meets the
// group. A target is held to the title's 100 s. A group paused at 2.3 lets a player at 2 run on
// for 0.3 s; one paused at 3.2 is sought exactly, as it does not move on. As host, the user starts
// a new group's playback after 2.5 s.
TEST(TandroAddIn, KeepsThePlayerWithTheGroup) {
    // clang-format off
    const std::pair<const char*, const char*> cases[]{
        // The start
        {"host; Paused 0; ready; answer Created paused 0; wait 2.4; wait 0.1", ">latencyCheck [ | ] play | >play 0"},
        {"host; Paused 3; ready; answer Played playing 3", ">latencyCheck OnPlay play"},
        {"Paused 0; ready; answer Created paused 0; wait 10", ">latencyCheck pause OnPause | >latencyCheck"},
        {"Paused 0; ready; wait 20; answer Played playing 0", ">latencyCheck | >latencyCheck OnPlay play"},
        {"Paused 0; left; ready; refuse; refuse; wait 20", ">groupState >groupState |"},
        {"host; renew; Paused 0; ready; hosting; answer Created paused 0; wait 2.4; wait 0.1",
         ">groupState >latencyCheck [ | ] play | >play 0"},
        {"host; renew; Paused 0; ready; wait 2; hosting; answer Created paused 0; wait 2.5", // it comes late
         ">groupState | >latencyCheck [ ] play | >play 0"},
        // The group plays
        {"Playing 2; group Seeked playing 2.8", ""},
        {"Playing 2; group Seeked playing 2.801; wait 1.9; wait 0.1", "(SeekForward) [ pause seek 4.801 | play ] |"},
        {"Paused 2; group Played playing 2", "OnPlay play (Play)"},
        {"Buffering 2; group Played playing 2", "(Play)"},
        {"Playing 60; group Seeked playing 7; wait 1.9; wait 0.1", "(SeekBackward) [ pause seek 9 | play ] |"},
        {"Playing 2; group Seeked playing 30; wait 39.9; wait 0.1", "(SeekForward) [ pause seek 33.5 | play ] |"},
        {"Playing 2; group Seeked playing 30; wait 40; group Seeked playing 60", // the line was down
         "(SeekForward) [ pause seek 33.5 play ] | (SeekForward) [ pause seek 63.5"},
        {"Playing 2; group Seeked playing 99", "(SeekForward) [ pause seek 100"},
        {"Paused 100; group Played playing 300", "OnPlay play (Play)"},
        {"rates; Playing 1; group Played playing 3; wait 38.4; wait 0.1", "(Play) |x1.13 |"},
        {"rates; Playing 3; group Played playing 1; wait 1; group Paused paused 3", "(Play) |x0.87 pause OnPause (Pause)"},
        // The group pauses
        {"Playing 2; group Paused paused 2.3; wait 0.2; wait 0.1", "| pause OnPause (Pause) |"},
        {"Playing 2; group Paused paused 1.5", "pause OnPause (Pause)"},
        {"Playing 2; group Paused paused 3.2", "pause seek 3.2 OnPause (Pause)"},
        {"Playing 2; press pause; Paused 2; group Seeked paused 1", "(Pause by me) >pause 2000 (SeekBackward) pause seek 1"},
        {"Playing 2; press pause; Paused 2; group Paused paused 2.02", "(Pause by me) >pause 2000 pause (Pause)"},
        {"Playing 0; group Seeked playing 2; Paused 4; group Paused paused 2; wait 5",
         "(SeekForward) [ pause seek 4 ] pause seek 2 OnPause (Pause) |"},
        // The next message comes before the player has done what the last one wanted
        {"Playing 2; group Paused paused 2; group Played playing 2", "pause OnPause (Pause) OnPlay play (Play)"},
        {"Playing 2; press pause; Paused 2; group Played playing 2; group Paused paused 2",
         "(Pause by me) >pause 2000 OnPlay play (Play) pause OnPause (Pause)"},
        {"Playing 2; group Paused paused 2; group Seeked playing 30",
         "pause OnPause (Pause) OnPlay (SeekForward) [ pause seek 33.5"},
        // What is not for this player
        {"Playing 2; group Paused paused 9 #3", ""},
        {"Playing 2; group Paused paused 9 #7 #6", ""},
        {"Playing 2; scrub; group Played playing 9; reaction", "pause"},
        {"Playing 2; reaction; Buffering 2; reaction", "(Reaction)"},
        {"Playing 2; group Created paused 0 #7 #6; group Paused paused 9; press pause", ""},
        {"Playing 2; press play; wait 10; answer Played playing 0 #7 #6; press pause", "(Play by me) >play 2000 | >latencyCheck"},
        // The user
        {"Playing 2; press pause", "(Pause by me) >pause 2000"},
        {"Playing 1; skip 11", "(SeekForward by me) [ pause play ] >seek 11000 playing"},
        {"Paused 1; press pause; skip 11", "(Pause by me) >pause 1000 (SeekForward by me) [ ] >seek 11000 paused"},
        {"press pause; answer Played playing 40", "(Pause by me) >latencyCheck >pause 40000"}, // the film is not there
        {"Playing 1; skip 30; Paused 30; group Paused paused 1; skip 11", // it has only paused to wait
         "(SeekForward by me) [ pause ] (SeekForward by me) [ pause play ] >seek 11000 playing"},
        {"Playing 9; scrub; Paused 9; drop 4; wait 2.4; wait 0.1", "pause (SeekBackward by me) [ OnPlay pause | play ] | >seek 4000 playing"},
        {"Playing 2; scrub; Paused 2; cancel 2; answer Played playing 2.5", "pause >latencyCheck OnPlay play"},
        {"Playing 2; press play; wait 10; answer Played playing 9", "(Play by me) >play 2000 | >latencyCheck [ pause seek 11"},
        {"Playing 2; renew; press play; wait 2; wait 10; answer Played playing 9", // nobody says what has become of the group
         "(Play by me) >play 2000 >groupState | | >latencyCheck [ pause seek 11"},
    };
    // clang-format on
    for (const auto& [script, told] : cases)
        EXPECT_EQ(Fresh<AddInScript>().Run(script), told) << script;
}
