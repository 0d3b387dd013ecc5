// Playback on bad lines, from failing servers and with late keys.
#include "Line.h"
#include "Origin.h"
#include "Platform/Streaming/Player.h"
#include "Platform/Testing/Testing.h"

using namespace Streaming;
using namespace Testing;

namespace {
// One film that is playing, and how often it had to wait.
struct Playback {
    explicit Playback(QByteArray master = {}, const QString& path = "ts/master.m3u8")
        : Source(New<AdaptiveSource>(Service->Url(path), Network)) {
        RunToEnd(Source->OpenAsync({}, master));
        Player->StateChanged.Connect(Player.Get(), [this] {
            Stalls += Player->State() == PlayerState::Buffering;
        });
        Player->Failed.Connect(Player.Get(), [this](PlaybackFailed& e) { Failure = e.Failure; });
    }
    ~Playback() {
        Player->Close();
        Source->Close();
    }

    void Start() {
        Player->Open(Source);
        RunToEnd(Wait(Player->Opened.Next(), {}, 15s));
        Player->Play();
    }

    bool WaitUntil(TimeSpan position) const {
        for (const TimeSpan start = Clock::Elapsed(); Clock::Elapsed() - start < position + 10s;) {
            if (Player->Position() >= position || Failure)
                return !Failure;
            RunToEnd(Delay(50ms));
        }
        return false;
    }

    Ref<Origin> Service = New<Origin>();
    Ref<Line> Network = New<Line>();
    Ref<AdaptiveSource> Source;
    Ref<Streaming::Player> Player = New<Streaming::Player>(Player::WithoutOutput());
    int Stalls = 0;
    Caught Failure;
};

// Every variant at two servers, the first of which counts.
QByteArray MakeMaster(const Origin& first, const Origin& second) {
    QByteArray text = "#EXTM3U\n";
    for (const Origin* origin : {&first, &second}) {
        int variant = 0;
        for (const char* bandwidth : {"400000", "1000000", "2500000"}) {
            text += QByteArray("#EXT-X-STREAM-INF:BANDWIDTH=") + bandwidth + '\n';
            text += origin->Url(QStringLiteral("ts/%1.m3u8").arg(variant++)).toEncoded() + '\n';
        }
    }
    return text;
}
} // namespace

