/*
 * Plays the generated streams from an Origin through AdaptiveSource and Player into libmpv, then
 * compares what libmpv shows, what the server was asked for and which events came. The fixture
 * makes source and player, runs beforeOpen_ so that a test can attach handlers or set limits,
 * opens the source and only then hands it to the player. Waiting runs the event loop, in which
 * downloads and player events take place. A failure of a source opened this way fails the test, so
 * tests that expect one make their source themselves.
 */
#include "Origin.h"
#include "Platform/Streaming/Player.h"
#include "Platform/Streaming/Remuxer.h"
#include "Platform/Testing/Testing.h"

#include <mpv/client.h>
#include <QFile>
#include <QTemporaryDir>
#include <span>

using namespace Streaming;
using namespace Testing;

namespace {
constexpr TimeSpan Frame = 40ms;

// Plays the generated streams without picture and sound.
class PlaybackTest : public testing::Test {
protected:
    ~PlaybackTest() override { CloseSource(); }

    void CloseSource() { // else it reports into the next test that its service has gone
        if (source_)
            source_->Close();
    }

    void Open(const QString& path, const MpvOptions& options = Player::WithoutOutput()) {
        CloseSource();
        source_ = New<AdaptiveSource>(origin_->Url(path), System::MakeHttpClient());
        player_ = New<Player>(options);
        source_->Failed.Connect(source_.Get(), [](PlaybackFailed& e) {
            ADD_FAILURE() << e.Failure.Text().toStdString();
        });
        beforeOpen_();
        RunToEnd(source_->OpenAsync());
        Start(0s);
    }

    void OpenWithSoundApart(
        const QByteArray& picture,
        const QByteArray& sound,
        const MpvOptions& options = Player::WithoutOutput()
    ) {
        origin_->Files["all.m3u8"] = "#EXTM3U\n#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID=\"a\",NAME=\"a\",URI=\"" +
            sound + "\"\n#EXT-X-STREAM-INF:BANDWIDTH=1,AUDIO=\"a\"\n" + picture + '\n';
        Open("all.m3u8", options);
    }

    void Start(TimeSpan position) {
        player_->Open(source_, position);
        WaitFor(player_->Opened);
    }

    void Seek(TimeSpan position) {
        // The wait is begun after the call, so it relies on completion being reported from the
        // event loop, not from within Seek.
        player_->Seek(position);
        WaitFor(player_->SeekCompleted);
    }

    static void WaitFor(Event<>& event) { RunToEnd(Wait(event.Next(), {}, 15s)); }

    // What libmpv shows, while Position() tells the target.
    TimeSpan ShownPosition() const {
        double timestamp = 0;
        mpv_get_property(player_->Mpv()->Get(), "time-pos", MPV_FORMAT_DOUBLE, &timestamp);
        return FromSeconds(timestamp) - TimestampOfStart;
    }

    QByteArray ShownPicture() const {
        const QByteArray path = folder_.filePath("shown.png").toUtf8();
        // The command is synchronous, so the file is complete when it is read; "video" leaves out
        // subtitles and the on-screen display.
        const char* command[] = {"screenshot-to-file", path, "video", nullptr};
        EXPECT_EQ(mpv_command(player_->Mpv()->Get(), command), 0);
        return ReadAll(path);
    }

    static QByteArray ReadAll(const QString& path) {
        QFile file(path);
        file.open(QFile::ReadOnly);
        return file.readAll();
    }

    static MpvOptions AsFastAsPossible() {
        MpvOptions options = Player::WithoutOutput();
        // Neither the pictures nor the null sound output wait for their time, so a minute of film
        // plays in far less.
        options.insert({{"untimed", "yes"}, {"ao-null-untimed", "yes"}});
        return options;
    }

    const QTemporaryDir folder_;
    Ref<Origin> origin_ = New<Origin>();
    Ref<AdaptiveSource> source_;
    Ref<Player> player_;
    std::function<void()> beforeOpen_ = [] {};
};

void ExpectNear(TimeSpan actual, TimeSpan expected, TimeSpan tolerance) {
    EXPECT_NEAR(ToSeconds(actual), ToSeconds(expected), ToSeconds(tolerance));
}
} // namespace

