/*
 * Checks when content keys are asked for and where their bytes come from. The ContentKeysTest
 * cases feed playlists to a ContentKeys object and note its requests, with two times under their
 * control: the frozen clock that drives delays, and now_, the time of the stream. The Downloads
 * cases run a whole controller through PlayerFixture against a service in memory, and look at its
 * events and at the requests that arrive.
 */
#include "PlayerFixture.h"
#include "Pryx/Media/ContentKeys.h"
#include "Pryx/Media/Hls/HlsParser.h"

#include <QStringEncoder>

using namespace Pryx::Media;
using namespace Testing;

namespace {
// The same moment as START-DATE in Announced, so noon + 20s leaves 40 s of the announced minute.
const DateTime noon = *DateTime::Parse(u"2024-01-01T12:00:00Z");

QString InUse(const char* uri) {
    return QStringLiteral("#EXT-X-KEY:METHOD=X,KEYFORMAT=\"com.microsoft.playready\",URI=\"%1\"\n").arg(uri);
}

QString Announced(const char* uri) { // to be asked for within a minute from noon
    return QStringLiteral("#EXT-X-DATERANGE:ID=\"1\",X-TYPE=\"prefetch-key\",X-URI=\"%1\","
                          "X-KEYFORMAT=\"com.microsoft.playready\",START-DATE=\"2024-01-01T12:00:00Z\","
                          "END-DATE=\"2024-01-01T12:01:00Z\"\n")
        .arg(uri);
}

class ContentKeysTest : public testing::Test {
protected:
    void Scan(const QString& playlist) {
        keys_->ProcessKeys(playlist);
        // Advancing by nothing gives requests that are due at once their turn, while delayed ones
        // stay pending.
        Clock::Advance(0s);
    }

    FrozenClock clock_;
    // Advancing the clock does not move this. Without a value, the time of the stream is unknown.
    std::optional<DateTime> now_ = noon + 20s;
    QStringList asked_;
    // Declared last, so that the clock, the time and the list its callbacks use exist before it
    // and outlive it.
    Ref<ContentKeys> keys_ = New<ContentKeys>(
        [this](const Ref<Hls::IKey>& key) { asked_ += key->Uri(); }, [this] { return now_; }
    );
};
} // namespace

TEST_F(ContentKeysTest, AsksOnceForAKeyInUse) {
    // "other" is skipped, as its key is not of the PlayReady format, and "A" counts as the "a"
    // already asked for. The second scan adds nothing.
    Scan(InUse("a") + "#EXT-X-KEY:METHOD=AES-128,URI=\"other\"\n" + InUse("b") + InUse("A"));
    Scan(InUse("a"));
    EXPECT_EQ(asked_.join(' '), "a b");
}

TEST_F(ContentKeysTest, SpreadsAnnouncedKeysOverTheirTime) {
    QSet<TimeSpan::rep> moments;
    for (int viewer = 0; viewer < 50; ++viewer) {
        // Each viewer needs an object of its own, because one object asks for a key just once.
        keys_ = New<ContentKeys>(
            [&](const Ref<Hls::IKey>&) { moments += Clock::Elapsed().count(); }, [this] { return now_; }
        );
        const TimeSpan start = Clock::Elapsed();
        keys_->ProcessKeys(Announced("a"));
        Clock::Advance(30s); // 10 s before the end
        moments = {moments.values().last() - start.count()};
        EXPECT_LT(*moments.begin(), TimeSpan(30s).count());
        asked_ += QString::number(*moments.begin());
    }
    asked_.removeDuplicates();
    EXPECT_GT(asked_.size(), 10);
}

TEST_F(ContentKeysTest, AsksAtOnceWhenTheTimeIsShortOrTheKeyInUse) {
    // 5 s are left, too few to spread the requests over, so "a" is asked for without delay.
    now_ = noon + 55s;
    Scan(Announced("a"));
    EXPECT_EQ(asked_.join(' '), "a");
    now_ = noon + 1s;
    // 59 s would be left for "b", but the same playlist already uses it as "B". The use wins, and
    // the request carries the spelling of the key in use.
    Scan(Announced("b") + InUse("B"));
    EXPECT_EQ(asked_.join(' '), "a B");
    // Goes past any delay that might still be pending, to show that the announcement brings no
    // second request.
    Clock::Advance(60s);
    EXPECT_EQ(asked_.size(), 2);
}

