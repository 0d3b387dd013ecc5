// Damaged input from outside: everything is read or refused, and nothing crashes.
#include "Origin.h"
#include "Platform/Streaming/Decryption.h"
#include "Platform/Streaming/Libav.h"
#include "Platform/Streaming/MediaFailure.h"
#include "Platform/Streaming/Remuxer.h"
#include "Platform/Streaming/SampleCounts.h"
#include "Platform/Streaming/Track.h"
#include "Platform/Streaming/WebVtt.h"
#include "Platform/Testing/Mutation.h"
#include "Platform/Testing/Testing.h"

using namespace Streaming;
using namespace Testing;

// Whatever else is thrown ends the test.
template <class F, class Function>
static bool Refuses(Function read) {
    try {
        read();
    } catch (const F&) {
        return true;
    }
    return false;
}

TEST(Mutation, Playlists) {
    const QUrl url("http://service/list.m3u8");
    ForEachMutation(Origin::ReadFile("mp4/master.m3u8"), [&](const QByteArray& damaged) {
        // Either outcome will do, so the result is dropped: a list with absolute addresses, or a
        // refusal.
        Refuses<MediaNotSupported>([&] {
            for (const Variant& variant : ParseMasterPlaylist(damaged, url).Variants)
                EXPECT_FALSE(variant.Url.isRelative());
        });
    });
    // The generated playlist gets a discontinuity, a date and a byte range before one segment, so
    // that the mutations reach the parsing of these tags too.
    const QByteArray sound =
        Origin::ReadFile("aes/0.m3u8")
            .replace(
                "#EXTINF:4.000000,\n0-005.ts",
                "#EXT-X-DISCONTINUITY\n#EXT-X-PROGRAM-DATE-TIME:2024-02-03T04:05:06.5+01:00\n"
                "#EXT-X-BYTERANGE:100@200\n#EXTINF:4,\n0-005.ts"
            );
    ForEachMutation(sound, [&](const QByteArray& damaged) {
        Refuses<MediaNotSupported>([&] {
            Track track('v');
            track.Update(url, ParseMediaPlaylist(sound, url));
            const MediaPlaylist playlist = ParseMediaPlaylist(damaged, url);
            track.Update(url, playlist); // as after a refresh
            TimeSpan end{};
            for (const Slot& slot : track.Slots()) {
                EXPECT_GE(slot.Start, end); // or the player would stand still
                end = slot.End();
            }
            EXPECT_TRUE(track.WritePlaylist({10s, 8s}).startsWith("#EXTM3U"));
        });
    });
}

TEST(Mutation, Segments) {
    // Below this level FFmpeg stays quiet about the damage it is fed here.
    Streaming::av_log_set_level(AV_LOG_FATAL);
    for (const char* path : {"ts/0-003.ts", "mp4/0-003.m4s", "mp4/en-003.m4s"}) {
        const QString name = path;
        QByteArray initialization;
        // A fragment can't be read without its initialization, which goes in front and is damaged
        // with it: mp4/en-003.m4s takes mp4/en-init.mp4. Transport streams carry their own tables.
        if (name.endsWith("m4s"))
            initialization = Origin::ReadFile(name.section('-', 0, 0) + "-init.mp4");
        ForEachMutation(initialization + Origin::ReadFile(name), [](const QByteArray& damaged) {
            Refuses<MediaNotSupported>([&] { Remux(damaged, {.Start = 12s, .Shift = 1s, .Origin = 12s}); });
        });
    }
}

// FFmpeg would take gigabytes for them.
TEST(Mutation, ASegmentThatClaimsMoreSamplesThanItHoldsIsRefused) {
    QByteArray segment = Origin::ReadFile("mp4/0-init.mp4") + Origin::ReadFile("mp4/0-003.m4s");
    // Intact, the segment must pass, so that the refusal below can only come from the changed
    // count.
    Remux(segment, {});
    const QByteArray run = "trun";
    // The count of samples follows the name of the box, 4 bytes, and its version and flags, 4
    // more. Big-endian, the new one is 0x05000000, or 83,886,080.
    segment.replace(segment.indexOf(run) + run.size() + 4, 4, QByteArray("\5\0\0\0", 4));
    try {
        Remux(segment, {});
        ADD_FAILURE();
    } catch (const MediaNotSupported& refused) {
        EXPECT_TRUE(refused.Message.contains("claims more")) << refused.Message.toStdString();
    }
}

