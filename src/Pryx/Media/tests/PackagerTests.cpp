// The real controller on the real player, with streams as packagers make them. Each plays or fails with a
// reason.
#include "Platform/Streaming/LateFunction.h"
#include "Platform/Streaming/Remuxer.h"
#include "Platform/Streaming/tests/Origin.h"
#include "Platform/Testing/Testing.h"
#include "Pryx/Media/MediaController.h"
#include "Pryx/Media/MediaPlayerAdapter.h"

#include <mpv/client.h>
#include <QTcpServer>
#include <QTcpSocket>

using namespace Pryx::Media;
using namespace Testing;

namespace {
// The controller asks for a screen saver manager. This one leaves the machine's own alone.
class Display final : public Object, public IScreenSaverManager {
    void DisableScreenSaver() override {}
    void EnableScreenSaver() override {}
};

// Redirects requests for "/to/<path>" to the origin, and knows nothing else.
class Signpost {
public:
    explicit Signpost(Ref<Origin> origin) {
        // Without a port, the system picks a free one, which To reads back.
        server_.listen(QHostAddress::LocalHost);
        QObject::connect(&server_, &QTcpServer::newConnection, [this, origin] {
            QTcpSocket* socket = server_.nextPendingConnection();
            QObject::connect(socket, &QTcpSocket::readyRead, [=] {
                const QByteArray path = socket->readAll().split(' ').value(1);
                // Playlists are redirected, but nothing else is. A player that resolved segments
                // against the address it asked for, and not against the one it was led to, would
                // get 404 here.
                const QByteArray status = path.endsWith(".m3u8") && path.startsWith("/to/") ? "302" : "404";
                // "/to/ts~0.m3u8" leads to "ts/0.m3u8". With "~" for the slash, the folder is
                // missing from the address on this server.
                const QByteArray target = origin->Url(QString(path.mid(4)).replace('~', '/')).toEncoded();
                socket->write(
                    "HTTP/1.1 " + status + " -\r\nLocation: " + target + "\r\nContent-Length: 0\r\n\r\n"
                );
            });
        });
    }

    QByteArray To(QByteArray path) const {
        return "http://127.0.0.1:" + QByteArray::number(server_.serverPort()) + "/to/" +
            path.replace('/', '~');
    }

private:
    QTcpServer server_;
};

class Packagers : public testing::Test {
protected:
    Packagers() {
        controller_->Configuration = New<MediaControllerConfiguration>(settings_);
        controller_->Initialize(player_);
        controller_->MediaReady.Connect(controller_.Get(), [this] { isReady_ = true; });
        // A start and a seek both end with a picture, so both events set the flag that Await waits
        // for.
        controller_->SeekCompleted.Connect(controller_.Get(), [this] { isReady_ = true; });
        controller_->MediaEnded.Connect(controller_.Get(), [this] { hasEnded_ = true; });
        controller_->MediaError.Connect(controller_.Get(), [this](MediaErrorEventArgs& e) {
            // The telling message may lie deep in the chain of causes, so all of them are joined
            // for the tests to search.
            for (Caught failure = e.Source; failure; failure = failure->Inner)
                reason_ += failure->Message + ' ';
        });
    }
    // Detaches the controller while the player and the flags its handlers write to still exist.
    ~Packagers() override { controller_->Uninitialize(); }

