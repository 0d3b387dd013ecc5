#include "Platform/Streaming/Decryption.h"
#include "Platform/Streaming/Ladder.h"
#include "Platform/Streaming/MediaFailure.h"
#include "Platform/Streaming/Track.h"
#include "Platform/Streaming/VariantChoice.h"
#include "Platform/Streaming/WebVtt.h"
#include "Platform/Testing/Testing.h"

using namespace Streaming;

TEST(Playlist, ReadsWhatSegmentsInheritFromLinesBefore) {
    auto playlist = ParseMediaPlaylist(
        "#EXTM3U\r\n"
        "#EXT-X-TARGETDURATION:6\r\n"
        "#EXT-X-MEDIA-SEQUENCE:7\r\n"
        "#EXT-X-KEY:METHOD=AES-128,URI=\"https://keys/?a=1,b=2\",IV=0x000102030405060708090a0b0c0d0e0f\r\n"
        "#EXT-X-PROGRAM-DATE-TIME:2024-02-03T04:05:06.5+01:00\r\n"
        "#EXTINF:5.5,title, with comma\r\n"
        "first.ts\r\n"
        "#EXT-X-DISCONTINUITY\r\n"
        "#EXT-X-KEY:METHOD=NONE\r\n"
        "#EXTINF:6\r\n"
        "/second.ts\r\n",
        QUrl("http://host/folder/list.m3u8")
    );
    ASSERT_EQ(playlist.Segments.size(), 2);
    const Segment& first = playlist.Segments[0];
    const Segment& second = playlist.Segments[1];
    EXPECT_EQ(first.Sequence, 7);
    EXPECT_EQ(first.Duration, 5500ms);
    EXPECT_EQ(first.File.Url, QUrl("http://host/folder/first.ts"));
    ASSERT_TRUE(first.Key);
    EXPECT_EQ(first.Key->File.Url, QUrl("https://keys/?a=1,b=2"));
    EXPECT_EQ(first.Key->InitializationVector.toHex(), "000102030405060708090a0b0c0d0e0f");
    EXPECT_EQ(second.File.Url, QUrl("http://host/second.ts"));
    EXPECT_EQ(second.Discontinuity, 1);
    EXPECT_FALSE(second.Key);
    EXPECT_EQ(second.ProgramDateTime, DateTime::Parse(u"2024-02-03T03:05:12Z"));
    EXPECT_FALSE(playlist.HasEnded);
}

TEST(Playlist, PutsVariablesIntoItsLines) {
    const auto playlist = ParseMediaPlaylist(
        "#EXTM3U\n"
        "#EXT-X-DEFINE:IMPORT=\"host\"\n"
        "#EXT-X-DEFINE:QUERYPARAM=\"token\"\n"
        "#EXT-X-DEFINE:NAME=\"own\",VALUE=\"first\"\n"
        "#EXTINF:4,\n"
        "http://{$host}/{$own}-{$none}.ts?{$token}\n",
        QUrl("http://service/list.m3u8?token=a%26b"),
        {{"host", "near"}}
    );
    EXPECT_EQ(playlist.Segments.first().File.Url, QUrl("http://near/first-{$none}.ts?a&b"));
}

TEST(Playlist, RefusesEncryptionItCanNotUndo) {
    EXPECT_THROW(
        ParseMediaPlaylist("#EXTM3U\n#EXT-X-KEY:METHOD=SAMPLE-AES,URI=\"k\"\n#EXTINF:4,\n0.ts\n", {}),
        MediaNotSupported
    );
}