TEST_F(PlaybackTest, SeeksToTheExactFrame) {
    for (auto path : {"ts/master.m3u8", "mp4/master.m3u8", "aes/master.m3u8"}) {
        SCOPED_TRACE(path);
        Open(path);
        EXPECT_EQ(player_->Duration(), 60s);
        // Back and forth, and near the borders of the 4 s segments: 4100 ms lies just behind one,
        // 31,960 ms is the last frame before another.
        for (const TimeSpan target : {23500ms, 4100ms, 50040ms, 1000ms, 31960ms}) {
            Seek(target);
            ExpectNear(ShownPosition(), target, Frame);
        }
        player_->Play();
        Seek(40s);
        ExpectNear(ShownPosition(), 40s, 5 * Frame);
    }
}

TEST_F(PlaybackTest, WhereOnlyTheSoundGoesOnTheLastPictureIsShown) {
    OpenWithSoundApart("cut/master.m3u8", "ts/0.m3u8"); // 40 s and 60 s
    Seek(38s);
    Seek(50s);
    ExpectNear(ShownPosition(), 50s, Frame);
    const QByteArray shown = ShownPicture();
    // The last frame of 40 s begins at 40,000 - 40 = 39,960 ms. With EXPECT_TRUE, a mismatch
    // doesn't print two whole pictures.
    Seek(39'960ms);
    EXPECT_TRUE(shown == ShownPicture());
}

// Picture and sound have the same timestamps, and neither lies where its playlist says. The sound is a tone
// of 440 Hz: how often it changes its sign tells how much of it is heard until the end.
TEST_F(PlaybackTest, AfterAJumpTheSoundStandsWhereThePictureDoes) {
    const QByteArray heard = folder_.filePath("heard").toUtf8();
    MpvOptions options = AsFastAsPossible();
    // The null sound output gives way to a file of bare samples; without a header, its bytes can
    // be read as floats from the first on.
    options.insert({{"ao", "pcm"}, {"ao-pcm-file", heard}, {"ao-pcm-waveheader", "no"}});
    OpenWithSoundApart("odd/longer.m3u8", "odd/longer.m3u8", options);
    Seek(50s);
    ExpectNear(ShownPosition(), 50s, Frame);
    player_->Play();
    WaitFor(player_->Ended);
    ExpectNear(player_->Position(), 60s, 2 * Frame);
    const QByteArray bytes = ReadAll(heard);
    const std::span samples(reinterpret_cast<const float*>(bytes.data()), bytes.size() / sizeof(float));
    int changes = 0;
    for (size_t i = 1; i < samples.size(); ++i)
        changes += (samples[i - 1] < 0) != (samples[i] < 0);
    // A tone of 440 Hz changes sign 880 times a second, so the 10 s from 50 s to the end make 8800
    // changes. The tolerance of 80 ms allows for about 70 more or fewer.
    ExpectNear(FromSeconds(changes / 880.), 10s, 2 * Frame);
}

TEST_F(PlaybackTest, ScrubbingEndsAtTheLastTarget) {
    Open("ts/master.m3u8");
    Start(40s); // seeks before it need new playlists
    // Twenty seeks without a turn of the event loop between them: 50 s, 48.5 s and so on, the last
    // at 50 - 19 * 1.5 = 21.5 s.
    for (TimeSpan target = 50s; target > 20s; target -= 1500ms)
        player_->Seek(target);
    EXPECT_EQ(player_->Position(), 21500ms);
    // A single completion is awaited: if an overtaken seek reported its own, this could return too
    // early and the checks below would fail.
    WaitFor(player_->SeekCompleted);
    EXPECT_FALSE(player_->IsSeeking());
    ExpectNear(ShownPosition(), 21500ms, Frame);
}

TEST_F(PlaybackTest, ChangesVariantsWithoutLosingASegment) {
    for (auto path : {"ts/master.m3u8", "mp4/master.m3u8"}) {
        SCOPED_TRACE(path);
        QStringList pictures; // segments in the order in which they were loaded
        beforeOpen_ = [&] {
            source_->Limits.Maximum = 400'000;
            source_->Downloads().Finished.Connect(source_.Get(), [&](DownloadFinished& e) {
                // Sound has names such as en-003, which begin with a letter, and must not count
                // towards the changes of limit.
                const bool isPicture = e.Kind == ResourceKind::MediaSegment && e.Url.fileName()[0].isDigit();
                if (!isPicture)
                    return;
                pictures += e.Url.fileName().section('.', 0, 0);
                // Set as each segment finishes, the limit governs the choice of the next one. The
                // fifth, 0-004, lifts it to 2,500,000, so 2-005 follows; the tenth, 2-009, lowers
                // it to 1,000,000, so 1-010 follows.
                source_->Limits.Maximum = pictures.size() < 5 ? 400'000
                    : pictures.size() < 10                    ? 2'500'000
                                                              : 1'000'000;
            });
        };
        Open(path, AsFastAsPossible());
        // The first size is known once Open returns, before the handler below is connected, so it
        // is entered by hand.
        QList<QSize> sizes{player_->VideoSize()};
        // Ends the connection with this pass of the loop, since the player outlives the list the
        // handler writes to.
        const QObject context;
        QObject::connect(player_.Get(), &Player::videoSizeChanged, &context, [&] {
            sizes += player_->VideoSize();
        });
        player_->Play();
        WaitFor(player_->Ended);
        ExpectNear(player_->Position(), 60s, 2 * Frame);
        EXPECT_EQ(sizes, QList({QSize(320, 180), QSize(960, 540), QSize(640, 360)}));
        EXPECT_EQ(
            pictures.join(' '),
            "0-000 0-001 0-002 0-003 0-004 2-005 2-006 2-007 2-008 2-009 1-010 1-011 1-012 1-013 1-014"
        );
    }
}

TEST_F(PlaybackTest, AClosedSourceAsksForNothingMore) {
    source_ = New<AdaptiveSource>(origin_->Url("ts/master.m3u8"), System::MakeHttpClient());
    RunToEnd(source_->OpenAsync());
    RunToEnd(source_->PrepareAsync());
    source_->BeginSeek(0s);
    source_->PlayerUrl(20s); // its segment gives way to the sought picture
    QList<QUrl> requests;
    // Listening starts only now, so what PrepareAsync and the calls before asked for doesn't
    // count. One turn before Close and one after it give the begun work its chance to send a
    // request.
    source_->Downloads().Requested.Connect(source_.Get(), [&](DownloadRequested& e) { requests += e.Url; });
    RunToEnd(NextTurn());
    source_->Close();
    RunToEnd(NextTurn());
    EXPECT_EQ(requests, QList<QUrl>());
}

TEST_F(PlaybackTest, TheApplicationMayAnswerForTheService) {
    beforeOpen_ = [this] {
        source_->Downloads().Requested.Connect(source_.Get(), [](DownloadRequested& e) {
            if (e.Kind != ResourceKind::Key)
                return;
            e.Answer = Async([]() -> Task<QByteArray> {
                co_await Delay(50ms);
                co_return Origin::ReadFile("aes/key.bin");
            });
        });
    };
    Open("aes/master.m3u8");
    EXPECT_TRUE(origin_->Requests.filter("key").isEmpty());
}

TEST_F(PlaybackTest, RunsOnThroughADiscontinuity) {
    Open("cut/master.m3u8", AsFastAsPossible());
    EXPECT_EQ(player_->Duration(), 40s);
    // First behind the discontinuity at 20 s, then before it, so that playing to the end has to
    // cross it.
    Seek(22s);
    ExpectNear(ShownPosition(), 22s, Frame);
    Seek(18s);
    player_->Play();
    WaitFor(player_->Ended);
    ExpectNear(player_->Position(), 40s, 2 * Frame);
}

TEST_F(PlaybackTest, ChangesTheLanguageInPlace) {
    Open("mp4/master.m3u8");
    ASSERT_EQ(source_->AudioTracks().size(), 2);
    EXPECT_EQ(source_->AudioTracks()[1].Language, "de");
    Seek(20s);
    // Forgets the requests of opening and seeking, so that the files found below were asked for by
    // the switch.
    origin_->Requests.clear();
    player_->SelectAudio(1);
    WaitFor(player_->SeekCompleted);
    ExpectNear(ShownPosition(), 20s, Frame);
    EXPECT_FALSE(origin_->Requests.filter("mp4/de-").isEmpty());
}

TEST_F(PlaybackTest, CuesAreOnThePlayersTimeLine) {
    Open("mp4/master.m3u8");
    player_->ShowSubtitles(1);
    Seek(20600ms);
    ASSERT_TRUE(WaitUntil([&] { return !player_->Cues().isEmpty(); }));
    EXPECT_EQ(
        player_->Cues(), QList({ShownCue{R"(<font color="red">de cue at <i>20</i></font>)", {.Top = 0.9}}})
    );
    source_->IgnoresSubtitleStyles = true;
    Seek(22400ms);
    EXPECT_EQ(player_->Cues().value(0).Text, "de cue at <i>20</i>");
    Seek(20400ms);
    // Hidden at 20.4 s and shown at 20.6 s, the cue has its start pinned to within 200 ms.
    EXPECT_TRUE(player_->Cues().isEmpty());
}

// They are fetched long before the pictures that tell where their timestamps lie.
TEST_F(PlaybackTest, CuesBehindADiscontinuityFindTheirPlace) {
    // MPEGTS counts 90,000 a second, so local zero is 126,000 / 90,000 = 1.4 s and the cue
    // "behind" stands at 51.4 s of the stream's timestamps. The pictures of the second part tell
    // that the player calls this 30 s or so.
    origin_->Files = {
        {"cut/all.m3u8",
         "#EXTM3U\n#EXT-X-MEDIA:TYPE=SUBTITLES,GROUP-ID=\"s\",NAME=\"s\",URI=\"s.m3u8\"\n"
         "#EXT-X-STREAM-INF:BANDWIDTH=1\nmaster.m3u8\n"},
        {"cut/s.m3u8",
         "#EXTM3U\n#EXTINF:20,\n0.vtt\n#EXT-X-DISCONTINUITY\n#EXTINF:20,\n1.vtt\n#EXT-X-ENDLIST\n"},
        {"cut/0.vtt", "WEBVTT\n\n00:00.000 --> 00:01.000\n" + QByteArray("before ").repeated(100'000)},
        {"cut/1.vtt",
         "WEBVTT\nX-TIMESTAMP-MAP=LOCAL:00:00.000,MPEGTS:126000\n\n00:50.000 --> 00:51.000\nbehind\n"},
    };
    Open("cut/all.m3u8");
    player_->ShowSubtitles(0);
    ASSERT_TRUE(WaitUntil([&] { return !player_->Cues().isEmpty(); }));
    EXPECT_LE(player_->Cues()[0].Text.size(), 1000); // the window lays out all of it
    Seek(30500ms);
    // Nothing is awaited after the seek: the cue has to be loaded already and find its place with
    // the picture.
    EXPECT_EQ(player_->Cues().value(0).Text, "behind");
}

// Live, the start from which they count has long left the window: that begins 9.4 s later.
TEST_F(PlaybackTest, LiveCuesNeedNoMap) {
    // The list lies outside live/, so it is served as it stands. Its sequence number 2 is that of
    // the first segment in the window, 10 - 8.
    origin_->Files = {
        {"live/ts/all.m3u8",
         "#EXTM3U\n#EXT-X-MEDIA:TYPE=SUBTITLES,GROUP-ID=\"s\",NAME=\"s\",URI=\"../../s.m3u8\"\n"
         "#EXT-X-STREAM-INF:BANDWIDTH=1\n0.m3u8\n"},
        {"s.m3u8", "#EXTM3U\n#EXT-X-MEDIA-SEQUENCE:2\n#EXTINF:4,\n2.vtt\n"},
        {"2.vtt", "WEBVTT\n\n00:10.000 --> 00:12.000\nlive\n"},
    };
    Open("live/ts/all.m3u8");
    player_->ShowSubtitles(0);
    // That is 9.4 + 1 = 10.4 s, within the cue from 10 s to 12 s.
    Seek(source_->SeekableRange().Start + 1s);
    EXPECT_TRUE(WaitUntil([&] { return !player_->Cues().isEmpty(); }));
}

// Each of its segments of 4.4 s is listed with 4.
TEST_F(PlaybackTest, CuesAreLoadedWhereRoundedDurationsHaveAddedUp) {
    QByteArray list = "#EXTM3U\n";
    for (int i = 0; i < 14; ++i) {
        const QByteArray name = QByteArray::number(i);
        list += "#EXTINF:4,\n" + name + ".vtt\n";
        const auto clock = [](double seconds) { return "00:" + QByteArray::number(seconds, 'f', 3); };
        origin_->Files["odd/" + name + ".vtt"] =
            "WEBVTT\n\n" + clock(i * 4.4) + " --> " + clock(i * 4.4 + 4.4) + '\n' + name + '\n';
    }
    origin_->Files["odd/s.m3u8"] = list + "#EXT-X-ENDLIST\n";
    origin_->Files["odd/all.m3u8"] =
        "#EXTM3U\n#EXT-X-MEDIA:TYPE=SUBTITLES,GROUP-ID=\"s\",NAME=\"s\",URI=\"s.m3u8\"\n"
        "#EXT-X-STREAM-INF:BANDWIDTH=1\nlonger.m3u8\n";
    Open("odd/all.m3u8");
    // By the list, 56 s is the end of its 14 * 4 s, but the cue that belongs there is number 12,
    // which runs from 52.8 s to 57.2 s. Seeking first makes the loading begin here.
    Seek(56s);
    player_->ShowSubtitles(0);
    ASSERT_TRUE(WaitUntil([&] { return !player_->Cues().isEmpty(); }));
    EXPECT_EQ(player_->Cues()[0].Text, "12");
}

// The first file is missing on the first of two servers.
TEST_F(PlaybackTest, AMissingFileOfSubtitlesCostsOnlyItsOwnWordsAndOnlyForAWhile) {
    const QByteArray rendition = "#EXT-X-MEDIA:TYPE=SUBTITLES,GROUP-ID=\"s\",NAME=\"s\",URI=";
    // Two renditions of the same group and name make one track with two servers. The first
    // server's list names a file that doesn't exist in place of the one for the start.
    origin_->Files = {
        {"mp4/all.m3u8",
         "#EXTM3U\n" + rendition + "\"first.m3u8\"\n" + rendition +
             "\"subtitles-en.m3u8\"\n#EXT-X-STREAM-INF:BANDWIDTH=1\n0.m3u8\n"},
        {"mp4/first.m3u8", Origin::ReadFile("mp4/subtitles-en.m3u8").replace("en-0.vtt", "none.vtt")},
    };
    Open("mp4/all.m3u8");
    ASSERT_EQ(source_->SubtitleTracks().size(), 1);
    player_->ShowSubtitles(0);
    ASSERT_TRUE(WaitUntil([&] { return !origin_->Requests.filter("en-40.vtt").isEmpty(); }));
    Seek(20600ms);
    EXPECT_TRUE(WaitUntil([&] { return !player_->Cues().isEmpty(); }));
    Seek(600ms);
    // At first the gap shows. Without another seek the words then appear, and they must come from
    // the second rendition, as the first still names the missing file.
    EXPECT_TRUE(player_->Cues().isEmpty());
    EXPECT_TRUE(WaitUntil([&] { return !player_->Cues().isEmpty(); }));

    origin_->Requests.clear();
    player_->ShowSubtitles(-1); // as an open menu does
    EXPECT_TRUE(player_->Cues().isEmpty());
    player_->ShowSubtitles(0);
    EXPECT_FALSE(player_->Cues().isEmpty());
    EXPECT_EQ(origin_->Requests.filter("subtitles"), QStringList());
}

// They are asked for again and again, but somebody reads the reports.
TEST_F(PlaybackTest, SubtitlesThatStayAwayAreReportedOnce) {
    origin_->Files["ts/all.m3u8"] =
        "#EXTM3U\n#EXT-X-MEDIA:TYPE=SUBTITLES,GROUP-ID=\"s\",NAME=\"s\",URI=\"none.m3u8\"\n"
        "#EXT-X-STREAM-INF:BANDWIDTH=1\n0.m3u8\n";
    Open("ts/all.m3u8");
    int reports = 0;
    const Connection failed = player_->SubtitlesFailed.Connect([&] { ++reports; });
    // Time passes only through Advance, 1 ms each turn, so the pauses between attempts cost no
    // real waiting.
    const FrozenClock clock;
    player_->ShowSubtitles(0);
    while (origin_->Requests.filter("none.m3u8").size() < 5) {
        RunToEnd(NextTurn());
        Clock::Advance(1ms);
    }
    EXPECT_EQ(reports, 1);
}

TEST_F(PlaybackTest, ShowsTheCaptionsInsideThePicture) {
    origin_->Files["odd/all.m3u8"] =
        "#EXTM3U\n#EXT-X-MEDIA:TYPE=CLOSED-CAPTIONS,GROUP-ID=\"c\",NAME=\"c\",INSTREAM-ID=\"CC1\"\n"
        "#EXT-X-STREAM-INF:BANDWIDTH=1,CLOSED-CAPTIONS=\"c\"\ncaptions.m3u8\n";
    Open("odd/all.m3u8");
    ASSERT_EQ(source_->SubtitleTracks().size(), 1);
    EXPECT_EQ(source_->SubtitleTracks()[0].TextKind(), TimedMetadataKind::Caption);
    player_->ShowSubtitles(0);
    // Captions travel inside the pictures, so the film has to play for them to appear.
    player_->Play();
    ASSERT_TRUE(WaitUntil([&] { return !player_->Cues().isEmpty(); }));
    EXPECT_EQ(player_->Cues()[0].Text, "HELLO!");
    EXPECT_GT(player_->Position(), 800ms);
    EXPECT_TRUE(WaitUntil([&] { return player_->Cues().isEmpty(); }));
    EXPECT_LT(player_->Position(), 6s);
}

TEST_F(PlaybackTest, FollowsALiveWindow) {
    // Eight segments of 4 s make 32 s, and the player stays 12 s behind the end, which leaves the
    // 20 s checked below.
    beforeOpen_ = [this] { source_->SetLiveOffset(12s); };
    Open("live/ts/master.m3u8");
    EXPECT_TRUE(source_->IsLive());
    const TimeRange window = source_->SeekableRange();
    ExpectNear(window.End - window.Start, 20s, 10ms);

    player_->Play();
    Seek(window.End);
    ExpectNear(ShownPosition(), window.End, 5 * Frame);
    Seek(window.Start + 1s);
    ExpectNear(ShownPosition(), window.Start + 1s, 5 * Frame);

    // The window begins 32 s before LiveStart and its seekable part ends 12 s before it, so 15 s
    // before lies inside, even when one more segment has come.
    const DateTime date = origin_->LiveStart - 15s;
    auto position = source_->PositionAt(date);
    ASSERT_TRUE(position);
    Seek(*position);
    EXPECT_EQ(source_->ProgramDateTimeAt(*position), date);
    ExpectNear(ShownPosition(), *position, 5 * Frame);

    WaitFor(source_->SeekableRangeChanged); // the next segment
    EXPECT_GT(source_->SeekableRange().End, window.End);
}

TEST_F(PlaybackTest, FailuresTellTheirKind) {
    auto open = [](QUrl url) { return New<AdaptiveSource>(url, System::MakeHttpClient())->OpenAsync(); };
    EXPECT_TRUE(Throws<MediaNetworkFailure>(open(origin_->Url("none.m3u8"))));
    EXPECT_TRUE(Throws<MediaNetworkFailure>(open(QUrl("file://" STREAMS_FOLDER "/ts/master.m3u8"))));
    EXPECT_TRUE(Throws<MediaNotSupported>(open(origin_->Url("ts/0-000.ts"))));

    auto player = New<Player>(Player::WithoutOutput());
    // A local address is refused by both, though the files exist: the source reports a network
    // failure, the player MediaRefused.
    player->OpenFile(QUrl("file://" STREAMS_FOLDER "/ts/0-000.ts"));
    EXPECT_TRUE(RunToEnd(Wait(player->Failed.Next(), {}, 10s)).Failure.As<MediaRefused>());
    for (const char* noFilm : {"aes/key.bin", "ts/0.m3u8"}) {
        player->OpenFile(origin_->Url(noFilm));
        auto failed = RunToEnd(Wait(player->Failed.Next(), {}, 10s));
        EXPECT_TRUE(failed.Failure.As<MediaNotSupported>()) << failed.Failure.Text().toStdString();
    }
    // A playlist given to OpenFile must not be followed to its segments, so ts/0.m3u8 adds no
    // request for a .ts file.
    EXPECT_EQ(origin_->Requests.filter(".ts").size(), 1); // that of the first line
    EXPECT_EQ(player->State(), PlayerState::None);
}

TEST_F(PlaybackTest, AWrongKeyFailsTheSource) {
    // Made by hand, because the handler that Open connects would count the expected failure as one
    // of the test.
    source_ = New<AdaptiveSource>(origin_->Url("aes/master.m3u8"), System::MakeHttpClient());
    source_->Downloads().Requested.Connect(source_.Get(), [](DownloadRequested& e) {
        // The answer has 16 characters, the length of an AES-128 key, so the key is wrong by its
        // value and not by its length.
        if (e.Kind == ResourceKind::Key)
            e.Answer = Async([]() -> Task<QByteArray> { co_return "0123456789abcdef"; });
    });
    RunToEnd(source_->OpenAsync());
    player_ = New<Player>(Player::WithoutOutput());
    player_->Open(source_);
    auto failed = RunToEnd(Wait(source_->Failed.Next(), {}, 10s));
    EXPECT_TRUE(failed.Failure.As<MediaDecodingFailure>());
}
