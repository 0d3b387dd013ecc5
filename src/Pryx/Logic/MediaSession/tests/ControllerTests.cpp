// What stands between the controller and the rest of the application, on a scripted player.
#include "Kest/Sdk/Errors/ApiExceptions.h"
#include "Platform/System/Machine.h"
#include "Pryx/Logic/MediaSession/CustomMediaController.h"
#include "Pryx/Media/AddIns/AdaptiveMediaHealthMonitorAddIn.h"
#include "Pryx/Media/Hls/HlsParser.h"
#include "Pryx/Media/Sdk/PlaybackErrors.h"
#include "Pryx/Media/Sdk/PlayerAdapter.h"
#include "Pryx/Media/tests/PlayerFixture.h"

using namespace Pryx::Media;
using Testing::PlayerFixture;
namespace Client = Kest::Sdk::Media;

// Packs an exception as if it had been caught, without throwing it. The type is that of the
// argument as declared, so a derived exception must be passed as itself and not through its base.
template <class F>
static Caught Thrown(F failure) {
    return std::make_exception_ptr(std::move(failure));
}

// The error is looked for below the outer exceptions, and the cases build the same nesting that a
// failed opening or a failing player gives.
TEST(PlaybackErrors, AreFoundInsideWhatWrapsThem) {
    using enum Kest::Sdk::PlaybackError;
    using Reason = Client::MediaNotAllowedErrors;
    // Two layers lie around the inner failure here: the media failure and, within it, the failed
    // creation of the source. That of the player below has the playback failure in place of the
    // second.
    const auto ofOpening = [](auto inner) {
        return Thrown(MediaFailedException::Create(Thrown(MediaSourceCreationFailureException(Thrown(inner))))
        );
    };
    const auto ofPlayer = [](auto inner) {
        return Thrown(MediaFailedException::Create(Streaming::PlaybackFailed{Thrown(inner)}, true));
    };
    Client::MediaNotAllowedException refusal(Client::Refused::Key, {});
    // Blackout stands first on purpose: the expected NotEntitled shows that the order of the
    // errors does not decide.
    refusal.Errors = {{Reason::Blackout, ""}, {Reason::NotEntitled, ""}};
    // This one has a lost connection inside and is still expected to be Unknown, whereas the same
    // lost connection directly below the failed opening is a NetworkFailure.
    const Hls::DownloadMasterPlaylistFailedException notFetched(
        Hls::DownloadMasterPlaylistFailedReason::NetworkConnection,
        Thrown(Kest::Sdk::NetworkConnectionException())
    );
    const std::pair<Caught, Kest::Sdk::PlaybackError> cases[]{
        {ofOpening(Hls::ParseHlsPlaylistFailedException()), ServiceError},
        {ofOpening(notFetched), Unknown},
        {ofOpening(Kest::Sdk::NetworkConnectionException()), NetworkFailure},
        {ofOpening(refusal), NotEntitled},
        {ofPlayer(Streaming::MediaNetworkFailure()), NetworkFailure},
        {ofPlayer(Streaming::MediaRefused()), ServiceError},
        {ofPlayer(Streaming::MediaDecryptionFailure()), DrmDecryption},
        {Thrown(MediaSourceCreationFailureException("nothing inside")), Unknown},
    };
    for (const auto& [failure, error] : cases)
        EXPECT_EQ(Sdk::GetPlaybackError(failure), error) << failure.Text().toStdString();
}