    // A path, an address or the text of a playlist that lies beside the folders.
    bool Load(const QByteArray& stream, TimeSpan start = {}) {
        controller_->UnloadMedia();
        // Cleared after the unloading, so that the list holds the requests of the new stream.
        origin_->Requests.clear();
        origin_->Files["all.m3u8"] = "#EXTM3U\n" + stream;
        const auto resource = New<MediaResource>();
        // A text beginning with "#" is served as all.m3u8 at the root, so its relative addresses
        // need their folder in front.
        resource->SourceUri = stream.startsWith("http")
            ? QUrl(stream)
            : origin_->Url(stream.startsWith('#') ? "all.m3u8" : stream);
        resource->ContentType = "application/vnd.apple.mpegurl";
        resource->StartupPosition = start;
        resource->TimedTextSupportMode = textMode_;
        hasEnded_ = false;
        // Await gives up as soon as there is a reason, so one left from an earlier stream would
        // spoil this load.
        reason_.clear();
        return Await([&] {
            // A failure is not to be thrown from here: it arrives through MediaError and makes
            // Load return false.
            RunToEnd(Settle(controller_->LoadMediaAsync(New<MediaPlaylist>(List<Ref<MediaResource>>{resource})
            )));
        });
    }

    bool Await(const std::function<void()>& act) { // until the picture is there
        // Reset before acting, because the event may already come while act runs. The reason is
        // not reset: after a failure, later waits end at once until the next Load.
        isReady_ = false;
        act();
        return WaitUntil([&] { return isReady_ || !reason_.isEmpty(); }) && isReady_;
    }

    bool PlayToEnd() {
        player_->Play();
        // A wait that runs out is repeated as long as the position has moved since the last turn.
        // The -1 s lets the first turn begin, and a player that stands still ends the loop.
        for (TimeSpan before = -1s; std::exchange(before, player_->Position()) != player_->Position();)
            if (WaitUntil([&] { return hasEnded_ || !reason_.isEmpty(); })) // else a busy machine may go on
                break;
        return hasEnded_;
    }

    double Ask(const char* property) const { // libmpv itself
        // The header lends just the type. The function itself is looked up at run time, so the
        // test does not have to link against libmpv.
        const auto get =
            reinterpret_cast<decltype(&mpv_get_property)>(Streaming::FindLateFunction("mpv_get_property"));
        // Stays -1 when libmpv has no value for the property, such as a sample rate where there is
        // no sound.
        double number = -1;
        get(platform_->Mpv()->Get(), property, MPV_FORMAT_DOUBLE, &number);
        return number;
    }
    // The player shifts its streams by TimestampOfStart, so this is taken off again to get the
    // time within the film.
    double Shown() const { return Ask("time-pos") - ToSeconds(Streaming::TimestampOfStart); }
    double SampleRate() const { return Ask("audio-params/samplerate"); }

    static Streaming::MpvOptions AsFastAsPossible() {
        Streaming::MpvOptions options = Streaming::Player::WithoutOutput();
        // Neither picture nor sound waits for real time, so a film of a minute is over much
        // sooner.
        options.insert({{"untimed", "yes"}, {"ao-null-untimed", "yes"}});
        return options;
    }

    Ref<Origin> origin_ = New<Origin>();
    Ref<UserSettings> settings_ = New<UserSettings>(System::MakeSettings());
    // The adapter is built from this one, so their order matters.
    Ref<Streaming::Player> platform_ = New<Streaming::Player>(AsFastAsPossible());
    Ref<MediaPlayerAdapter> player_ = New<MediaPlayerAdapter>(platform_);
    Ref<MediaController> controller_ = New<MediaController>(
        New<Pryx::Config::MediaConfiguration>(), System::MakeHttpClient(), New<Display>()
    );
    TimedTextSupportMode textMode_ = TimedTextSupportMode::None;
    bool isReady_ = false;
    bool hasEnded_ = false;
    QString reason_;
};

// The result ends with a line end, so that several can be joined into a master playlist.
QByteArray Variant(int bandwidth, const QByteArray& address, const QByteArray& attributes = {}) {
    return "#EXT-X-STREAM-INF:BANDWIDTH=" + QByteArray::number(bandwidth) + ',' + attributes + '\n' +
        address + '\n';
}

QByteArray Sound(
    const QByteArray& language, const QByteArray& address, const QByteArray& more = R"(GROUP-ID="a")"
) {
    // Without a URI, HLS takes the sound to be inside the variant's own stream, which is how
    // twoSounds uses it.
    const QByteArray uri = address.isEmpty() ? "" : ",URI=\"" + address + '"';
    return "#EXT-X-MEDIA:TYPE=AUDIO,NAME=\"" + language + "\",LANGUAGE=\"" + language + "\"," + more + uri +
        '\n';
}

QByteArray Edited(const QByteArray& path, const QByteArray& before, const QByteArray& after) {
    // Load puts the "#EXTM3U" back in front. The replacement hits every occurrence, and "#EXTINF"
    // as a pattern therefore changes all segments.
    QByteArray text = Origin::ReadFile(path).replace("#EXTM3U\n", "").replace(before, after);
    // From "ts/0.m3u8", "0-000.ts" becomes "ts/0-000.ts". This comes after the edit, so a segment
    // it brought in gets its folder too. Lines that do not begin with "0-" stay as they are.
    return text.replace("\n0-", '\n' + path.left(path.indexOf('/')) + "/0-");
}

// The English sound has 44,100 samples a second and the German one 22,050, so the rate tells which
// of them plays.
const QByteArray packed =
    Sound("en", "odd/en.m3u8") + Sound("de", "odd/de.m3u8") + Variant(1, "ts/0.m3u8", "AUDIO=a");
const QByteArray twoSounds = Sound("en", "") + Sound("de", "") + Variant(1, "odd/two-sounds.m3u8", "AUDIO=a");
} // namespace