TEST_F(ContentKeysTest, LeavesKeysOutsideTheirTimeForLater) {
    // The time is unknown, before the start or after the end. Waiting a minute after each scan
    // shows that no request was merely delayed.
    for (auto now : {std::optional<DateTime>(), std::optional(noon - 1s), std::optional(noon + 61s)}) {
        now_ = now;
        Scan(Announced("a"));
        Clock::Advance(60s);
    }
    EXPECT_TRUE(asked_.isEmpty());
    // The earlier scans must not have marked the key as done, or this one would ask for nothing.
    now_ = noon + 55s;
    Scan(Announced("a"));
    EXPECT_EQ(asked_.size(), 1);
}

TEST(Downloads, AreReportedWithTheKeysTheyAnnounce) {
    // The length has to be given, since a C string of zeros would end at its first byte.
    const QByteArray object = QByteArray("\0\0\0\0\0\0", 6) +
        QByteArray(QStringEncoder(QStringConverter::Utf16LE)(u"<WRMHEADER/>"));
    const QString uri = "data:;base64," + object.toBase64();
    for (const bool rotates : {true, false}) {
        PlayerFixture fixture;
        fixture.Prepare = [=](MediaResource& resource) { resource.SupportsKeyRotation = rotates; };
        fixture.Service->Files["film/v.m3u8"] += InUse(uri.toLatin1()).toLatin1();
        QStringList downloads;
        int rotations = 0;
        const Connection first =
            fixture.Controller->ResourceDownloaded.Connect([&](ResourceDownloadedEventArgs& e) {
                downloads += e.ResourceUri.path() + QStringLiteral(" %1").arg(e.HttpResponseMessage->Status);
            });
        const Connection second = fixture.Controller->DrmKeyRotationRequested.Connect([&] { ++rotations; });
        fixture.Run("load film; wait 0");
        EXPECT_EQ(downloads, QStringList({"/film/v.m3u8 200", "/film/v.m3u8 200"})); // picture and sound
        // Though the playlist with the key arrives twice, one rotation is requested, and none
        // where the resource does not support it.
        EXPECT_EQ(rotations, rotates);
    }
}

TEST(Downloads, KeysMayComeFromTheApplication) {
    PlayerFixture fixture;
    fixture.Service->Files["film/key"] = "from the service";
    QStringList asked;
    // While this is empty, the handler answers with no key, which leaves the request to the
    // service.
    std::optional<Task<QByteArray>> answer;
    const Connection keys = fixture.Controller->MediaKeyRequested.Connect([&](MediaKeyRequestedEventArgs& e) {
        asked += e.Uri.path();
        e.Key = answer;
    });
    fixture.Run("load film");
    const auto source = fixture.Player->CurrentSource().As<AdaptiveMediaSourceResult>()->AdaptiveMediaSource;
    auto load = [&] {
        const Streaming::Resource key{QUrl("http://service/film/key")};
        return RunToEnd(source->Downloads().LoadAsync(Streaming::ResourceKind::Key, key, {})).Data;
    };
    EXPECT_EQ(load(), "from the service");
    const Completion<QByteArray> own;
    own.Set("own");
    answer = own.Task();
    EXPECT_EQ(load(), "own");
    // An application that fails to deliver is no reason to fail: the key comes from the service
    // after all.
    const Completion<QByteArray> failing;
    failing.Fail(KeyNotFound());
    answer = failing.Task();
    EXPECT_EQ(load(), "from the service");
    // The address is the same three times, yet the application is asked anew for each load.
    EXPECT_EQ(asked.size(), 3);
}

TEST(Downloads, ResourcesMayBringTheirOwnManifest) {
    PlayerFixture fixture;
    fixture.Settings->UserAgent = "player";
    const QString text = QString::fromUtf8(fixture.Service->Files["film/master.m3u8"]);
    const Completion<AdaptiveManifest> manifest;
    // The manifest's address is the base for the relative ones in it, so "v.m3u8" becomes
    // "next/v.m3u8".
    manifest.Set(AdaptiveManifest{QUrl("http://elsewhere/next/x"), Hls::HlsParser::ParseHlsPlaylist(text)});
    fixture.Prepare = [=](MediaResource& resource) {
        resource.FetchAdaptiveManifestAsync = [=](QUrl, CancellationToken) { return manifest.Task(); };
    };
    EXPECT_EQ(fixture.Run("load film"), "Loading Loaded");
    // Neither the master playlist nor the film's folder is requested, only the media playlist, for
    // picture and for sound.
    EXPECT_EQ(fixture.Service->Requests, QStringList({"next/v.m3u8", "next/v.m3u8"}));
    EXPECT_EQ(fixture.Service->UserAgent, "player");
    EXPECT_TRUE(fixture.Player->CurrentSource().As<AdaptiveMediaSourceWithManifestResult>());
}
