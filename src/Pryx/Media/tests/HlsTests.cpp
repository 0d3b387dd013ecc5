/*
 * Checks the reading, changing, filtering and writing of HLS playlists, and the reading of the
 * PlayReady headers that their keys carry. Playlists go in as text and are compared as text again
 * or through their typed items. Headers are wrapped into a key line by KeyUri and ReadHeader, so
 * they take the same way through the parser as real ones. The last test damages valid input and
 * accepts a result or one of the declared exceptions.
 */
#include "Platform/Testing/Mutation.h"
#include "Platform/Testing/Testing.h"
#include "Pryx/Media/Hls/HlsParser.h"
#include "Pryx/Media/Hls/HlsPlaylistExtensions.h"
#include "Pryx/Media/Hls/PlayReadyHeader.h"

#include <QStringEncoder>

using namespace Pryx::Media;
using namespace Pryx::Media::Hls;
using namespace Testing;
using Audio::SupportedAudioType;

TEST(HlsPlaylist, WritesBackWhatItHasRead) {
    // Holds what a careless parser would lose or trip over: a comma inside quotes, a blank line, a
    // remark, a bandwidth that is no number and a tag in mixed case.
    const QString text = "#EXTM3U\r\n"
                         "#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID=\"a\",NAME=\"One, two\",URI=\"a?b=c\"\r\n"
                         "#EXT-X-MEDIA:TYPE=VIDEO\r\n"
                         "\r\n"
                         "# a remark\r\n"
                         "#EXT-X-STREAM-INF:BANDWIDTH=12,FRAME-RATE=29.97\r\n"
                         "low.m3u8\r\n"
                         "#EXT-X-STREAM-INF:BANDWIDTH=x\r\n"
                         "\r\n"
                         "alone.m3u8\r\n"
                         "#EXT-x-key:URI=\"k\"\r\n";
    // Whatever line end is read, the writer uses CR LF, so the three results equal the one text.
    for (const char* lineEnd : {"\r\n", "\n", "\r"})
        EXPECT_EQ(HlsParser::ParseHlsPlaylist(QString(text).replace("\r\n", lineEnd))->AsHlsString(), text);

    const auto playlist = HlsParser::ParseHlsPlaylist(text);
    const auto audio = playlist->ItemsOf<AudioRendition>();
    const auto variants = playlist->ItemsOf<Variant>();
    ASSERT_EQ(audio.size(), 1);
    ASSERT_EQ(variants.size(), 2);
    EXPECT_EQ(audio[0]->Name(), "One, two");
    EXPECT_EQ(audio[0]->Uri(), "a?b=c");
    EXPECT_EQ(variants[0]->Bandwidth(), 12);
    EXPECT_EQ(variants[0]->FrameRate(), 29.97);
    // A number that can not be read counts as absent and does not make the playlist fail.
    EXPECT_EQ(variants[1]->Bandwidth(), std::nullopt);
    // The tag was written as EXT-x-key, so tag names are matched without regard to case.
    EXPECT_EQ(playlist->ItemsOf<Key>().size(), 1);
}

TEST(HlsPlaylist, ChangesOnlyWhatWasChanged) {
    // A new attribute goes to the end, an unwanted one leaves together with its comma, and a
    // changed one keeps its place and its quotes. The last case sets what is already set, and even
    // the odd spaces must survive.
    struct {
        const char* Before;
        bool Default;
        const char* After;
    } cases[] = {
        {"TYPE=AUDIO,NAME=\"x\"", true, "TYPE=AUDIO,NAME=\"x\",DEFAULT=YES"},
        {"TYPE=AUDIO,DEFAULT=YES,NAME=\"x\"", false, "TYPE=AUDIO,NAME=\"x\""},
        {"TYPE=AUDIO,DEFAULT=\"NO\",NAME=\"x\"", true, "TYPE=AUDIO,DEFAULT=\"YES\",NAME=\"x\""},
        {"TYPE=AUDIO, odd =1,DEFAULT=YES", true, "TYPE=AUDIO, odd =1,DEFAULT=YES"},
    };
    for (auto& [before, isDefault, after] : cases) {
        const QString tag = "#EXT-X-MEDIA:";
        const auto playlist = HlsParser::ParseHlsPlaylist(tag + before);
        playlist->ItemsOf<AudioRendition>()[0]->SetDefault(isDefault);
        EXPECT_EQ(playlist->AsHlsString(), tag + after + "\r\n");
    }
}

