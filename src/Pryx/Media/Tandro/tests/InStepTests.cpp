// Real players in a group of the local service, each on a line of its own quality.
#include "LocalService/Accounts/People.h"
#include "Platform/Streaming/tests/Origin.h"
#include "Platform/Testing/Testing.h"
#include "Pryx/Media/MediaController.h"
#include "Pryx/Media/MediaPlayerAdapter.h"
#include "Pryx/Media/Tandro/TandroAddIn.h"
#include "Pryx/Media/tests/PlayerFixture.h"
#include "TandroSocket.h"

#include <QRandomGenerator>

using namespace Pryx::Media;
using namespace Pryx::Media::Tandro;
using namespace Testing;

namespace {
constexpr char Episode[] = "the-varn-ferry.s1.e1";

// Each message takes between half of the delay and all of it, each way, and none overtakes another.
class SlowSocket : public Object, public System::IWebSocket {
public:
    // Passes calls to a real socket and delays only the messages, in both directions, so the code
    // under test meets a slow line and a real protocol.
    explicit SlowSocket(TimeSpan delay) : delay_(delay) {
        socket_->MessageReceived.Connect(this, [this](System::SocketMessage& message) {
            Detach(ReceiveAsync(message), "Unable to receive");
        });
        // Passed on at once, so a close can arrive before messages that are still travelling.
        socket_->Closed.Connect(this, [this](System::SocketClosed& closed) { Closed.Raise(closed); });
    }

    Task<System::SocketAnswer> OpenAsync(System::SocketRequest request, CancellationToken token) override {
        return socket_->OpenAsync(request, token);
    }
    // Returns before the text has left, so a caller is not held up by the slow line and hears
    // nothing of a send that fails later.
    Task<> SendAsync(QString text, CancellationToken) override {
        Detach(Settle(SendLaterAsync(text)), {});
        co_return;
    }
    void Close(int code, const QString& reason) override { socket_->Close(code, reason); }

private:
    // Books the arrival before it returns the wait, so the next message can only come later. With
    // a delay of 400 ms the draw is 200 to 400 ms; if the last message is due at 1000 ms and this
    // one would be at 900, it is moved to 1001.
    Task<> Travel(TimeSpan& lastArrival) {
        const TimeSpan drawn = FromSeconds(ToSeconds(delay_) * (0.5 + random_.bounded(0.5)));
        lastArrival = std::max(lastArrival + 1ms, Clock::Elapsed() + drawn);
        return Delay(lastArrival - Clock::Elapsed());
    }
    Task<> SendLaterAsync(QString text) {
        co_await Travel(lastSent_);
        co_await socket_->SendAsync(text);
    }
    // Takes a copy, since the reference given to the handler need not last as long as the wait.
    Task<> ReceiveAsync(System::SocketMessage message) {
        co_await Travel(lastReceived_);
        MessageReceived.Raise(message);
    }

    const Ref<System::IWebSocket> socket_ = System::MakeWebSocket();
    const TimeSpan delay_;
    // Seeded by the delay, so a line of the same quality draws the same numbers in each run.
    // delay_ must be declared before it, as members are initialized in that order.
    QRandomGenerator random_{quint32(delay_.count())};
    TimeSpan lastSent_{};
    TimeSpan lastReceived_{};
};

// Keeps the two flags that the test steers by: StaysPaused answers from the last OnPause or
// OnPlay, and IsSynchronizing is up from the start of a correction to its end.
struct Buttons : ScriptedControls, ITandroMediaTransportControls {
    void QueueTandroNotification(const TandroNotification&) override {}
    bool StaysPaused() const override { return IsPaused; }
    void OnPause() override { IsPaused = true; }
    void OnPlay() override { IsPaused = false; }
    void OnSynchronizingStarted() override { IsSynchronizing = true; }
    void OnSychronizingCompleted() override { IsSynchronizing = false; }

