/*
 * Reads a master playlist into typed items, checks their attributes and writes them back as text.
 * The first test finds items by their position in the sample, so a line added there shifts the
 * indexes.
 */
#include "Kest/Sdk/Media/Hls/HlsParser.h"
#include "Platform/Testing/Testing.h"

using namespace Kest::Sdk::Media::Hls;

static const QString Master = "#EXTM3U\r\n"
                              "#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID=\"a\",NAME=\"English\",LANGUAGE=\"en\","
                              "DEFAULT=YES,AUTOSELECT=YES,CHANNELS=\"16/"
                              "JOC\",URI=\"a.m3u8?x=1,2\"\r\n"
                              "#ext-x-media:type=subtitles,NAME=\"Deutsch\",DEFAULT=yes,FORCED=YES\r\n"
                              "#EXT-X-MEDIA:TYPE=VIDEO,NAME=\"Angle\"\r\n"
                              "\r\n"
                              "#EXT-X-STREAM-INF:BANDWIDTH=5000,AVERAGE-BANDWIDTH=4000,CODECS=\"avc1,mp4a\","
                              "RESOLUTION=1920x1080,FRAME-RATE=23.976,"
                              "CLOSED-CAPTIONS=NONE\r\n"
                              "# a comment\r\n"
                              "v.m3u8\r\n"
                              "#EXT-X-STREAM-INF:\r\n";

TEST(MasterPlaylistTest, KnowsItsVariantsAndLanguages) {
    const auto playlist = ParseMasterPlaylist(Master);
    // The header, three media tags, the blank line and two variants; the line break at the end
    // adds no eighth.
    ASSERT_EQ(playlist->Items.size(), 7);
    const auto audio = playlist->Items[1].As<AudioRendition>();
    EXPECT_EQ(audio->Uri, "a.m3u8?x=1,2");
    EXPECT_TRUE(audio->IsAtmos() && audio->Default && !audio->NumericChannels());
    const auto subtitles = playlist->Items[2].As<SubtitleRendition>();
    EXPECT_EQ(subtitles->Name, "Deutsch");
    // Tags, attribute names and the type match in lower case too, but yes is not YES, so Default
    // stays false.
    EXPECT_TRUE(subtitles->Forced && !subtitles->Default);
    EXPECT_FALSE(playlist->Items[3].As<Rendition>());
    const auto variant = playlist->Items[5].As<Variant>();
    EXPECT_EQ(variant->AverageBandwidth, 4000);
    EXPECT_EQ(variant->Codecs, "avc1,mp4a");
    EXPECT_EQ(variant->FrameRate, 23.976);
    EXPECT_EQ(variant->CaptionsGroupId, "NONE");
    // The lines up to the address belong to the variant, which keeps them for writing back.
    EXPECT_EQ(variant->AdditionalInfo, "# a comment\r\nv.m3u8");
    EXPECT_EQ(playlist->Items[6].As<Variant>()->Bandwidth, 0);
    EXPECT_EQ(playlist->AsHlsStream(), Master);
    // Bare line feeds are read as well, and come out as CRLF.
    EXPECT_EQ(ParseMasterPlaylist(QString(Master).remove(u'\r'))->AsHlsStream(), Master);
}

TEST(MasterPlaylistTest, RefusesTagsThatContradictThemselves) {
    // A name repeated in other case, a name without a value, and an empty value.
    for (const char* attributes : {"A=1,a=2", "A=1,B,C=2", "A=1,B="})
        EXPECT_THROW(
            ParseMasterPlaylist(QString("#EXT-X-STREAM-INF:") + attributes),
            ParseMasterPlaylistFailedException
        ) << attributes;
    // Blank text counts as missing.
    EXPECT_THROW(ParseMasterPlaylist(" \n"), ArgumentNull);
}