// Runs a script on the player and writes down each event of the adapter as a word. The order and
// the number of the words both count, so an event that is told twice fails the test.
TEST(PlayerAdapter, TellsEachThingOnce) {
    // Buffering before the opening is not told, but buffering after the start is a stall. A jump
    // counts as one only if it is still going on after the wait: in the second row playing comes
    // first, in the third the wait does. A reload ends the playback with User, and a new Ready
    // follows once it has opened again.
    const struct {
        const char* Script;
        const char* Told;
    } cases[]{
        {"load film; buffering; opened; playing; buffering; playing; pause; paused; unload",
         "Ready Started Stalled Paused User"},
        {"load film; opened; playing; jumping; playing; wait 2", "Ready Started"}, // that much is usual
        {"load film; opened; playing; jumping; wait 2; playing", "Ready Started Stalled"},
        {"load film; opened; playing; jumping; reload; wait 2", "Ready Started User"},
        {"load film; opened; playing; fail", "Ready Started Error"},
        {"load film; opened; reload; opened; subtitles", "Ready User Ready Shown Hidden"},
    };
    for (const auto& each : cases) {
        PlayerFixture fixture;
        const auto adapter = New<Sdk::PlayerAdapter>(fixture.Controller);
        QStringList told;
        adapter->PlaybackReady.Connect(adapter.Get(), [&] { told += "Ready"; });
        adapter->Started.Connect(adapter.Get(), [&] { told += "Started"; });
        adapter->RebufferingStarted.Connect(adapter.Get(), [&] { told += "Stalled"; });
        adapter->Paused.Connect(adapter.Get(), [&] { told += "Paused"; });
        // The end is written as its cause, which is where User and Error in the expected texts
        // come from.
        adapter->Ended.Connect(adapter.Get(), [&](Client::EndedEventArgs& e) { told += NameOf(e.Cause); });
        adapter->SubtitleChanged.Connect(adapter.Get(), [&](Client::SubtitleChangedEventArgs& e) {
            told += e.AreSubtitlesVisible ? "Shown" : "Hidden";
        });
        // The last word is no command for the player. It is taken out of the script and carried
        // out by hand below, after the rest has run.
        fixture.Run(QString(each.Script).remove("; subtitles"));
        if (QString(each.Script).endsWith("subtitles")) {
            fixture.Player->SetSelectedTimedTextTrack(fixture.Player->TimedTextTracks()[0]);
            fixture.Player->SetSelectedTimedTextTrack(TimedTextTrack::Off());
        }
        EXPECT_EQ(told.join(' '), each.Told);
    }
}

// Feeds the monitor with downloads one by one and notes the reason with which it makes the
// playback fail. An empty reason means that it let the playback go on.
TEST(HealthMonitor, GivesUpOnlyOnWhatDoesNotRecover) {
    using namespace AdaptiveMediaHealthMonitor;
    // A connection that changes when the test says so. Setting Now is not enough: Changed must be
    // raised as well for the monitor to hear of it.
    struct Line : Object, System::IConnectivity {
        System::ConnectionKind Now = System::ConnectionKind::Wired;
        System::ConnectionKind Kind() const override { return Now; }
    };
    // Two failures of one address are borne and three are not, but a success in between starts the
    // count again. With different addresses, 19 failures are borne, and 20 are not, here even
    // after three successes. While the title plays, neither three failures nor a lost connection
    // ends it.
    const struct {
        const char* State;
        QString Downloads; // a letter is a failure of that address, + a success, - the loss of the line
        const char* Reason;
    } cases[]{
        {"buffering", "aa", ""},
        {"buffering", "aaa", "SameResourceConsecutiveFailureDetected"},
        {"buffering", "aa+a", ""},
        {"buffering", "abcdefghijklmnopqrs", ""},
        {"buffering", "+++abcdefghijklmnopqrst", "ConsecutiveFailureDetected"},
        {"buffering", "-", "BufferingWithNoInternetDetected"},
        {"playing", "aaa-", ""},
    };
    for (const auto& each : cases) {
        PlayerFixture fixture;
        const auto line = New<Line>();
        const auto monitor = New<AdaptiveMediaHealthMonitorAddIn>(line);
        monitor->Initialize(*fixture.Controller);
        QString reason = "";
        fixture.Controller->MediaFailed.Connect(monitor.Get(), [&](MediaFailedEventArgs& e) {
            reason =
                NameOf(e.Source.As<AdaptiveMediaPlaybackInstabilityException>()->PlaybackInstabilityReason);
        });
        fixture.Run(QString("load film; opened; ") + each.State);
        // A success is a download with an answer, so a real one is fetched once and used for each
        // plus sign. A failure has a null answer.
        const auto answer =
            RunToEnd(fixture.Service->Send({.Url = fixture.MakeResource("film")->SourceUri}, {}, {}));
        for (const QChar download : each.Downloads) {
            if (download == '-') {
                line->Now = System::ConnectionKind::None;
                line->Changed.Raise();
            } else {
                // The letter itself serves as the address, so equal letters are failures of the
                // same resource.
                fixture.Controller->ResourceDownloaded.Raise(
                    {Streaming::ResourceKind::MediaSegment, QUrl(download), download == '+' ? answer : nullptr
                    }
                );
            }
        }
        EXPECT_EQ(reason, each.Reason) << each.Downloads.toStdString();
    }
}