    bool IsPaused = false;
    bool IsSynchronizing = false;
};

struct Display : Object, IScreenSaverManager {
    void DisableScreenSaver() override {}
    void EnableScreenSaver() override {}
};

// One viewer with an account, profile, access token and player of its own. Checks counts the
// rounds of the monitor and Seeks the jumps of the player; ExpectInStep resets and reads them.
struct Member : Object {
    Member(LocalService::Server& service, const QString& name, TimeSpan delay) {
        const auto account = LocalService::AddAccount(service, name + "@quillon.example", "password-1");
        LocalService::Claims device;
        device.Device = name;
        const QString profileId = LocalService::AddProfile(*account, name, Json::Object())->Id;
        const auto claims = LocalService::SignedIn(*account, device, profileId);
        Configuration->MonitorPlayheadInterval = 1s;
        Api = MakeTandroApi(
            [delay] { return New<SlowSocket>(delay); },
            Configuration,
            service.Socket.Url().toEncoded(),
            LocalService::Socket::Protocol,
            service.Tokens().Issue(LocalService::TokenKind::Access, claims, 1h)
        );
        Api->SetProfile(TandroUserProfile{profileId, name, "avatar-01"});
        Api->MonitorPlayheadIntervalReached.Connect(this, [this] { ++Checks; });
        Player->Seeked.Connect(this, [this] { ++Seeks; });
        Controller->Configuration =
            New<MediaControllerConfiguration>(New<UserSettings>(System::MakeSettings()));
        Controller->Initialize(Player, Controls);
    }
    // Runs while the player and the controls still exist, as members are destroyed after the body.
    ~Member() override { Controller->Uninitialize(); }

    // The member must be in the group already, since its group state and device id are
    // dereferenced. The add-in is attached before the load begins, so it is there when the media
    // becomes ready.
    void Watch(const Playhead& playhead, const QUrl& stream) {
        const auto group = Api->GetGroupState(playhead.GroupId);
        const TandroMembership me{
            playhead.GroupId, playhead.PlayheadId, group->GroupProfileId, *group->GroupDeviceId
        };
        const auto addIn = New<TandroAddIn>(me, Api, Configuration);
        Controller->Configuration->AddIns.Add(addIn);
        addIn->Initialize(*Controller);
        const auto resource = New<MediaResource>();
        resource->SourceUri = stream;
        resource->ContentType = "application/vnd.apple.mpegurl";
        Detach(
            Controller->LoadMediaAsync(New<MediaPlaylist>(List<Ref<MediaResource>>{resource})),
            "Unable to load"
        );
    }

    const Ref<Pryx::Config::TandroConfiguration> Configuration = New<Pryx::Config::TandroConfiguration>();
    Ref<TandroApi> Api;
    const Ref<Buttons> Controls = New<Buttons>();
    const Ref<MediaPlayerAdapter> Player =
        New<MediaPlayerAdapter>(New<Streaming::Player>(Streaming::Player::WithoutOutput()));
    const Ref<MediaController> Controller = New<MediaController>(
        New<Pryx::Config::MediaConfiguration>(), System::MakeHttpClient(), New<Display>()
    );
    int Seeks = 0;
    int Checks = 0;
};

class InStep : public testing::Test {
protected:
    InStep() {
        // The members run from the fastest line to the slowest, so members_[3] has 400 ms. The
        // first makes the group; the others can join only once its id is known.
        for (const TimeSpan delay : {40ms, 120ms, 250ms, 400ms})
            members_.Add(New<Member>(*service_, "member" + QString::number(members_.size()), delay));
        const auto [group, playhead] = RunToEnd(members_[0]->Api->CreateGroupAsync(Episode, 1h, {}));
        playhead_ = playhead;
        for (std::size_t i = 1; i < members_.size(); ++i)
            RunToEnd(members_[i]->Api->JoinGroupAsync(playhead->GroupId, {}));
    }

