/*
 * Drives a playback session with a scripted player, under a clock that the tests advance by hand.
 * PrepareAsync hands the player a playlist; for a dead network the player raises Ended, and
 * telemetry may put the next playlist into the event's arguments, which the player then loads.
 * Attempts records the networks tried and qos_ the events told, and Prepare and Told empty them as
 * they read. After changing the settings a test calls Begin for a new session.
 */
#include "Kest/Sdk/Media/MediaApi.h"
#include "Kest/Sdk/Media/MediaExceptions.h"
#include "Platform/Testing/Testing.h"

#include <QRegularExpression>

using namespace Kest::Sdk;
using namespace Kest::Sdk::Media;
using namespace Testing;

namespace {
// A host's player: it loads what it is given, and what telemetry hands back after a failure. Networks named
// "dead" have nothing.
class HostPlayer : public Object, public IPlayerAdapter {
public:
    QString VideoPlayerName() const override { return "host"; }
    QString VideoPlayerVersion() const override { return "1"; }
    PlaybackMetrics GetPlaybackMetrics() const override {
        if (IsBroken)
            throw InvalidOperation("There is no source.");
        // The peak of 4096 comes out as a bitrate of 4 in the sample checked below.
        return {.CurrentPlayhead = Position, .CurrentBitratePeak = 4096};
    }
    void Clean() override { Attempts += "clean"; }

    Task<> SetSourceAsync(
        Ref<Playlist> playlist, std::vector<Ref<IDrmProvider>> drmProviders, CancellationToken
    ) override {
        Providers = drmProviders;
        // Runs the whole chain of fallbacks before the source counts as set, so Attempts is
        // complete when PrepareAsync ends.
        Load(playlist);
        co_return;
    }

    void Load(Ref<Playlist> playlist) {
        while (playlist) {
            const QString network = playlist->StreamUri().host();
            Attempts += network;
            if (!network.startsWith("dead")) {
                Started.Raise();
                return;
            }
            // Either the next network to try or null, which ends the loop without Started.
            playlist = Fail(PlaybackError::ServiceError);
        }
    }

    Ref<Playlist> Fail(PlaybackError error) {
        EndedEventArgs args{.Cause = PlaybackEndedCause::Error, .Error = error};
        // The handlers get the arguments by reference and may fill in Playlist; it stays null when
        // nothing else is to be tried.
        Ended.Raise(args);
        return args.Playlist;
    }

    QStringList Attempts;
    std::vector<Ref<IDrmProvider>> Providers;
    TimeSpan Position{};
    bool IsBroken = false;
};

struct TestTelemetry : Object, ITelemetryManager {
    void ReportStreamSample(const Ref<StreamSampleTelemetryPayload>& sample) override {
        Samples.push_back(sample);
    }
    void ReportQosEvent(const Ref<MervoTelemetryPayload>&) override {}
    void ReportBriscaEvent(const Ref<MervoTelemetryPayload>&) override {}
    void ReportMervoEvent(const Ref<MervoTelemetryPayload>&) override {}
    Task<> ForceQoSDispatchAsync(CancellationToken) override { co_return; }
    Task<> ForceStreamSampleDispatchAsync() override { co_return; }
    void DropStreamSamples() override {}
    Task<> ForceMervoReportAsync(CancellationToken) override { co_return; }
    Task<> SuspendAsync(CancellationToken) override { co_return; }
    Task<> ResumeAsync(CancellationToken) override { co_return; }
    Ref<MervoEventBuffer> QosBuffer() const override { return {}; }
    Ref<MervoEventBuffer> BriscaBuffer() const override { return {}; }

    std::vector<Ref<StreamSampleTelemetryPayload>> Samples;
};

struct TestAds : Object, IAdEngineManager {
    Task<> UpdateCookiesAsync(Ref<MediaItem>, CancellationToken) override {
        ++Updates;
        co_return;
    }
    int Updates = 0;
};

class PlaybackSessionTest : public testing::Test, public Object, public ILogSink {
protected:
    PlaybackSessionTest() {
        logger_->AddSink(Ref<ILogSink>(this));
        settings_->PlaybackSession = New<PlaybackSessionConfiguration>();
        settings_->PlaybackSession->StreamSampleInterval = 5;
        settings_->CdnFallback = New<CdnFallbackConfiguration>();
        settings_->CdnFallback->IsEnabled = true;
        settings_->CdnFallback->FallbackLimit = 2;
        Begin();
    }

    // Replaces the session and with it the count of fallbacks used. The MediaApi is a temporary
    // that is gone after the statement, so the session has to hold what it needs. The records are
    // cleared last, to drop whatever the change itself added.
    void Begin() {
        session_ = MediaApi({
                                .Configuration = settings_,
                                .AdEngineManager = ads_,
                                .TelemetryManager = telemetry_,
                                .CreateDrmProviders = CreateMachineDrmProviders,
                                .Logger = logger_,
                            })
                       .CreatePlaybackSession(player_, {});
        qos_.clear();
        player_->Attempts.clear();
    }