// The window stands still meanwhile.
TEST(HlsPlaylist, ALongTextIsReadSoonOrRefused) {
    const TimeSpan start = Clock::Elapsed();
    // 8 characters and 100,000 lines of two make 200,008 characters, which must still be accepted.
    const QString lines = "#EXTM3U\n" + QString("x\n").repeated(100'000);
    EXPECT_EQ(HlsParser::ParseHlsPlaylist(lines)->AsHlsString(), QString(lines).replace("\n", "\r\n"));
    // The time covers both parsing and writing, so a step that is quadratic in the number of lines
    // shows up in either.
    EXPECT_LT(Clock::Elapsed() - start, 3s);
    // Ten times the text, about two million characters, must end in an exception.
    EXPECT_THROW(HlsParser::ParseHlsPlaylist(lines.repeated(10)), ParseHlsPlaylistFailedException);
}

TEST(HlsPlaylist, RefusesTagsThatSayTwoThings) {
    // A name given twice, a word without a value, and two attributes with empty names.
    for (const char* broken : {"#EXT-X-MEDIA:A=1,A=2", "#EXT-X-STREAM-INF:lost,B=1", "#EXT-X-KEY:=1,=2"})
        EXPECT_THROW(HlsParser::ParseHlsPlaylist(broken), ParseHlsPlaylistFailedException) << broken;
    // Blank text is the caller's mistake and has an exception of its own, which the mutation test
    // below relies on.
    EXPECT_THROW(HlsParser::ParseHlsPlaylist(" \n"), ArgumentFailure);
}

TEST(HlsPlaylist, KeepsTheBestSoundThatTheDeviceCanPlay) {
    // Builds a playlist from groups written as "id:channels". "at:16/JOC" becomes GROUP-ID "at"
    // with CHANNELS "16/JOC". A variant gets its group's name as its address too.
    auto playlist = [](const QStringList& groups, const QStringList& variants) {
        QString text;
        for (const QString& group : groups)
            text += "#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID=\"" + group.section(':', 0, 0) + "\",CHANNELS=\"" +
                group.section(':', 1) + "\"\n";
        for (const QString& group : variants)
            text += "#EXT-X-STREAM-INF:AUDIO=\"" + group + "\"\n" + group + "\n";
        // The session key is there for the last check of this test, which filters it out again.
        return HlsParser::ParseHlsPlaylist(text + "#EXT-X-SESSION-KEY:URI=\"k\"");
    };
    // A two-channel device loses "at" with its 16 channels and keeps "st", but where "su" with 6
    // is all there is, it stays, as a playlist without variants could not play. "mix" offers 6
    // channels besides 2 and therefore loses to "st". "ST" finds the group "st", and its spelling
    // is kept.
    struct {
        SupportedAudioType Device;
        QStringList Groups; // with their channels
        QStringList Variants;
        const char* Left; // variants
    } cases[] = {
        {SupportedAudioType::Atmos, {"at:16/JOC", "st:2"}, {"at", "st"}, "at"},
        {SupportedAudioType::TwoChannel, {"at:16/JOC", "st:2"}, {"at", "st"}, "st"},
        {SupportedAudioType::Atmos, {"at:16/JOC", "su:6", "st:2"}, {"su", "st"}, "su"}, // nobody uses "at"
        {SupportedAudioType::MultiChannel, {"at:16/JOC", "su:6", "st:2"}, {"at", "su", "st"}, "su"},
        {SupportedAudioType::TwoChannel, {"su:6"}, {"su"}, "su"},
        {SupportedAudioType::Unknown, {"mix:6", "mix:2", "st:2"}, {"mix", "st"}, "st"},
        {SupportedAudioType::TwoChannel, {"st:2", "su:6"}, {"ST", "su"}, "ST"},
    };
    for (auto& [device, groups, variants, left] : cases) {
        QStringList uris;
        for (const auto& variant : Filter(playlist(groups, variants), device)->ItemsOf<Variant>())
            uris += variant->AudioGroupId();
        // The names are joined, so a variant that should have gone shows up as a second word.
        EXPECT_EQ(uris.join(' '), left) << groups.join(' ').toStdString();
    }
    EXPECT_TRUE(Filter<SessionKey>(playlist({"a:2"}, {"a"}))->ItemsOf<SessionKey>().empty());
}

namespace {
// Ten bytes stand before the UTF-16 text. They merely count upwards and are no true lengths, so
// these tests need a reader that does not check them.
QString KeyUri(const QString& header) {
    const QByteArray object = QByteArray("\1\2\3\4\5\6\7\10\11\12", 10) + // lengths and record type
        QByteArray(QStringEncoder(QStringConverter::Utf16LE)(header));
    return "data:text/plain;charset=UTF-16;base64," + object.toBase64();
}

// The URI is put between quotes on a single line, so it must contain neither a quote nor a line
// end. The result is null when the URI holds no header at all.
Ref<PlayReadyContentHeader> ReadHeader(const QString& uri) {
    const auto keys = HlsParser::ParseKeys(
        "#EXT-X-KEY:METHOD=SAMPLE-AES,KEYFORMAT=\"com.microsoft.playready\",URI=\"" + uri + '"'
    );
    return CreatePlayReadyContentHeader(*keys[0]);
}
} // namespace

TEST(PlayReadyHeader, ReadsBothVersions) {
    const auto old = ReadHeader(
        KeyUri("<WRMHEADER><DATA><PROTECTINFO><KEYLEN>16</KEYLEN><ALGID>AESCTR</ALGID></PROTECTINFO>"
               "<KID>AQIDBAUGBwgJCgsMDQ4PEA==</KID><LA_URL>https://licence/?a=1&amp;b=2</LA_URL>"
               "<CUSTOMATTRIBUTES><A>1</A></CUSTOMATTRIBUTES></DATA></WRMHEADER>")
    );
    ASSERT_EQ(old->KeyIds.size(), 1);
    // PlayReady stores a key id in the little-endian GUID layout: the bytes of the first three
    // groups are reversed, those of the last two are not.
    EXPECT_EQ(old->KeyIds[0].Id, QUuid("04030201-0605-0807-090a-0b0c0d0e0f10"));
    EXPECT_EQ(old->EncryptionAlgorithm, PlayReadyEncryptionAlgorithm::Aes128Ctr);
    EXPECT_EQ(old->LicenseAcquisitionUrl, QUrl("https://licence/?a=1&b=2"));
    EXPECT_EQ(old->CustomAttributes, "<CUSTOMATTRIBUTES><A>1</A></CUSTOMATTRIBUTES>");

    const auto later =
        ReadHeader(KeyUri("<WRMHEADER><KIDS><KID ALGID=\"AESCTR\" VALUE=\"AQIDBAUGBwgJCgsMDQ4PEA==\"/>"
                          "<KID ALGID=\"AESCBC\" VALUE=\"AAAAAAAAAAAAAAAAAAAAAA==\"/></KIDS>"
                          "<LA_URL>https://one</LA_URL><LA_URL>https://two</LA_URL></WRMHEADER>"));
    EXPECT_EQ(later->KeyIds.size(), 2);
    // The two keys name different algorithms, and the header as a whole reports CBC.
    EXPECT_EQ(later->EncryptionAlgorithm, PlayReadyEncryptionAlgorithm::Aes128Cbc);
    // With two addresses to choose from, none is given, rather than the first.
    EXPECT_TRUE(later->LicenseAcquisitionUrl.isEmpty());
}

TEST(PlayReadyHeader, RefusesWhatIsNone) {
    // An ordinary address is no error: it gives null, where a damaged header throws.
    EXPECT_FALSE(ReadHeader("https://keys/1"));
    // The first two lack "data:" and must throw all the same, so the base64 mark, in either case,
    // is enough to expect a header. The rest have a wrong root, an element left open, an id that
    // is too short, a key without an algorithm and an address that is not absolute.
    const QString broken[] = {
        "BASE64,AAAA",
        "base64,*",
        KeyUri("<OTHER/>"),
        KeyUri("<WRMHEADER><A></WRMHEADER>"),
        KeyUri("<WRMHEADER><KID ALGID=\"AESCTR\" VALUE=\"AAAA\"/></WRMHEADER>"),
        KeyUri("<WRMHEADER><KID VALUE=\"AQIDBAUGBwgJCgsMDQ4PEA==\"/></WRMHEADER>"),
        KeyUri("<WRMHEADER><LA_URL>nowhere</LA_URL></WRMHEADER>"),
    };
    for (const QString& uri : broken)
        EXPECT_THROW(ReadHeader(uri), MalformedContentHeader) << uri.toStdString();
}

TEST(Mutation, MasterPlaylistsAndHeaders) {
    const QByteArray master = "#EXTM3U\n"
                              "#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID=\"a\",CHANNELS=\"6\",DEFAULT=YES,URI=\"u\"\n"
                              "#EXT-X-DATERANGE:X-TYPE=PREFETCH-KEY,START-DATE=\"2024-01-01T12:00:00Z\"\n"
                              "#EXT-X-STREAM-INF:BANDWIDTH=12,FRAME-RATE=29.97,AUDIO=\"a\"\nlow.m3u8\n";
    ForEachMutation(master, [](const QByteArray& damaged) {
        try {
            const auto playlist = HlsParser::ParseHlsPlaylist(QString::fromUtf8(damaged));
            // Flipping the default makes the damaged attributes go through the code that changes
            // them, not just through reading.
            for (const auto& audio : playlist->ItemsOf<AudioRendition>())
                audio->SetDefault(!audio->Default());
            for (const auto& key : playlist->ItemsOf<PrefetchKey>())
                (void)key->StartDate();
            const QString written = Filter(playlist, SupportedAudioType::TwoChannel)->AsHlsString();
            // What was written must read back unchanged. The added "#END" keeps the text from
            // being blank when the filter leaves nothing, which would raise ArgumentFailure.
            EXPECT_EQ(HlsParser::ParseHlsPlaylist(written + "#END")->AsHlsString(), written + "#END\r\n");
        } catch (const ParseHlsPlaylistFailedException&) {
        } catch (const ArgumentFailure&) { // nothing is left of it
            // Both forms are tested, because QString also trims white space outside ASCII, which
            // the bytes do not show.
            EXPECT_TRUE(damaged.trimmed().isEmpty() || QString::fromUtf8(damaged).trimmed().isEmpty());
        }
    });
    const QString header =
        "<WRMHEADER><PROTECTINFO><ALGID>AESCTR</ALGID></PROTECTINFO>"
        "<KID>AQIDBAUGBwgJCgsMDQ4PEA==</KID><CUSTOMATTRIBUTES><A/></CUSTOMATTRIBUTES></WRMHEADER>";
    ForEachMutation(header.toUtf8(), [](const QByteArray& damaged) {
        try {
            ReadHeader(KeyUri(QString::fromUtf8(damaged)));
        } catch (const MalformedContentHeader&) {}
    });
    // Here the damage hits the finished URI, its marks and its base64 text, where the loop above
    // damages the XML inside.
    ForEachMutation(KeyUri(header).toUtf8(), [](const QByteArray& damaged) {
        try {
            // A quote would end the URI early and a line end would cut the tag in two, and
            // ReadHeader counts on getting a key.
            ReadHeader(QString::fromUtf8(damaged).remove('"').remove('\n').remove('\r'));
        } catch (const MalformedContentHeader&) {}
    });
}
