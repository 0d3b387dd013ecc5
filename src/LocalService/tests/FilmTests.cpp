/*
 * Plays the service's films the way a player would, from the playback answer through playlists,
 * segments, keys and thumbnails. The fixture makes the films once in a temporary folder, and each
 * test then starts its own server on that folder, so state such as bookmarks stays apart while the
 * costly files are shared. One test has ffprobe read the streams, which must therefore be
 * installed. The test of the live playlist needs neither films nor server, only a text and a time.
 */
#include "Client.h"
#include "LocalService/Catalogue/Catalogue.h"
#include "LocalService/Media/FilmMaker.h"
#include "LocalService/Media/Films.h"

#include <QProcess>
#include <QTemporaryDir>
#include <QtEndian>

using namespace LocalService;

namespace {
// Small films, made once for all tests.
class FilmTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        folder_ = std::make_unique<QTemporaryDir>();
        const auto progress = std::make_shared<std::atomic<int>>(0);
        // A tenth of the size and shots of one second keep this short. It has to run to its end
        // here, because every test of the class reads the finished files.
        RunToEnd(MakeFilmsAsync(folder_->path(), {.Scale = 0.1, .ShotLength = 1s}, progress));
        EXPECT_EQ(*progress, 100);
    }

    static void TearDownTestSuite() { folder_.reset(); }

    FilmTest() : client_({.Films = folder_->path()}) { client_.SignIn("Robin"); }

    Json Play(const QString& content) const {
        return client_.Send("GET", "/playback/" + content + "/desktop~unlimited").Content;
    }

    // Finds a title that plays the given film, as playback is asked for by title and several may
    // share one film. The first in the catalogue is taken; if there is none the id is empty, and
    // the caller's check of the addresses fails.
    static QString ContentOn(const char* film) {
        for (const auto& title : Catalogue::Get().Titles())
            if (title->Kind == TitleKind::Film && FilmFor(title->Id).Id == QString(film))
                return title->Id;
        return {};
    }

    // What ffprobe finds in a stream, as a player would ask for it.
    QByteArray Probe(const QString& url) const {
        QProcess process;
        const QString token = "Authorization: Bearer " + client_.Token + "\r\n";
        process.start(
            "ffprobe",
            {"-v",
             "error",
             "-headers",
             token,
             "-show_entries",
             "stream=codec_name,width",
             "-of",
             "csv=p=0",
             url}
        );
        // The server that ffprobe asks runs in this very process, so a blocking wait would keep it
        // from answering. Short delays let events run instead, for 1000 times 10 ms or about 10 s
        // at most.
        for (int i = 0; i < 1000 && process.state() != QProcess::NotRunning; ++i)
            RunToEnd(Delay(10ms));
        // The errors are added to the output so that a failed check prints the reason.
        return process.readAllStandardOutput() + process.readAllStandardError();
    }

    static std::unique_ptr<QTemporaryDir> folder_;
    Client client_;
};
std::unique_ptr<QTemporaryDir> FilmTest::folder_;
} // namespace

TEST_F(FilmTest, EveryFilmPlaysFromBothNetworks) {
    for (const char* film : {"harbour", "orbit", "winter"}) {
        const Json payload = Play(ContentOn(film));
        const Json& urls = At(payload, "stream.complete");
        ASSERT_EQ(urls.Members().size(), 2) << film;
        for (const Json& url : urls.Members()) {
            const QByteArray streams = Probe(url[u"url"].ToText());
            // The widths are those of the scale 0.1: 192 here is 1920 at full size, and 64 is 640.
            for (const char* stream : {"h264,192", "h264,128", "h264,96", "h264,64", "aac"})
                EXPECT_TRUE(streams.contains(stream)) << film << ' ' << streams.toStdString();
        }
    }
}

// The client offers a track by the name that the catalogue and the playlist share.
TEST_F(FilmTest, EachPromisedTrackPlaysAndTheChannelHasNoWords) {
    for (const auto& [id, count] : {
             std::pair("low-orbit", 6),
             std::pair("the-pearl-interpreter", 6), // has tracks of its own
             std::pair("harbour-cup-final-northgate-rovers-v-saltmarsh-athletic", 2),
         }) {
        const Json answer = client_.Content("getKavoProgramBundle", QString("encodedFamilyId=") + id).Content;
        const Json& bundle = answer[u"KavoProgramBundle"];
        // An event has an airing in place of a video. It is played under "live-" and its id, and
        // its address is found under "slide" and not "complete", so the three choices below have
        // to go together.
        const Json* airing = bundle.Find(u"airing");
        const Json& media = (airing ? *airing : bundle[u"video"])[u"mediaMetadata"];
        const Json streams = At(Play(airing ? QString("live-") + id : id), "stream");
        const QUrl url(streams[airing ? u"slide" : u"complete"].Members()[0][u"url"].ToText());
        const QString master = client_.Send("GET", url.toString()).Body;
        EXPECT_EQ(master.count("#EXT-X-MEDIA:"), count) << id;
        EXPECT_EQ(media[u"audioTracks"].Members().size() + media[u"captions"].Members().size(), count) << id;
        for (const QString kind : {"audioTracks", "captions"})
            for (const Json& track : media[kind].Members()) {
                const QString name = track[u"renditionName"].ToText();
                // Cuts the rest of the track's line after its name, then the address out of that.
                // From NAME="English",URI="en.m3u8" remains en.m3u8, resolved against the master
                // playlist. This relies on NAME standing before URI.
                const QString line = master.section("NAME=\"" + name + '"', 1).section('\n', 0, 0);
                const QUrl playlist = url.resolved(line.section("URI=\"", 1).section('"', 0, 0));
                EXPECT_TRUE(client_.Send("GET", playlist.toString()).Body.contains("#EXTINF"))
                    << id << ' ' << name.toStdString();
            }
    }
}