    // Short names of the events, with what matters of their data.
    void Log(const Ref<LogEvent>& logged) override {
        const auto event = logged.As<MervoLogEvent>();
        if (event->Kind != MervoKind::Qos)
            return;
        // Drops the first six parts of the name and keeps all that follows, so rebuffering:started
        // stays whole.
        QString line = event->Event.section(u':', 6);
        const Json& data = event->ExtraData;
        if (data.Find(u"cdnFallbackCount"))
            line += u' ' + QString::fromUtf8(data[u"cdnFailedTrail"].Write());
        qos_ += line;
    }

    Ref<MediaItem> Item(
        const QStringList& networks, const char* attributes = "{}", AdInsertionStrategy ads = {}
    ) {
        QStringList urls;
        for (const QString& network : networks)
            urls += QString(R"({"url": "https://%1/master.m3u8", "tracking": {"qos": {"cdnName": "%1"}}})")
                        .arg(network);
        // Both arguments go in at once, so a percent sign in one is not taken for a place to fill.
        const QString payload =
            QString(
                R"({"tracking": {"telemetry": {"id": 7}}, "stream": {"attributes": %1, "complete": [%2]}})"
            )
                .arg(attributes, urls.join(u','));
        return New<MediaItem>(
            FromJson<MediaPayload>(Json::Parse(payload.toUtf8())),
            MediaDescriptor{.AdInsertionStrategy = ads},
            New<PlaybackContext>(),
            PlaylistType::Complete,
            Playlist::FetchMaster()
        );
    }

    QString Prepare(const Ref<MediaItem>& item) {
        const auto prepared = RunToEnd(Settle(session_->PrepareAsync(item, {{"extra", 1}})));
        // Attempts is emptied only on success; after a failure it still shows whether the player
        // was touched.
        return prepared.Failure ? prepared.Failure->Name() : std::exchange(player_->Attempts, {}).join(u' ');
    }

    QStringList Told() { return std::exchange(qos_, {}); }

    // Declared before the session and so destroyed after it.
    FrozenClock clock_;
    QStringList qos_;
    Ref<Logger> logger_ = New<Logger>(LogLevel::Info);
    Ref<MediaManagerExtrasConfiguration> settings_ = New<MediaManagerExtrasConfiguration>();
    Ref<TestTelemetry> telemetry_ = New<TestTelemetry>();
    Ref<TestAds> ads_ = New<TestAds>();
    Ref<HostPlayer> player_ = New<HostPlayer>();
    Ref<PlaybackSession> session_;
};
} // namespace

TEST_F(PlaybackSessionTest, ADeadNetworkCostsOneAttempt) {
    EXPECT_EQ(Prepare(Item({"dead1", "good"})), "dead1 good");
    EXPECT_EQ(Told(), QStringList({R"(reattempt ["dead1"])", "started"}));
    EXPECT_FALSE(player_->Fail(PlaybackError::ServiceError)
    ); // it has begun: another network would begin it anew
    EXPECT_FALSE(player_->Fail(PlaybackError::ServiceError)); // and a late failure changes nothing
    EXPECT_EQ(Told(), QStringList({R"(ended ["dead1"])", R"(ended ["dead1"])"}));
}

TEST_F(PlaybackSessionTest, TriesOtherNetworksOnlyWhereItMay) {
    const QStringList networks{"dead1", "dead2", "dead3", "good"};
    EXPECT_EQ(Prepare(Item(networks)), "dead1 dead2 dead3"); // twice at most, in the life of the session
    // The first item used both fallbacks, dead2 and dead3, so this one gets none although good is
    // next.
    EXPECT_EQ(Prepare(Item({"dead1", "good"})), "dead1");
    Begin();
    EXPECT_EQ(Prepare(Item({"dead1"})), "dead1");
    settings_->CdnFallback->IsEnabled = false;
    Begin();
    EXPECT_EQ(Prepare(Item({"dead1", "good"})), "dead1");

    settings_->CdnFallback->IsEnabled = true;
    // An Unknown error may move on within 10 seconds of Initialize: 9 does, 11 does not.
    // NetworkFailure gets no other network even at once.
    settings_->CdnFallback->DefaultTimeout = 10;
    const struct {
        PlaybackError Error;
        TimeSpan After;
        bool Expected;
    } cases[]{
        {PlaybackError::Unknown, 9s, true},
        {PlaybackError::Unknown, 11s, false},
        {PlaybackError::NetworkFailure, 0s, false},
    };
    for (const auto& [error, after, expected] : cases) {
        Begin();
        const auto item = Item({"a", "b"});
        player_->IsBroken = true; // it never starts
        // Used directly, because a session would have the player load, and so succeed or fail,
        // before the clock could move.
        const auto dispatcher = New<PlaybackTelemetryDispatcher>(
            PlaybackTelemetryConfiguration{.CdnFallback = *settings_->CdnFallback},
            telemetry_,
            Ref<IPlatformMetricsProvider>(),
            logger_
        );
        dispatcher->Initialize(player_, item, item->GetPreferredPlaylist(), {});
        Clock::Advance(after);
        EXPECT_EQ(bool(player_->Fail(error)), expected) << NameOf(error).toStdString() << ToSeconds(after);
    }
}

TEST_F(PlaybackSessionTest, SamplesWhileItPlays) {
    const AlertLog alerts;
    Prepare(Item({"good"}));
    Clock::Advance(10s);
    // Taken at 0, 5 and 10 seconds.
    EXPECT_EQ(telemetry_->Samples.size(), 3);
    player_->Paused.Raise();
    // Twelve intervals pass while paused, and none gives a sample.
    Clock::Advance(1min);
    EXPECT_EQ(telemetry_->Samples.size(), 3);
    player_->Position = 10s;
    player_->Resumed.Raise();
    // The sample after resuming waits for the clock; advancing by nothing is enough to let it run.
    Clock::Advance(0s);
    ASSERT_EQ(telemetry_->Samples.size(), 4);
    // The session id is cut out because it is not fixed. The timestamp is in Unix milliseconds and
    // the frozen clock starts with year 1: -62135596800000 plus 70 seconds, 10 of play and 60 of
    // pause. The title's telemetry data fills server, and extra comes from Prepare.
    EXPECT_EQ(
        QString::fromUtf8(ToJson(*telemetry_->Samples[3]).Write())
            .remove(QRegularExpression(R"re("playback_session_id":"[^"]*",)re")),
        R"({"server":{"id":7},"client":{"event":"urn:kesttech:api:stream-sample","timestamp":-62135596730000,)"
        R"("play_head":10,"bitrate":4,"interaction_id":null,"extra":1}})"
    );
    player_->IsBroken = true;
    // The metrics throw here; the failure ends in one alert and does not reach the caller.
    session_->CollectStreamSample();
    EXPECT_EQ(alerts.Lines.size(), 1);
    player_->IsBroken = false;
    Clock::Advance(5s); // the next one is taken all the same
    EXPECT_EQ(telemetry_->Samples.size(), 5);
    session_->Release();
    Clock::Advance(1min);
    EXPECT_EQ(telemetry_->Samples.size(), 5);
}

TEST_F(PlaybackSessionTest, ASecondPlaybackIsToldOnce) {
    Prepare(Item({"good"}));
    // Both playbacks use the same player, so handlers left over from the first would tell each
    // event twice.
    Prepare(Item({"good"}));
    Told();
    player_->RebufferingStarted.Raise();
    player_->MediaSegmentFetched.Raise({New<ServerRequest>()}); // without any answer
    const auto fetched = New<ServerRequest>();
    fetched->StatusCode = 204;
    player_->MediaSegmentFetched.Raise({fetched});
    EXPECT_EQ(Told(), QStringList({"rebuffering:started", "fetched"}));
}

TEST_F(PlaybackSessionTest, PreparesWhatTheStreamNeeds) {
    // The player gets one provider even without attributes, and the PLAYREADY case has a second.
    // Cookies are updated only in the case with AdEngine and Ssai; the last case differs from it
    // in both the strategy and the spelling.
    const struct {
        const char* Attributes;
        AdInsertionStrategy Ads;
        std::size_t Providers;
        int Updates;
    } cases[]{
        {"null", AdInsertionStrategy::Ssai, 1, 0},
        {R"({"drms": ["TULM"], "adPartner": "AdEngine"})", AdInsertionStrategy::Ssai, 1, 1},
        {R"({"drms": ["PLAYREADY"], "adPartner": "adengine"})", AdInsertionStrategy::Csai, 2, 0},
    };
    for (const auto& [attributes, strategy, providers, updates] : cases) {
        ads_->Updates = 0;
        Prepare(Item({"good"}, attributes, strategy));
        EXPECT_EQ(player_->Providers.size(), providers) << attributes;
        EXPECT_EQ(ads_->Updates, updates) << attributes;
    }
    int failures = 0;
    const Connection counting = session_->MediaFailure.Connect([&] { ++failures; });
    // Index 1 exists because the last case gave two providers. Its failure must reach the
    // session's own event, and only once.
    player_->Providers[1]->Failure.Raise({Caught(std::make_exception_ptr(NetworkConnectionException()))});
    EXPECT_EQ(failures, 1);

    player_->Attempts.clear();
    EXPECT_EQ(Prepare(Item({})), "MediaUnavailableException"); // before the player is touched
    // No network and no clean either, since Clean is recorded in the same list.
    EXPECT_EQ(player_->Attempts, QStringList());
}