TEST(Playlist, OfADayIsReadWhileTheWindowGoesOn) {
    for (const int count : {100, 20'000}) {
        const QByteArray text = "#EXTM3U\n" + QByteArray("#EXTINF:4,\n0.ts\n").repeated(count);
        const auto read = ReadMediaPlaylistAsync({text, QUrl("http://host/list.m3u8")}, {}, {});
        EXPECT_EQ(read.IsCompleted(), count == 100); // at once, so that a film does not open later
        EXPECT_EQ(RunToEnd(read).Segments.size(), count);
    }
}

TEST(WebVtt, KeepsMarkupAndShowsNoStyles) {
    auto file = ParseWebVtt(
        "WEBVTT\nX-TIMESTAMP-MAP=MPEGTS:900000,LOCAL:00:00:01.000\n\nSTYLE\n::cue { color: red }\n\n"
        "7\n00:02.500 --> 01:00:04.000 align:start\n<i>one</i>\ntwo\n\nNOTE not shown\n"
    );
    ASSERT_EQ(file.Cues.size(), 1);
    EXPECT_EQ(file.Cues[0].Start, 2500ms);
    EXPECT_EQ(file.Cues[0].End, 1h + 4s);
    EXPECT_EQ(file.Cues[0].Text, "<i>one</i>\ntwo");
    EXPECT_EQ(file.Cues[0].Place.Alignment, Qt::AlignLeft);
    EXPECT_EQ(file.TimestampOfZero, 9s);
}

TEST(WebVtt, ADamagedMapShiftsNothing) {
    for (const char* local : {"-1e300", "nonsense"})
        EXPECT_EQ(
            ParseWebVtt("WEBVTT\nX-TIMESTAMP-MAP=MPEGTS:0,LOCAL:" + QByteArray(local)).TimestampOfZero, 0s
        ) << local;
}

TEST(WebVtt, MarkupBecomesStyledTextAndNothingElse) {
    const CueColors colors =
        ParseWebVtt("WEBVTT\n\nSTYLE\n::cue(.loud) { font-size: 2em; color: #f00; }\n").Colors;
    const std::pair<const char*, const char*> cases[] = {
        {"<i>one</i>\ntwo", "<i>one</i><br>two"},
        {"<v Ann Lee>Tom &amp; <b>Jerry", "Tom &amp; <b>Jerry</b>"},
        {"<c.yellow>a</c> <c.loud>b</c>", R"(<font color="yellow">a</font> <font color="#f00">b</font>)"},
        {"a<00:01.000> caf&#233; &bogus; 1 < 2", "a café &amp;bogus; 1 &lt; 2"},
        {R"(<img src="http://spy/">&lt;img src=x&gt;</i>)", "&lt;img src=x&gt;"},
    };
    for (const auto& [cue, styled] : cases)
        EXPECT_EQ(ToStyledText(cue, colors), styled);
}

TEST(WebVtt, SettingsPlaceACue) {
    const std::pair<const char*, CuePlace> cases[] = {
        {"", {}},
        {"line:-1 position:nonsense", {}},
        {"line:0", {.Top = 0}},
        {"line:25%,start align:end", {.Top = 0.25, .Alignment = Qt::AlignRight}},
        {"position:25% align:start", {.Left = 0.25, .Width = 0.75, .Alignment = Qt::AlignLeft}},
        {"position:75% size:25%", {.Left = 0.625, .Width = 0.25}},
    };
    for (const auto& [settings, place] : cases)
        EXPECT_EQ(
            ParseWebVtt(QByteArray("WEBVTT\n\n00:01.000 --> 00:02.000 ") + settings).Cues[0].Place, place
        ) << settings;
}

TEST(Track, ForgetsWhatHasLongLeftALiveWindow) {
    const QUrl url("http://service/live.m3u8");
    Track track('v');
    for (qint64 first = 0; first <= 5000; first += 2) {
        MediaPlaylist window{.TargetDuration = 4s};
        for (qint64 sequence = first; sequence < first + 5; ++sequence)
            window.Segments += Segment{.Sequence = sequence, .Duration = 4s};
        track.Update(url, window);
    }
    EXPECT_EQ(track.WindowStart(), 5000 * 4s);
    EXPECT_LT(track.Slots().size(), 50);
    EXPECT_TRUE(track.Find(url, 4990));
    EXPECT_FALSE(track.Find(url, 4900));
}

TEST(Track, TakesOverFreshAddressesAndFollowsAnEncoderThatStartsAgain) {
    const QUrl url("http://service/live.m3u8");
    Track track('v');
    const auto update = [&](qint64 first, const char* signature) {
        MediaPlaylist window{.TargetDuration = 4s};
        for (qint64 sequence = first; sequence < first + 5; ++sequence)
            window.Segments +=
                Segment{.Sequence = sequence, .Duration = 4s, .File = {QUrl(signature)}, .Key = SegmentKey()};
        track.Update(url, window);
    };
    const auto addresses = [&] {
        QString all;
        for (const Slot& slot : track.Slots())
            all += track.Find(url, slot.Sequence)->File.Url.toString();
        return all;
    };
    update(100, "a");
    update(102, "b");
    EXPECT_EQ(addresses(), "aabbbbb");
    update(97, "a"); // out of a cache that is older than the window
    EXPECT_EQ(track.Slots().size(), 7);
    update(0, "c");
    update(102, "d"); // out of a cache
    update(1, "e");
    EXPECT_EQ(addresses(), "aadddddceeeee");
    EXPECT_EQ(track.WindowStart(), 8 * 4s);
    const Segment restarted = *track.Find(url, 108);
    EXPECT_EQ(restarted.Discontinuity, 1);
    EXPECT_EQ(restarted.Key->InitializationVector, InitializationVectorOf(1));
}

TEST(Ladder, OffersNoSubtitlesThatItCanNotRead) {
    const std::pair<const char*, int> cases[] = {
        {"avc1.42c00d", 1}, {"avc1.42c00d,wvtt", 1}, {"avc1.42c00d,stpp.ttml.im1t", 0}, {"stpp,wvtt,avc1", 1}
    };
    for (const auto& [codecs, offered] : cases) {
        const QByteArray master = "#EXTM3U\n#EXT-X-MEDIA:TYPE=SUBTITLES,GROUP-ID=\"s\",URI=\"en.m3u8\"\n"
                                  "#EXT-X-STREAM-INF:BANDWIDTH=1,SUBTITLES=\"s\",CODECS=\"" +
            QByteArray(codecs) + "\"\n0.m3u8\n";
        EXPECT_EQ(ChooseLadder(ParseMasterPlaylist(master, {}), 2).Renditions.size(), offered) << codecs;
    }
}

TEST(Ladder, TheSoundComesFromTheServerOfThePicture) {
    const QByteArray master = "#EXTM3U\n#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID=\"reserve\",URI=\"b/en.m3u8\"\n"
                              "#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID=\"main\",URI=\"a/en.m3u8\"\n"
                              "#EXT-X-STREAM-INF:BANDWIDTH=1,AUDIO=\"main\"\na/0.m3u8\n"
                              "#EXT-X-STREAM-INF:BANDWIDTH=1,AUDIO=\"reserve\"\nb/0.m3u8\n";
    EXPECT_EQ(ChooseLadder(ParseMasterPlaylist(master, {}), 2).Renditions.first().Group, "main");
}

TEST(VariantChoice, FollowsLineAndLimits) {
    const QList<Variant> variants{{.Bandwidth = 1000}, {.Bandwidth = 2000}, {.Bandwidth = 5000}};
    struct {
        BitrateLimits Limits;
        std::optional<double> Line;
        quint32 Chosen;
    } cases[] = {
        {{}, {}, 1000},
        {{.Initial = 2500}, {}, 2000},
        {{.Initial = 2500}, 10'000, 5000},
        {{}, 2200, 1000}, // 2000 would leave no reserve
        {{.Maximum = 4000}, 10'000, 2000},
        {{.Minimum = 1500}, 100, 2000},
        {{.Minimum = 9000}, 100, 5000},
        {{.Maximum = 10}, 10'000, 1000},
        {{.Minimum = 3000, .Maximum = 4000}, 10'000, 1000}, // none fits
    };
    for (auto& [limits, line, chosen] : cases)
        EXPECT_EQ(ChooseVariant(variants, limits, line).Bandwidth, chosen);
}