namespace {
// Writes down the calls that a reload makes on the controls, as words in their order. Picture and
// Blank show when the player is attached and detached; the methods that do not matter here do
// nothing.
struct ReloadingControls : Testing::ScriptedControls, Pryx::Logic::ICustomPlayerTransportControls {
    QStringList Told;

    void SetIsTimedTextSelectionAvailable(const bool&) override {}
    Pryx::Logic::PlayPress TakePlayPress() override { return {}; }
    void OnPlay(Pryx::Logic::PlayReason, std::optional<TimeSpan>) override { Told += "Play"; }
    void OnPause(Pryx::Logic::PauseReason) override { Told += "Pause"; }
    void OnReloading() override { Told += "Reloading"; }
    void OnReloaded() override { Told += "Reloaded"; }
    void OnReloadFailed() override { Told += "Failed"; }
    Task<> ExitMiniOverlayAsync() override { co_return; }
    void Dispose() override {}
    void AttachMediaPlayer(const Ref<IMediaPlayer>&) override { Told += "Picture"; }
    void DetachMediaPlayer() override { Told += "Blank"; }
};
} // namespace

TEST(CustomMediaController, ShowsReloadsAndAlwaysBringsThePictureBack) {
    // In the reload cases the picture comes back before the outcome is told, and the outcome is
    // told once. It is Reloaded even if the stream opens paused or another title is loaded
    // meanwhile, and Failed if the reload fails, although the next title then plays. The last row
    // has no reload, so an ordinary change of title must tell nothing.
    const std::pair<const char*, const char*> cases[]{
        {"hold; reload; closed; release; opened; playing", "Reloading Blank Picture Reloaded"},
        {"hold; reload; closed; release; opened; paused", "Reloading Blank Picture Reloaded"},
        {"hold; reload; closed; release; fail; load next; opened; playing", "Reloading Blank Picture Failed"},
        {"hold; reload; closed; load next; release; opened; playing", "Reloading Blank Picture Reloaded"},
        {"unload; closed; load next; opened; playing", ""},
    };
    for (const auto& [script, told] : cases) {
        PlayerFixture fixture;
        const auto controls = New<ReloadingControls>();
        const auto screenSaver = New<ScreenSaverManager>(System::MakeMachine().KeepAwake);
        // The fixture brings a controller of its own, which has to let go of the player before the
        // one under test is initialized with it.
        fixture.Controller->Uninitialize();
        fixture.Controller = New<Pryx::Logic::CustomMediaController>(
            fixture.Settings, fixture.Service, screenSaver, System::MakeLifeCycle()
        );
        fixture.Controller->Initialize(fixture.Player, controls);
        fixture.Run("load film; opened; playing");
        // Forgets the calls of the first opening, so that just those of the script are compared.
        controls->Told.clear();
        fixture.Run(script);
        EXPECT_EQ(controls->Told.join(' '), told);
    }
}