TEST_F(FilmTest, AKeyIsForSignedInDevicesOnly) {
    EXPECT_EQ(client_.Send("GET", "/keys/winter").Body.size(), 16);
    EXPECT_EQ(client_.Send("GET", "/keys/winter", {}, "").Status, 401);
    // The key isn't handed out among the streams, and a ".." leads neither to the film's folder
    // nor to the one beside it.
    for (const char* path : {"/streams/a/winter/key", "/streams/a/winter/..", "/streams/a/../made-2"})
        EXPECT_EQ(client_.Send("GET", path).Status, 404) << path;
}

TEST_F(FilmTest, ThumbnailsLieWhereTheirIndexSays) {
    const Json link = At(Play("low-orbit"), "thumbnails.bif");
    const Json manifest = client_.Send("GET", link[u"href"].ToText() + "&resolution=LOW").Content;
    const Json& set = manifest[u"bifs"].Members()[0];
    const Json& presentation = set[u"presentations"].Members()[0];
    const QByteArray file = client_.Send("GET", presentation[u"paths"].Members()[0].ToText()).Body;
    const auto number = [&](qint64 at) { return qFromLittleEndian<quint32>(file.constData() + at); };
    EXPECT_EQ(number(12), presentation[u"thumbnailCount"].ToInteger());
    const quint32 last = number(12) - 1;
    // The index starts at byte 64 with 8 bytes an entry, the offset in the second half. Of 10
    // pictures the last has its entry at 64 + 72 = 136, its start at 140, and its end at 148, in
    // the closing entry that follows.
    const quint32 start = number(64 + 8 * last + 4);
    const QByteArray picture = file.mid(start, number(64 + 8 * last + 12) - start);
    EXPECT_EQ(QImage::fromData(picture).width(), 160);
    EXPECT_EQ(start + picture.size(), file.size());
}

TEST_F(FilmTest, PlaybackResumesAndRefusesWhatIsNotThere) {
    EXPECT_EQ(At(Play("low-orbit"), "playhead.status").ToText(), "NoPlayhead");
    client_.Send(
        "POST",
        "/telemetry/samples",
        R"([{"server": {"contentId": "low-orbit"}, "client": {"play_head": 20}}])"
    );
    EXPECT_EQ(At(Play("low-orbit"), "playhead.position").ToInteger(), 20);
    EXPECT_EQ(client_.Code(client_.Send("GET", "/playback/nothing/x")), "media.missing");
    const auto early = [&] { return client_.Code(client_.Send("GET", "/playback/harbour-of-glass/x")); };
    EXPECT_EQ(early(), "not-entitled");
    // Puts the purchase straight into the account. The same request is then granted, which shows
    // that the right to play is looked up each time.
    client_.Server->State.Accounts[0]->Bought.Add("harbour-of-glass");
    EXPECT_EQ(early(), "");
}

// A film of three segments, seen by somebody who asks again and again.
TEST(LivePlaylistTest, TheWindowSlidesWithoutAGap) {
    const QByteArray film = "#EXTM3U\n#EXTINF:4,\na.ts\n#EXTINF:4,\nb.ts\n#EXTINF:2,\nc.ts\n#EXT-X-ENDLIST\n";
    const auto read = [&](TimeSpan time, const char* tag) {
        const QString text = LivePlaylist(film, DateTime::FromUnix(time));
        return text.section(tag, 1).section('\n', 0, 0);
    };
    // A year of 31536000 s, which the film's 4 + 4 + 2 = 10 s divide evenly, so the film begins
    // anew at this very moment.
    const TimeSpan day = 24h * 365;
    EXPECT_EQ(read(day, "MEDIA-SEQUENCE:").toLongLong() + 1, read(day + 4s, "MEDIA-SEQUENCE:").toLongLong());
    EXPECT_EQ(read(day + 4s, "MEDIA-SEQUENCE:"), read(day + 7s, "MEDIA-SEQUENCE:"));
    const QString text = LivePlaylist(film, DateTime::FromUnix(day + 9s));
    EXPECT_FALSE(text.contains("ENDLIST"));
    // At 9 s the third segment, from 8 to 10, is still running. Only finished ones are listed, so
    // the second, from 4 to 8, is the last.
    EXPECT_EQ(text.trimmed().section('\n', -1), "b.ts");
    EXPECT_TRUE(text.contains("#EXT-X-PROGRAM-DATE-TIME:1971-01-01T00:00:04.000Z\n#EXTINF:4,\nb.ts"));
    // The timestamps jump back whenever the film starts over, so each a.ts needs its own mark.
    EXPECT_EQ(text.count("#EXT-X-DISCONTINUITY\n"), text.count("a.ts"));
}