    // As the service itself has it, without any delay.
    TimeSpan PositionOfGroup() const {
        const auto answer = RunToEnd(http_->Send({.Url = service_->Url("/control/groups")}));
        const Json group = Json::Parse(RunToEnd(answer->Body())).Members()[0];
        return FromJson<Playhead>(group[u"playhead"])->CurrentPlayheadPosition();
    }

    bool All(const std::function<bool(const Member&)>& isSo) const {
        return std::ranges::all_of(members_, [&](const Ref<Member>& each) { return isSo(*each); });
    }

    // Counts from zero, so that rounds before the call do not matter, and ends when the last
    // member has reached the count.
    void WaitForChecks(int count, const std::function<void()>& meanwhile = [] {}) {
        for (const auto& member : members_)
            member->Checks = 0;
        while (!All([=](const Member& each) { return each.Checks >= count; })) {
            RunToEnd(Delay(100ms));
            meanwhile();
        }
    }

    // For as long as everybody's monitor takes to look twice.
    void ExpectInStep(const char* after, MediaPlayerState state) {
        SCOPED_TRACE(after);
        // Jumps made up to here are wanted, as they bring the players together.
        ASSERT_TRUE(WaitUntil([&] {
            return All([&](const Member& each) {
                return each.Player->CurrentState() == state && !each.Controls->IsSynchronizing;
            });
        }));
        if (state == MediaPlayerState::Paused)
            WaitForChecks(1); // which brings all to the very same frame
        // From here on a seek means that a player had drifted and was corrected, so none is
        // allowed.
        for (const auto& member : members_)
            member->Seeks = 0;
        std::vector<TimeSpan> differences;
        WaitForChecks(2, [&] {
            const TimeSpan group = PositionOfGroup();
            for (const auto& member : members_) {
                // A member may be off by 800 ms plus half its measured latency: with 600 ms that
                // is 1.1 s.
                differences.push_back(abs(member->Player->Position() - group));
                EXPECT_LE(differences.back(), 800ms + member->Api->GetWeightedLatency() / 2);
            }
        });
        for (const auto& member : members_)
            EXPECT_EQ(member->Seeks, 0);
        std::ranges::sort(differences);
        std::printf(
            "After %s: median %lld ms, worst %lld ms\n",
            after,
            differences[differences.size() / 2] / 1ms,
            differences.back() / 1ms
        );
    }

    const AlertLog alerts_;
    // Declared before members_, so the service outlives the members connected to it.
    const Ref<LocalService::Server> service_ = New<LocalService::Server>();
    const Ref<System::IHttpClient> http_ = System::MakeHttpClient();
    const Ref<Origin> origin_ = New<Origin>();
    List<Ref<Member>> members_;
    Ref<Playhead> playhead_;
};
} // namespace

TEST_F(InStep, FourPlayersStartPauseAndSeekTogether) {
    for (const auto& member : members_)
        member->Watch(*playhead_, origin_->Url("ts/master.m3u8"));
    ExpectInStep("the start", MediaPlayerState::Playing);

    // A press of the button takes three steps here: the flag of the controls, the player itself,
    // and the event that tells of it. The others learn of it through the service.
    members_[3]->Controls->OnPause();
    members_[3]->Player->Pause();
    members_[3]->Controls->UserPaused.Raise();
    ExpectInStep("a pause", MediaPlayerState::Paused);

    members_[2]->Controls->OnPlay();
    members_[2]->Player->Play({});
    members_[2]->Controls->UserPlayed.Raise();
    ExpectInStep("going on", MediaPlayerState::Playing);

    members_[1]->Controller->Seek(30s);
    members_[1]->Controls->SkippedForward.Raise({30s});
    // ExpectInStep alone would not do: until the seek reaches them the others are still playing
    // without synchronizing, so it could measure too early.
    ASSERT_TRUE(WaitUntil([&] {
        return All([](const Member& each) { return each.Player->Position() >= 30s; });
    }));
    ExpectInStep("a seek", MediaPlayerState::Playing);
    EXPECT_EQ(alerts_.Lines, QStringList());
}
