// An impatient viewer: commands at random, 200 a minute. With the variable SOAK set to a number of seconds,
// for that long.
#include "Platform/Streaming/tests/Origin.h"
#include "Platform/System/Facts.h"
#include "Platform/Testing/Testing.h"
#include "Pryx/Media/MediaController.h"
#include "Pryx/Media/MediaPlayerAdapter.h"

#include <QRandomGenerator>

using namespace Pryx::Media;
using namespace Testing;

namespace {
// Gives the controller a screen saver to switch without touching that of the machine running the
// test.
class Display final : public Object, public IScreenSaverManager {
    void DisableScreenSaver() override {}
    void EnableScreenSaver() override {}
};

// Joins a real controller and player, the latter without output, to an origin that serves the
// streams, and gives them one random command at a time.
class Viewer {
public:
    Viewer() {
        controller_->Configuration =
            New<MediaControllerConfiguration>(New<UserSettings>(System::MakeSettings()));
        controller_->Initialize(player_);
        // Every load that becomes ready starts playing by itself, so the test can wait for Playing
        // without giving the command.
        controller_->MediaReady.Connect(controller_.Get(), [this] { player_->Play({}); });
    }
    // Runs before any member is destroyed, so the controller lets go while the player and the
    // origin still exist.
    ~Viewer() { controller_->Uninitialize(); }

    void Load() {
        const char* streams[] = {
            "ts/master.m3u8", "mp4/master.m3u8", "aes/master.m3u8", "cut/master.m3u8", "live/ts/master.m3u8"
        };
        const auto resource = New<MediaResource>();
        resource->SourceUri = origin_->Url(streams[random_.bounded(int(std::size(streams)))]);
        resource->ContentType = "application/vnd.apple.mpegurl";
        resource->TimedTextSupportMode = TimedTextSupportMode::Subtitles;
        // Nobody waits for the load, so the next command may well arrive in the middle of it.
        Detach(
            Settle(controller_->LoadMediaAsync(New<MediaPlaylist>(List<Ref<MediaResource>>{resource}))), ""
        );
    }

    // The bound of 14 is exclusive: 0 to 11 have a command each, while 12 and 13 both fall to the
    // default, which makes seeking twice as likely as anything else.
    void DoSomething() {
        const auto position = std::chrono::seconds(random_.bounded(60));
        switch (random_.bounded(14)) {
        case 0: Load(); break;
        case 1: controller_->UnloadMedia(); break;
        case 2: Detach(Settle(controller_->ReloadMediaAsync(position)), ""); break;
        case 3: player_->Pause(); break;
        case 4: player_->Play({}); break;
        case 5: Detach(Settle(controller_->GoLiveAsync()), ""); break;
        case 6: controller_->Skip(10s); break;
        case 7: controller_->Skip(-10s); break;
        case 8: player_->SetVolume(random_.generateDouble()); break;
        case 9: Choose(player_->AudioTracks(), &IMediaPlayer::SetSelectedAudioTrack); break;
        case 10: Choose(player_->TimedTextTracks(), &IMediaPlayer::SetSelectedTimedTextTrack); break;
        case 11:
            // Ten scrubs, spread over 900 ms of media, are sent without returning to the event
            // loop in between.
            for (int i = 0; i < 10; ++i)
                player_->ScrubTo(position + i * 100ms, SeekReason::Scrub);
            break;
        default: controller_->Seek(position); break;
        }
    }

    bool IsPlaying() const { return player_->CurrentState() == MediaPlayerState::Playing; }
    TimeSpan Position() const { return player_->Position(); }
    void Unload() { controller_->UnloadMedia(); }

private:
    template <class Track>
    void Choose(const List<Ref<Track>>& tracks, void (IMediaPlayer::*select)(const Ref<Track>&)) {
        // There may be no tracks yet or any more, and then there is no index to draw.
        if (!tracks.empty())
            (player_.Get()->*select)(Ref<Track>(tracks[random_.bounded(int(tracks.size()))]));
    }

    // The fixed seed makes runs start with the same commands. Choose draws a number only when
    // there are tracks, so timing can still change what follows.
    QRandomGenerator random_{2024};
    Ref<Origin> origin_ = New<Origin>();
    Ref<MediaPlayerAdapter> player_ =
        New<MediaPlayerAdapter>(New<Streaming::Player>(Streaming::Player::WithoutOutput()));
    Ref<MediaController> controller_ = New<MediaController>(
        New<Pryx::Config::MediaConfiguration>(), System::MakeHttpClient(), New<Display>()
    );
};
} // namespace

TEST(Soak, AnImpatientViewerIsServed) {
    constexpr TimeSpan Pause = 300ms;
    // The usual 12 seconds make at most about 40 commands, one every 300 ms.
    const int seconds = qEnvironmentVariableIsSet("SOAK") ? qEnvironmentVariableIntValue("SOAK") : 12;
    const auto process = System::MakeProcessFacts();
    Viewer viewer;
    viewer.Load();
    const bool isLong = seconds >= 120; // before that, caches still fill
    // Both readings are taken in the same state, unloaded and after the same pause, or their
    // difference would mostly show what was playing.
    const auto memoryAtRest = [&] {
        viewer.Unload();
        RunToEnd(Delay(isLong ? 8s : 1s)); // the player gives it back after a while
        return process->MemoryInUse();
    };
    // Zero means not yet measured. The first reading waits for a quarter of the run, 30 seconds
    // out of 120, so that what is set up once does not count as growth.
    quint64 memoryBefore = 0;
    const TimeSpan start = Clock::Elapsed();
    while (Clock::Elapsed() - start < std::chrono::seconds(seconds)) {
        viewer.DoSomething();
        RunToEnd(Delay(Pause));
        if (!memoryBefore && Clock::Elapsed() - start > std::chrono::seconds(seconds / 4))
            memoryBefore = memoryAtRest();
    }
    // Subtracted as doubles, because the unsigned difference would wrap round if less memory were
    // in use at the end.
    const double growth = double(memoryAtRest()) - double(memoryBefore);
    if (isLong)
        EXPECT_LT(growth, 20e6);

    // After all those commands a fresh load must still play. If it does not within 10 seconds, the
    // position stays where it is and the last check fails.
    viewer.Load();
    const TimeSpan end = Clock::Elapsed();
    while (!viewer.IsPlaying() && Clock::Elapsed() - end < 10s)
        RunToEnd(Delay(50ms));
    const TimeSpan position = viewer.Position();
    RunToEnd(Delay(1s));
    EXPECT_GT(viewer.Position(), position + 500ms);
}
