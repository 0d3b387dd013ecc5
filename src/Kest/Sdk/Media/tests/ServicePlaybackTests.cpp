// From a title to its moving picture, with the whole service on the other side.

#include "Kest/Sdk/Media/MediaExceptions.h"
#include "Kest/Sdk/Media/PlayerAdapter.h"
#include "Kest/Sdk/tests/LocalSession.h"
#include "LocalService/Catalogue/Catalogue.h"
#include "LocalService/Media/FilmMaker.h"
#include "LocalService/Media/Films.h"

#include <QTemporaryDir>

using namespace Kest::Sdk;
using namespace Kest::Sdk::Media;

namespace {
class ServicePlaybackTest : public LocalSessionTest {
protected:
    static void SetUpTestSuite() {
        films_ = std::make_unique<QTemporaryDir>();
        const auto progress = std::make_shared<std::atomic<int>>(0);
        RunToEnd(LocalService::MakeFilmsAsync(films_->path(), {.Scale = 0.1, .ShotLength = 1s}, progress));
    }

    static void TearDownTestSuite() { films_.reset(); }

    ServicePlaybackTest() {
        Clock::Thaw(); // players need time
        service_->Options.Films = films_->path();
        session_ = Start();
        LogIn(session_);
        context_ = session_->Media->InitializePlaybackContext({});
        for (const auto& title : LocalService::Catalogue::Get().Titles())
            if (title->Kind == LocalService::TitleKind::Film &&
                LocalService::FilmFor(title->Id).Id == QString("winter"))
                encrypted_ = title->Id;
    }

    Task<Ref<MediaItem>> Fetch(const QString& title) {
        const QString url = service_->Url("/playback/").toString() + title + "/{scenario}";
        return session_->Media->FetchAsync({.PlaybackUrl = url}, context_);
    }

    static std::unique_ptr<QTemporaryDir> films_;
    Ref<SdkSession> session_;
    Ref<PlaybackContext> context_;
    QString encrypted_;
};
std::unique_ptr<QTemporaryDir> ServicePlaybackTest::films_;
} // namespace

TEST_F(ServicePlaybackTest, AnEncryptedFilmPlays) {
    const auto player = New<Streaming::Player>(Streaming::Player::WithoutOutput());
    const auto adapter =
        New<PlayerAdapter>(player, outside_, Ref<IPlatformMetricsProvider>(), System::Version{1, 0, 0, 0});
    const auto playback = session_->Media->CreatePlaybackSession(adapter);
    const auto started = adapter->Started.Next();
    const auto opened = player->Opened.Next();
    RunToEnd(playback->PrepareAsync(RunToEnd(Fetch(encrypted_))));
    RunToEnd(opened);
    player->Play();
    RunToEnd(started);
    playback->Release();

    EXPECT_EQ(outside_->Count("/keys/winter"), 1);
    for (const char* event :
         {"media:payload:fetched", "playlist:master:fetched", "tulm:key:fetched", "playback:started"})
        EXPECT_TRUE(log_->Text.contains(event)) << event;
    QFile key(films_->filePath("winter/key"));
    ASSERT_TRUE(key.open(QFile::ReadOnly));
    const QByteArray secret = key.readAll();
    for (const QByteArray& form : {secret, secret.toHex(), secret.toBase64()})
        EXPECT_FALSE(log_->Text.toUtf8().contains(form));
}

// The network of the first address answers no request: the host asks telemetry, which hands it the next.
TEST_F(ServicePlaybackTest, ADeadNetworkCostsOneRequest) {
    struct Host : Object, IPlayerAdapter {
        QString VideoPlayerName() const override { return "host"; }
        QString VideoPlayerVersion() const override { return "1"; }
        PlaybackMetrics GetPlaybackMetrics() const override { return {}; }
        void Clean() override {}
        Task<> SetSourceAsync(
            Ref<Playlist> playlist, std::vector<Ref<IDrmProvider>>, CancellationToken cancellation
        ) override {
            while (playlist) {
                const auto fetched = co_await Settle(playlist->FetchMasterPlaylistAsync(cancellation));
                if (!fetched.Failure) {
                    Master = (co_await fetched.Work).Data;
                    break;
                }
                EndedEventArgs args{.Cause = PlaybackEndedCause::Error, .Error = PlaybackError::ServiceError};
                Ended.Raise(args);
                playlist = args.Playlist;
            }
        }
        QByteArray Master;
    };
    LocalService::Fault dead;
    dead.Where = "/streams/a/*";
    dead.Drops = true;
    service_->Faults.Add(dead);
    const auto host = New<Host>();
    const auto playback = session_->Media->CreatePlaybackSession(host);
    RunToEnd(playback->PrepareAsync(RunToEnd(Fetch(encrypted_))));
    EXPECT_TRUE(host->Master.startsWith("#EXTM3U"));
    EXPECT_EQ(outside_->Count("/streams/a/winter/master.m3u8"), 1);
    EXPECT_EQ(outside_->Count("/streams/b/winter/master.m3u8"), 1);
    EXPECT_TRUE(log_->Text.contains("playback:reattempt"));
}

TEST_F(ServicePlaybackTest, ThumbnailsAndRefusalsComeAsTheServiceMeansThem) {
    const auto item = RunToEnd(Fetch(encrypted_));
    const auto set = RunToEnd(session_->Media->GetBifThumbnailSetAsync(item, ThumbnailResolution::Low));
    const auto file = RunToEnd(session_->Media->DownloadBifThumbnailAsync(set->Presentations[0]));
    EXPECT_EQ(file.size(), set->TotalBytes);

    const auto missing = RunToEnd(Settle(Fetch("nothing")));
    ASSERT_TRUE(missing.Failed<MediaUnavailableException>());
    EXPECT_EQ(missing.Failed<MediaUnavailableException>()->Errors, int(MediaUnavailableErrors::Missing));
    LocalService::Fault blackout;
    blackout.Where = "media/mediaPayload";
    blackout.Status = 403;
    blackout.Code = "blackout";
    service_->Faults.Add(blackout);
    const auto refused = RunToEnd(Settle(Fetch(encrypted_)));
    ASSERT_TRUE(refused.Failed<MediaNotAllowedException>());
    EXPECT_EQ(refused.Failed<MediaNotAllowedException>()->Errors[0].Error, MediaNotAllowedErrors::Blackout);
}