namespace {
// A live stream that plays at the given place, in seconds, with the controller under test. The
// life cycle is kept at hand so that a test can hide and show the application.
struct Broadcast : PlayerFixture {
    const Ref<System::ILifeCycle> LifeCycle = System::MakeLifeCycle();

    explicit Broadcast(int place) {
        Controller->Uninitialize();
        Controller = New<Pryx::Logic::CustomMediaController>(
            Settings, Service, New<ScreenSaverManager>(System::MakeMachine().KeepAwake), LifeCycle
        );
        Controller->Initialize(Player);
        // The place and the playlist must both be there before the script runs, because loading
        // the stream uses them.
        Prepare = [=](MediaResource& resource) { resource.StartupPosition = std::chrono::seconds(place); };
        Service->Files["live/v.m3u8"] = MakePlaylist(0, 12, false);
        Run(QStringLiteral("load live; opened; playing; at-position %1").arg(place));
    }

    // Replacing the file changes nothing by itself: the wait gives the controller time to fetch
    // the playlist again and see that the window has moved.
    void MoveWindowTo(int segment) {
        Service->Files["live/v.m3u8"] = MakePlaylist(segment, 12, false);
        Run("wait 11");
    }

    // The last two suffice to tell a seek before the play from a play that directly follows the
    // pause.
    QStringList LastCalls() const { return Platform->Calls.mid(Platform->Calls.size() - 2); }
};
} // namespace

// A paused place falls out of the window as the broadcast goes on. With the application visible,
// playback is expected to resume by itself; while it is hidden, it must wait until it is shown
// again.
TEST(CustomMediaController, APausedLiveStreamLosesNothingWhileSomebodyIsThere) {
    const std::pair<int, bool> cases[]{{50, false}, {50, true}, {5, false}}; // the last at the edge already
    for (const auto& [place, isHidden] : cases) {
        Broadcast broadcast(place);
        broadcast.Run("pause; paused");
        broadcast.LifeCycle->SetHidden(isHidden);
        // Cleared after the pause, so that a play found later was caused by the moving window.
        broadcast.Platform->Calls.clear();
        // The window moves in two steps, as it would while time passes, and not in one leap past
        // the paused place.
        for (const int segment : {4, 10})
            broadcast.MoveWindowTo(segment);
        EXPECT_EQ(broadcast.Platform->Calls.contains("play"), !isHidden);
        broadcast.LifeCycle->SetHidden(false);
        // The place at 50 has been lost by now, so showing the application again must seek into
        // the window before it plays.
        if (isHidden) // from the earliest place that lasts a moment
            EXPECT_EQ(broadcast.LastCalls(), QStringList({"seek 115", "play"}));
    }
    Broadcast atEdge(5);
    atEdge.Run("pause; paused");
    // A single step here, unlike above: the stream plays on without a seek, since no other call
    // comes between pause and play.
    atEdge.MoveWindowTo(1);
    EXPECT_EQ(atEdge.LastCalls(), QStringList({"pause", "play"})) << "its place can still be had";
}

// The place at 20 is behind the window before the pause. Resuming must go on from there if it
// still can, or else from the start of the window, but not from the live edge.
TEST(CustomMediaController, ALiveStreamThatIsPausedBehindItsWindowDoesNotGoOnLive) {
    for (const int segment : {4, 5, 10}) {
        Broadcast broadcast(20);
        broadcast.MoveWindowTo(4);
        // In the first round the player has not yet reported the pause when playback is resumed,
        // and the place must be kept all the same.
        broadcast.Run(segment == 4 ? "pause" : "pause; paused"); // a quick press comes before the pause
        broadcast.MoveWindowTo(segment);
        RunToEnd(broadcast.Controller->ResumePlaybackAsync());
        // With the window at 4 or 5, play follows the pause directly and the place is kept. At 10
        // it is too far behind, and a seek to 115 comes first.
        const QString before = segment == 10 ? "seek 115" : "pause"; // services keep segments for a while
        EXPECT_EQ(broadcast.LastCalls(), QStringList({before, "play"}));
    }
}
