#include "Platform/Streaming/MediaFailure.h"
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

TEST(Playlist, RefusesEncryptionItCanNotUndo) {
    EXPECT_THROW(
        ParseMediaPlaylist("#EXTM3U\n#EXT-X-KEY:METHOD=SAMPLE-AES,URI=\"k\"\n", {}), MediaNotSupported
    );
}

TEST(WebVtt, KeepsMarkupAndSkipsStyles) {
    auto file = ParseWebVtt(
        "WEBVTT\nX-TIMESTAMP-MAP=MPEGTS:900000,LOCAL:00:00:01.000\n\nSTYLE\n::cue { color: red }\n\n"
        "7\n00:02.500 --> 01:00:04.000 align:start\n<i>one</i>\ntwo\n\nNOTE not shown\n"
    );
    ASSERT_EQ(file.Cues.size(), 1);
    EXPECT_EQ(file.Cues[0].Start, 2500ms);
    EXPECT_EQ(file.Cues[0].End, 1h + 4s);
    EXPECT_EQ(file.Cues[0].Text, "<i>one</i>\ntwo");
    EXPECT_EQ(file.Cues[0].Settings, "align:start");
    EXPECT_EQ(file.TimestampOfZero, 9s);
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
        {{}, 2400, 1000}, // 2000 would leave no reserve
        {{.Maximum = 4000}, 10'000, 2000},
        {{.Minimum = 1500}, 100, 2000},
        {{.Minimum = 9000}, 100, 5000},
        {{.Maximum = 10}, 10'000, 1000},
        {{.Minimum = 3000, .Maximum = 4000}, 10'000, 1000}, // none fits
    };
    for (auto& [limits, line, chosen] : cases)
        EXPECT_EQ(ChooseVariant(variants, limits, line).Bandwidth, chosen);
}