// All at the same time, because each takes as long as it plays.
TEST(Trouble, PlaybackGoesOnWithoutAStall) {
    Playback slow;
    slow.Network->BitsPerSecond = 5e6; // twice what the best variant needs, then a fifth of it
    slow.Source->Limits.Initial = 2'500'000;

    const auto firstServer = New<Origin>();
    const auto secondServer = New<Origin>();
    Playback orphaned(MakeMaster(*firstServer, *secondServer));

    Playback keyed({}, "aes/master.m3u8");
    keyed.Source->Downloads().Requested.Connect(keyed.Source.Get(), [&](DownloadRequested& e) {
        if (e.Kind == ResourceKind::Key && e.Url.query() == "late")
            e.Answer = Async([]() -> Task<QByteArray> {
                co_await Delay(12s);
                co_return Origin::ReadFile("aes/key.bin");
            });
    });
    const QByteArray vector(32, '0');
    const QByteArray newKey = "#EXT-X-KEY:METHOD=AES-128,URI=\"key.bin?late\",IV=0x" + vector + '\n';
    keyed.Service->Edit = {"0-004.ts", newKey + "0-004.ts"};

    Playback refused;

    for (Playback* playback : {&slow, &orphaned, &keyed, &refused}) {
        playback->Player->Mpv()->Set("cache-secs", "12"); // else all that is watched here would lie ahead
        playback->Start();
    }
    ASSERT_TRUE(slow.WaitUntil(4s));
    slow.Network->BitsPerSecond = 5e5;
    orphaned.Network->SilentPorts = {firstServer->Url("").port()};
    refused.Network->Refused = ".ts";
    RunToEnd(Delay(5s));
    refused.Network->Refused.clear();
    const std::pair<const char*, Playback*> all[] = {
        {"slow", &slow}, {"orphaned", &orphaned}, {"keyed", &keyed}, {"refused", &refused}
    };
    for (auto [name, playback] : all) {
        EXPECT_TRUE(playback->WaitUntil(26s)) << name << playback->Failure.Text().toStdString();
        EXPECT_EQ(playback->Stalls, 0) << name;
    }
    EXPECT_EQ(slow.Source->BandwidthAt(25s), 400'000);
    EXPECT_GT(secondServer->Requests.size(), 3);
}

// Where nothing is to be had at all, its answers count as trouble, whatever they say.
TEST(Trouble, AJumpOutlastsASilentOrBusyServerAndOneThatHasLostAllForAWhile) {
    Playback silent;
    Playback busy;
    Playback lost;
    const auto all = {&silent, &busy, &lost};
    for (Playback* film : all)
        film->Start();
    silent.Network->SilentPorts = {silent.Service->Url("").port()};
    busy.Network->Refused = ".ts";
    busy.Network->Refusal = 503;
    lost.Network->Refused = "/";
    for (Playback* film : all)
        film->Player->Seek(40s);
    RunToEnd(Delay(6s));
    for (Playback* film : all) {
        EXPECT_EQ(film->Player->State(), PlayerState::Buffering);
        film->Network->SilentPorts.clear();
        film->Network->Refused.clear();
        EXPECT_TRUE(film->WaitUntil(41s));
        RunToEnd(Delay(500ms));
        EXPECT_EQ(film->Player->State(), PlayerState::Playing);
    }
}

TEST(Trouble, ABusyMomentBeforeAFilmDoesNotSpoilItsPicture) {
    Playback film;
    film.Source->Limits.Initial = 2'500'000;
    film.Network->Refused = ".m3u8";
    film.Network->Refusal = 503;
    const auto opened = film.Player->Opened.Next();
    film.Player->Open(film.Source);
    RunToEnd(Delay(500ms));
    film.Network->Refused.clear();
    RunToEnd(Wait(opened, {}, 15s));
    film.Player->Play();
    RunToEnd(Delay(5s));
    film.Player->Seek(50s);
    EXPECT_TRUE(film.WaitUntil(51s));
    EXPECT_EQ(film.Source->BandwidthAt(51s), 2'500'000);
}

TEST(Trouble, AMissingSegmentComesFromAnotherVariant) {
    Playback film;
    film.Network->Refused = "0-001.ts"; // of the lowest variant, with which it begins
    film.Start();
    EXPECT_TRUE(film.WaitUntil(5s));
    EXPECT_GT(film.Source->BandwidthAt(5s), 400'000);
}

TEST(Trouble, WhatIsMissingEverywhereFailsOnlyWhenItIsReached) {
    Playback film;
    film.Network->Refused = "-002.ts";
    film.Start();
    EXPECT_FALSE(film.WaitUntil(20s));
    EXPECT_TRUE(film.Failure.As<MediaRefused>()) << film.Failure.Text().toStdString();
    // What came before has been played, but for the pictures that the decoder's threads still hold.
    EXPECT_NEAR(ToSeconds(film.Player->Position()), 8, 1);

    Playback sought;
    sought.Start();
    ASSERT_TRUE(sought.WaitUntil(1s)); // it has much to play here, but nothing there
    sought.Network->Refused = "-010.ts";
    sought.Player->Seek(41s);
    EXPECT_TRUE(WaitUntil([&] { return bool(sought.Failure); }));
}

TEST(Trouble, AFilmEndsWithoutALastSegmentThatItsServerNeverHandsOut) {
    Playback film;
    film.Start();
    film.Network->Refused = "-014.ts";
    film.Network->Refusal = 503;
    const auto ended = film.Player->Ended.Next();
    film.Player->Seek(54s);
    RunToEnd(Wait(ended, {}, 15s));
    EXPECT_FALSE(film.Failure);
}

// Its pictures can be decoded only with what the first segment says.
TEST(Trouble, AFilmThatBeginsInTheMiddleNeedsItsFirstSegment) {
    Playback film({}, "odd/open-ts.m3u8");
    film.Network->Refused = "open-ts-000";
    const auto opened = film.Player->Opened.Next();
    film.Player->Open(film.Source, 21s);
    RunToEnd(Delay(300ms));
    film.Network->Refused.clear();
    RunToEnd(Wait(opened, {}, 15s));
    EXPECT_EQ(film.Player->VideoSize(), QSize(160, 90));
}

// The player loads anew for it, and has to begin earlier than where it is: with a whole group of pictures.
TEST(Trouble, SoundThatBeginsOnTheWayIsLoadedOnce) {
    QByteArray list = Origin::ReadFile("odd/split.m3u8");
    list.insert(list.indexOf("#EXTINF"), "#EXTINF:4,\nslides-000.seg\n#EXT-X-DISCONTINUITY\n");
    Playback film(list, "odd/split.m3u8");
    film.Start();
    EXPECT_TRUE(film.WaitUntil(10s));
    EXPECT_EQ(film.Stalls, 1);
}

TEST(Trouble, ASeekDoesNotWaitForASlowSegment) {
    Playback film;
    film.Start();
    film.Network->BitsPerSecond = 1e5; // a segment takes 12 s
    film.Player->Seek(30s);
    RunToEnd(Delay(1s));
    film.Network->BitsPerSecond = {};
    film.Network->Refused = "-007.ts"; // what was asked for would never end now
    const TimeSpan start = Clock::Elapsed();
    film.Player->Seek(50s);
    RunToEnd(Wait(film.Player->SeekCompleted.Next(), {}, 15s));
    EXPECT_LT(Clock::Elapsed() - start, 6s);
}

TEST(Trouble, AJumpWithinWhatLiesAheadLeavesLessOfIt) {
    Playback film;
    film.Start();
    const auto& left = film.Player->Source()->PlayerHas; // by which the next variant is chosen
    ASSERT_TRUE(WaitUntil([&] { return left > 25s; }));
    const TimeSpan before = *left;
    film.Player->Seek(film.Player->Position() + 20s);
    EXPECT_LT(left, before - 15s);
}