// Compressed, it may spell the name of a table of samples.
TEST(Mutation, PackedSoundClaimsNothing) {
    const QByteArray sound = Origin::ReadFile("odd/en-003.aac");
    const QByteArray claim("trun\0\0\0\0\5\0\0\0", 12);
    const QByteArray tag = sound.first(sound.indexOf("\xFF\xF1"));
    // The claim lands in the middle of the sound, once behind the tag and once with the ADTS
    // header first, as either start has to be recognized.
    for (const QByteArray& head : {tag, QByteArray()}) {
        QByteArray segment = head + sound.sliced(tag.size());
        segment.replace(segment.size() / 2, claim.size(), claim);
        EXPECT_EQ(Remux(segment, {}).SoundCodec, "aac");
    }
    QByteArray film = Origin::ReadFile("mp4/en-init.mp4") + Origin::ReadFile("mp4/en-003.m4s");
    // A tag in front of an MP4 film doesn't make it packed sound, and intact it is still read.
    EXPECT_EQ(Remux(tag + film, {}).SoundCodec, "aac");
    film.replace(film.indexOf("trun"), claim.size(), claim);
    for (const QByteArray& head : {tag, tag + "\xFF\xF1"}) // behind either, it is no packed sound
        EXPECT_TRUE(Refuses<MediaNotSupported>([&] { Remux(head + film, {}); }));
}

// The window stands still while they are read.
TEST(Mutation, LongTextsAndTablesAreReadInNoTime) {
    const TimeSpan begun = Clock::Elapsed();
    // One line with 500,000 references, 2 MB long: rewriting the rest of it for each would cost
    // time that grows with the square of their number.
    const QByteArray list = "#EXTM3U\n#EXT-X-DEFINE:NAME=\"a\",VALUE=\"\"\n#EXTINF:4,\n";
    EXPECT_EQ(
        ParseMediaPlaylist(list + QByteArray("{$a}").repeated(500'000) + "0.ts", {}).Segments.size(), 1
    );
    // Each of the 200,000 headers claims 0x00FFFFFF, or 16,777,215 entries, in a table of 2.4 MB
    // altogether. Walking the claimed entries for each would not end within the limit below.
    const QByteArray tables = QByteArray("stsc\0\0\0\0\0\xFF\xFF\xFF", 12).repeated(200'000);
    RequireHonestSampleCounts(QByteArray("\0\0\0\0moov", 8) + tables, tables.size());
    EXPECT_LT(Clock::Elapsed() - begun, 5s);
}

TEST(Mutation, Keys) {
    const QByteArray key = Origin::ReadFile("aes/key.bin");
    const QByteArray segment = Origin::ReadFile("aes/0-003.ts");
    ForEachMutation(key, [&](const QByteArray& damaged) {
        // Kept outside the lambda, because what a wrong key yields unrefused goes on to the
        // remuxer.
        QByteArray plain;
        const bool refused = Refuses<MediaDecryptionFailure>([&] {
            plain = DecryptAes128(segment, damaged, QByteArray(16, '\0'));
        });
        // One wrong key in 256 leaves a valid end. What it yields is no segment.
        EXPECT_TRUE(refused || damaged == key || Refuses<MediaNotSupported>([&] { Remux(plain, {}); }));
    });
}

TEST(Mutation, Subtitles) {
    // No refusal is allowed for here: whatever the damage, ParseWebVtt has to return a file.
    ForEachMutation(Origin::ReadFile("mp4/subtitles-en-20.vtt"), [](const QByteArray& damaged) {
        const WebVtt file = ParseWebVtt(damaged);
        for (const Cue& cue : file.Cues) {
            EXPECT_GE(cue.Start, 0s);
            EXPECT_GE(cue.Place.Left, 0);
            // Openings are counted with the file's colours and closings without, so this catches
            // both an unclosed tag and italics that the colours swallow.
            EXPECT_EQ(ToStyledText(cue.Text, file.Colors).count("<i>"), ToStyledText(cue.Text).count("</i>"));
        }
    });
}