TEST_F(Packagers, TheirStreamsSeekToTheFrameAndPlayToTheEnd) {
    const Signpost signpost(origin_);
    const QByteArray h264 = R"(CODECS="avc1.42c00d,mp4a.40.2")";
    const QByteArray key =
        "data:application/octet-stream;base64," + Origin::ReadFile("aes/key.bin").toBase64();
    const QByteArray otherKey = R"(#EXT-X-KEY:METHOD=SAMPLE-AES,KEYFORMAT="com.example",URI="skd://key")";
    // Pairs of cases differ in what the playlist tells. With CODECS, the unsuitable variant is
    // ruled out by its text and its folder is not touched. Without them, that folder may be
    // fetched to find out. NeverFetched is a part of an address, and its default occurs in none.
    const struct {
        const char* Name;
        QByteArray Stream;
        double SampleRate = 48'000;
        const char* NeverFetched = "nothing";
    } cases[] = {
        {"a redirected master", signpost.To("ts/master.m3u8")},
        {"a redirected variant", Variant(1, signpost.To("ts/0.m3u8"))},
        {"a variant with only sound",
         Variant(1, "odd/sound.m3u8", R"(CODECS="mp4a.40.2")") + Variant(2, "ts/0.m3u8", h264),
         48'000,
         "odd/"},
        {"the same without CODECS", Variant(1, "odd/sound.m3u8") + Variant(2, "ts/0.m3u8")},
        {"H.264 and HEVC",
         Variant(1, "ts/0.m3u8", h264) + Variant(2, "odd/hevc.m3u8", R"(CODECS="hvc1.1.6,mp4a.40.2")"),
         48'000,
         "odd/"},
        {"the same without a word of it", Variant(1, "ts/0.m3u8") + Variant(2, "odd/hevc.m3u8")},
        {"HEVC beside AV1",
         Variant(1, "odd/av1.m3u8", R"(CODECS="av01.0.00M.08")") +
             Variant(2, "odd/hevc.m3u8", R"(CODECS="hvc1.1.6,mp4a.40.2")"),
         48'000,
         "av1"},
        {"surround before stereo",
         Sound("en", "odd/surround.m3u8", R"(GROUP-ID="six",CHANNELS="6",DEFAULT=YES)") +
             Sound("en", "mp4/en.m3u8", R"(GROUP-ID="two",CHANNELS="2")") +
             Variant(1, "mp4/0.m3u8", "AUDIO=six") + Variant(2, "mp4/0.m3u8", "AUDIO=two"),
         48'000,
         "surround"},
        {"poor sound before good",
         Sound("en", "odd/poor.m3u8", R"(GROUP-ID="64k",CHANNELS="2",DEFAULT=YES)") +
             Sound("en", "mp4/en.m3u8", R"(GROUP-ID="128k",CHANNELS="2")") +
             Variant(1, "mp4/0.m3u8", "AUDIO=64k") + Variant(2, "mp4/0.m3u8", "AUDIO=128k"),
         48'000,
         "poor"},
        {"packed sound", packed, 44'100},
        {"sound that ends earlier", Sound("en", "short.m3u8") + Variant(1, "mp4/0.m3u8", "AUDIO=a")},
        {"two sounds in one stream", "odd/two-sounds.m3u8"},
        {"sound as broadcasters send it", "odd/latm.m3u8"},
        {"durations rounded down", "odd/longer.m3u8"},
        {"durations rounded up", "odd/shorter.m3u8"},
        {"a gap", Edited("ts/0.m3u8", "0-002.ts", "#EXT-X-GAP\n0-none.ts"), 48'000, "none"},
        {"a key in its address", Edited("aes/0.m3u8", "key.bin", key)},
        {"a second key",
         Edited("aes/0.m3u8", "#EXTINF", otherKey + "\n#EXTINF").replace("key.bin", "aes/key.bin")},
        {"variables in the addresses",
         "#EXT-X-DEFINE:NAME=\"folder\",VALUE=\"ts\"\n" + Variant(1, "{$folder}/0.m3u8?name=0-")},
        {"segments that begin between key frames", "odd/split.m3u8"},
        {"segments without key frames", "odd/split-often.m3u8"},
        {"an encrypted initialization", Sound("en", "mp4/en.m3u8") + Variant(1, "aes/mp4.m3u8", "AUDIO=a")},
        {"two pictures in a segment of ten packets", "odd/rest.m3u8"},
        {"a rest that is no media",
         Edited("ts/0.m3u8", "#EXT-X-ENDLIST", "#EXTINF:0.08,\nall.m3u8\n#EXT-X-ENDLIST")},
    };
    const QByteArray sound = Origin::ReadFile("mp4/en.m3u8").replace("en-", "mp4/en-");
    // Keeps the list through en-007, cuts it before the next segment and closes it, so the sound
    // stops while the picture goes on.
    origin_->Files["short.m3u8"] =
        sound.left(sound.indexOf("#EXTINF:", sound.indexOf("en-007"))) + "#EXT-X-ENDLIST\n";
    for (const auto& [name, stream, sampleRate, neverFetched] : cases) {
        SCOPED_TRACE(name);
        if (!Load(stream)) {
            ADD_FAILURE() << reason_.toStdString();
            // One stream that fails does not keep the others from being tried.
            continue;
        }
        // The order jumps back and forth. It ends near the start, so that PlayToEnd runs through
        // almost the whole film.
        for (const TimeSpan target : {49'000ms, 21'400ms, 35'240ms, 2'000ms}) {
            EXPECT_TRUE(Await([&] { controller_->Seek(target); }));
            EXPECT_NEAR(Shown(), ToSeconds(target), 0.05);
        }
        // Tells the sounds apart, and a wrong choice or a missing sound would show here.
        EXPECT_EQ(SampleRate(), sampleRate);
        EXPECT_TRUE(PlayToEnd()) << reason_.toStdString();
        EXPECT_NEAR(Shown(), 60, 0.2);
        EXPECT_GT(Ask("video-params/w"), 0);
        EXPECT_EQ(origin_->Requests.filter(neverFetched), QStringList());
        // Starting at a position takes another way than seeking to it, so the stream is loaded
        // afresh.
        EXPECT_TRUE(Load(stream, 49s)) << reason_.toStdString();
        EXPECT_NEAR(Shown(), 49, 0.05);
    }
}

TEST_F(Packagers, OpenGroupsOfPicturesShowWhereverOneBegins) {
    // An open group begins with pictures that refer to the group before it. Starting there, the
    // decoder lacks them and has to cope.
    const QByteArray inMp4 = Sound("en", "mp4/en.m3u8") + Sound("de", "mp4/de.m3u8");
    const QByteArray inTs = Sound("en", "odd/en.m3u8") + Sound("de", "odd/de.m3u8");
    for (const QByteArray& film :
         {inMp4 + Variant(1, "odd/open.m3u8", "AUDIO=a"),
          inMp4 + Variant(1, "odd/open-quiet.m3u8", "AUDIO=a"),
          inTs + Variant(1, "odd/open-ts.m3u8", "AUDIO=a"),
          inTs + Variant(1, "odd/open-quiet-ts.m3u8", "AUDIO=a")}) {
        SCOPED_TRACE(film.toStdString());
        ASSERT_TRUE(Load(film, 21s)) << reason_.toStdString();
        EXPECT_NEAR(Shown(), 21, 0.05);
        EXPECT_EQ(Ask("video-params/w"), 160);
        // There are two tracks, so 1 minus the index gives the other one.
        const Ref<AudioTrack> other = player_->AudioTracks()[1 - player_->SelectedAudioTrack()->Index];
        EXPECT_TRUE(Await([&] { player_->SetSelectedAudioTrack(other); })) << reason_.toStdString();
        // Changing the sound must not cost the picture, whose width would read -1 without one.
        EXPECT_EQ(Ask("video-params/w"), 160);
        EXPECT_TRUE(Await([&] { controller_->Seek(49'500ms); }));
        EXPECT_NEAR(Shown(), 49.5, 0.05);
        EXPECT_TRUE(PlayToEnd());
        EXPECT_NEAR(Shown(), 60, 0.2);
    }
    // The live form of such a stream has to open with a picture as well.
    ASSERT_TRUE(Load("live/odd/open.m3u8")) << reason_.toStdString();
    EXPECT_EQ(Ask("video-params/w"), 160);
}

TEST_F(Packagers, AFilmBehindASilentNoticeIsHeard) {
    // Takes the place of the first segment. The pattern reaches into the next "#EXTINF", so the
    // notice has to end with it. The discontinuity announces that the new media differ from it.
    const QByteArray notice = "#EXTINF:4,\nodd/slides-000.seg\n#EXT-X-DISCONTINUITY\n#EXTINF";
    ASSERT_TRUE(Load(Edited("ts/0.m3u8", "#EXTINF:4.000000,\n0-000.ts\n#EXTINF", notice)))
        << reason_.toStdString();
    // The notice has no sound, so there is no rate yet.
    EXPECT_EQ(SampleRate(), -1);
    EXPECT_TRUE(PlayToEnd()) << reason_.toStdString();
    EXPECT_NEAR(Shown(), 60, 0.2);
    EXPECT_EQ(SampleRate(), 48'000);
    // 2 s lies in the silent notice and 49 s in the film, so the sound has to go away and come
    // back.
    for (const auto& [target, sampleRate] : {std::pair(2s, -1), std::pair(49s, 48'000)}) {
        EXPECT_TRUE(Await([&] { controller_->Seek(target); }));
        player_->Play();
        // The picture may be there before the sound has changed, hence the waiting.
        EXPECT_TRUE(WaitUntil([&] { return SampleRate() == sampleRate; })) << target.count();
        player_->Pause();
    }
}

// Its decoder has to see more of it than that of another film before it shows the first picture.
TEST_F(Packagers, TwoPicturesASecondAreEnough) {
    ASSERT_TRUE(Load("odd/slides.m3u8")) << reason_.toStdString();
    // All are multiples of half a second, where this film has a picture. A target such as 21.4 s
    // could not be met within 0.05 s.
    for (const TimeSpan target : {49'000ms, 21'500ms, 2'000ms}) {
        EXPECT_TRUE(Await([&] { controller_->Seek(target); }));
        EXPECT_NEAR(Shown(), ToSeconds(target), 0.05);
    }
    EXPECT_TRUE(PlayToEnd()) << reason_.toStdString();
}

TEST_F(Packagers, WhatCanNotBePlayedFailsWithAReason) {
    // The second text has to appear somewhere in the joined messages. Where a master names the
    // codec, the message quotes its spelling, as with vp09.00.
    const std::pair<QByteArray, const char*> cases[] = {
        {"odd/av1.m3u8", "can not play av1"},
        {"odd/vp9.m3u8", "can not play vp9"},
        {"odd/flac.m3u8", "can not play flac"},
        {Variant(1, "odd/sound.m3u8", R"(CODECS="mp4a.40.2")") +
             Variant(2, "odd/vp9.m3u8", R"(CODECS="vp09.00")"),
         "can not play vp09.00"},
        {Edited("ts/0.m3u8", "0-002.ts", "#EXT-X-DISCONTINUITY\nodd/hevc-002.seg"), "changes its codec"},
        {Edited("aes/0.m3u8", "AES-128", "SAMPLE-AES"), "encrypted with SAMPLE-AES"},
        {Edited("aes/0.m3u8", "key.bin", "skd://key"), "of the kind skd"},
        {Sound("en", "none.m3u8") + Variant(1, "mp4/0.m3u8", "AUDIO=a"), "answered with 404"},
        // What would fill the memory, or hold up the window while it is read.
        {Edited("aes/0.m3u8", "key.bin", "huge"), "too large"},
        {QByteArray("#EXTINF:1,\n0.ts\n").repeated(100'000), "too long"},
        {Sound("en", "mp4/en.m3u8").repeated(10'000) + Variant(1, "mp4/0.m3u8", "AUDIO=a"), "offers too much"
        },
    };
    // 3 << 20 is 3 MiB, absurd for a key.
    origin_->Files["huge"] = QByteArray(3 << 20, '\0');
    for (const auto& [stream, reason] : cases) {
        // Some streams fail while loading, others, such as the one that changes its codec, may do
        // so later. Either counts.
        EXPECT_FALSE(Load(stream) && PlayToEnd()) << reason;
        EXPECT_TRUE(reason_.contains(reason)) << reason << ": " << reason_.toStdString();
    }
}

TEST_F(Packagers, ThePreferredLanguageIsTheOneThatPlays) {
    // Set before loading, as the first choice of the track depends on it.
    settings_->SetAudioLanguage("de");
    ASSERT_TRUE(Load("mp4/master.m3u8"));
    EXPECT_FALSE(origin_->Requests.filter("de-0").isEmpty());
    // The segments of the other language must not be fetched, though its playlist may be.
    EXPECT_EQ(origin_->Requests.filter("en-0"), QStringList());

    for (const auto& [stream, english] : {std::pair(packed, 44'100), std::pair(twoSounds, 48'000)}) {
        settings_->SetAudioLanguage("de");
        ASSERT_TRUE(Load(stream, 20s)); // packed, it is cut 6 s earlier
        // The German rate, which proves that the preference reached the decoder and not just the
        // list of tracks.
        EXPECT_EQ(SampleRate(), 22'050);
        // English stands first in both playlists and so has the index 0.
        EXPECT_TRUE(Await([&] { player_->SetSelectedAudioTrack(Ref(player_->AudioTracks()[0])); }));
        EXPECT_EQ(SampleRate(), english);
        EXPECT_TRUE(Await([&] { controller_->Seek(49'500ms); }));
        EXPECT_NEAR(Shown(), 49.5, 0.05);
        EXPECT_TRUE(PlayToEnd());
        EXPECT_NEAR(Shown(), 60, 0.2);
    }
}

TEST_F(Packagers, CaptionsThatNoPlaylistNamesAreOfferedWhenTheyCome) {
    textMode_ = TimedTextSupportMode::ClosedCaptions;
    settings_->SetAreCaptionsEnabled(true);
    ASSERT_TRUE(Load("odd/captions.m3u8")) << reason_.toStdString();
    // The playlist says nothing of captions, so there is nothing to offer until the stream itself
    // has shown some.
    EXPECT_TRUE(player_->TimedTextTracks().empty());
    QStringList shown;
    QObject::connect(platform_.Get(), &Streaming::Player::cuesChanged, platform_.Get(), [&] {
        // Without a cue, value(0) gives an empty one. The expected "" is thus the moment when the
        // caption disappears.
        shown += platform_->Cues().value(0).Text;
    });
    EXPECT_TRUE(PlayToEnd());
    EXPECT_EQ(player_->TimedTextTracks().size(), 1);
    EXPECT_EQ(shown, QStringList({"HELLO!", ""}));
}

TEST_F(Packagers, AStartAtOrBeyondTheEndShowsTheEnd) {
    for (const TimeSpan start : {60s, 100s}) {
        ASSERT_TRUE(Load("mp4/master.m3u8", start)) << reason_.toStdString();
        // The tolerance is wider than elsewhere, as the last picture lies somewhat before the end.
        EXPECT_NEAR(Shown(), 60, 0.6);
        EXPECT_TRUE(PlayToEnd());
    }
    // At the very end there is little left to load, but a change of track must still bring a
    // picture.
    const Ref<AudioTrack> other = player_->AudioTracks()[1 - player_->SelectedAudioTrack()->Index];
    EXPECT_TRUE(Await([&] { player_->SetSelectedAudioTrack(other); })) << reason_.toStdString();
}

TEST_F(Packagers, AStartBehindTheListedEndIsFoundWhereTheFilmIsLonger) {
    // The listed durations add up to less than the film has, so the start must not be cut down to
    // their sum.
    ASSERT_TRUE(Load("odd/longer.m3u8", 57s)) << reason_.toStdString(); // listed with 55 s
    EXPECT_NEAR(Shown(), 57, 0.05);
}

TEST_F(Packagers, ASeekNeverReportsABitrateOfZero) {
    ASSERT_TRUE(Load("ts/master.m3u8"));
    // Checks the value at each report, which also covers the moments between the two seeks.
    const auto watching = controller_->BitrateChanged.Connect([&] { EXPECT_GT(controller_->Bitrate(), 0); });
    EXPECT_TRUE(Await([&] {
        controller_->Seek(30s);
        // Given while the first seek is still under way, so the bitrate is read in the middle of
        // one.
        controller_->Seek(50s); // waits for its turn
        EXPECT_GT(controller_->Bitrate(), 0);
    }));
}

TEST_F(Packagers, ALiveStreamKeepsItsPlaceOverAReload) {
    // Far above the 4,294,967,295 that fit into 32 bits, so sequence numbers have to be kept in a
    // wider type.
    origin_->LiveSequence = 20'261'226'143'000; // a date
    ASSERT_TRUE(Load("live/ts/master.m3u8", 15s));
    const auto date = player_->GetProgramDateTime();
    // The window has moved on by 8 s when the stream is loaded again.
    origin_->LiveLead = 8s;
    ASSERT_TRUE(Await([&] { RunToEnd(controller_->ReloadMediaAsync(15s)); }));
    EXPECT_GE(controller_->MinimumTime(), 8s);
    // The same position still means the same moment, so positions go on counting from the first
    // load and do not start at zero again.
    EXPECT_EQ(player_->GetProgramDateTime(), date);
    EXPECT_TRUE(Await([&] { RunToEnd(controller_->ReloadMediaAsync(1h)); }));
    // An hour lies beyond the window, so the position is brought back to its end.
    EXPECT_EQ(player_->Position(), controller_->MaximumTime());

    origin_->LiveLead = 1min; // it ends
    EXPECT_TRUE(PlayToEnd());
    // libmpv counts from the window's start at the reload, 8 s into the film, so 60 s appear as 52
    // s.
    EXPECT_NEAR(Shown(), 52, 0.2);
}
