// Whole sequences of commands and of what the player reports, in every order that has ever gone wrong.
#include "Platform/Streaming/AudioOutput.h"
#include "PlayerFixture.h"

using namespace Pryx::Media;
using namespace Testing;

// Each Script is a list of steps parted by semicolons, and Run returns the events as one line of
// words, the bracketed ones being how a load command itself ended. The media film and next load,
// none fails to load, and gap is empty and passed over. A leading "at" step names a command to
// give inside that event. For example, "load film next; fail; opened" closes film with Failure and
// goes on to next, while a failure of the last item ends in Failed.
TEST(MediaController, TellsWhatHappensInOrder) {
    struct {
        const char* Script;
        const char* Told;
    } cases[] = {
        // One media from start to end
        {"load film; opening; opened; paused; playing; buffering; playing; pause; paused; play; playing; "
         "end; "
         "unload",
         "Loading Loaded Ready Started Buffering Buffered Paused(User) Resumed(User) Ended Closed(User)"},
        {"load film; paused; playing; paused; paused; playing", "Loading Loaded Started Paused Resumed"},
        {"load clip; opened", "Loading Loaded Ready"},

        // Playlists
        {"load film next; opened; end; opened; end",
         "Loading Loaded Ready Closed(Ended) Loading Loaded Ready Ended"},
        {"load film next; fail; opened", "Loading Loaded Error Closed(Failure) Loading Loaded Ready"},
        {"load none film; opened", "Loading Error Loading Loaded Ready"},
        {"load none", "Loading Error [failed]"},
        {"load film none; end", "Loading Loaded Closed(Ended) Loading Error Failed"},
        {"load gap film", "Loaded Closed(Empty) Loading Loaded"},
        {"load gap", "Loaded Closed(Empty) Error [failed]"},
        {"load film; load next", "Loading Loaded Closed(User) Loading Loaded"},

        // Failures
        {"load film; opened; playing; fail; fail; end",
         "Loading Loaded Ready Started Error Closed(Failure) Failed"},
        {"load film; fail; reload; opened", "Loading Loaded Error Closed(Failure) Failed Loading Loaded Ready"
        },
        {"load film; unload; fail; playing", "Loading Loaded Closed(User)"},

        // A newer command overtakes a load that still waits for the service
        {"hold; load film; unload; release", "Loading [cancelled]"},
        {"hold; load film; load next; release; opened", "Loading [cancelled] Loading Loaded Ready"},
        {"hold; load film; uninitialize; release", "Loading [cancelled]"},
        {"load film next; hold; end; unload; release", "Loading Loaded Closed(Ended) Loading"},
        {"load film; hold; reload; load next; release", "Loading Loaded Closed(User) Loading Loading Loaded"},

        // Commands inside events
        {"at Closed: load next; load film; opened; fail; opened; playing",
         "Loading Loaded Ready Error Closed(Failure) Loading Loaded Ready Started"},
        {"at Closed: load next; load film; unload; opened", "Loading Loaded Closed(User) Loading Loaded Ready"
        },
        {"at Closed: unload; load film; load next", "Loading Loaded Closed(User) [cancelled]"},
        {"at Loading: unload; load film; opened", "Loading [cancelled]"},
        {"at Loading: load next; load film; opened", "Loading Loading Loaded [cancelled] Ready"},
        {"at Loaded: unload; load film; opened; playing", "Loading Loaded Closed(User)"},
        {"at Error: unload; load film next; fail", "Loading Loaded Error Closed(User)"},
        {"at Error: load next; load film; fail; opened",
         "Loading Loaded Error Closed(User) Loading Loaded Ready"},
        {"at Error: load next; load none; opened", "Loading Error Loading Loaded [failed] Ready"},
        {"at Ready: load next; load film; opened; playing",
         "Loading Loaded Ready Closed(User) Loading Loaded Started"},
        {"at Buffered: unload; load film; buffering; playing",
         "Loading Loaded Buffering Buffered Closed(User)"},
        {"at Ended: load next; load film; end; opened",
         "Loading Loaded Ended Closed(User) Loading Loaded Ready"},
        {"at Failed: reload; load film; fail; opened",
         "Loading Loaded Error Closed(Failure) Failed Loading Loaded Ready"},
        {"at Closed: uninitialize; load film; unload", "Loading Loaded Closed(User)"},
        {"at Closed: load next; load film; uninitialize",
         "Loading Loaded Closed(User) Loading Loaded Closed(User)"},
    };
    // Every case gets a fixture of its own, so no playlist, pending load or handler is carried
    // into the next.
    for (auto& [script, told] : cases) {
        PlayerFixture fixture;
        EXPECT_EQ(fixture.Run(script), told) << script;
    }
}

// The limits below are 20 seconds to become ready and 90 to buffer. Waiting 21 seconds tells
// ReadyTimeout, yet Ready still follows once the media opens. Opening for 50 seconds and buffering
// for 50 add up to 100 and pass the limit, but playing in between starts the count again, so
// neither stretch of 50 does. In the last case 80 and 20 seconds belong to different media and are
// not added.
TEST(MediaController, TellsWhenPreparingOrBufferingTakesTooLong) {
    struct {
        const char* Script;
        const char* Told;
    } cases[] = {
        {"load film; wait 19; opened; wait 9", "Loading Loaded Ready"},
        {"load film; wait 21; opened; wait 60", "Loading Loaded ReadyTimeout Ready"},
        {"load film; wait 15; load next; wait 15", "Loading Loaded Closed(User) Loading Loaded"},
        {"load film; wait 15; unload; wait 15", "Loading Loaded Closed(User)"},
        {"load film; unload; reload; wait 21", "Loading Loaded Closed(User)"}, // nothing is there to load
        {"hold; load film; wait 21", "Loading Error [failed]"},                // no answer at all
        // One stretch of opening and buffering counts as a whole
        {"load film; opened; opening; wait 50; buffering; wait 50; playing",
         "Loading Loaded Ready Buffering BufferingTimeout Buffered Started"},
        {"load film; opened; opening; wait 50; playing; buffering; wait 50; playing",
         "Loading Loaded Ready Started Buffering Buffered"},
        // The old media's time does not run against the next
        {"load film; opened; buffering; wait 80; unload; load next; opened; buffering; wait 20",
         "Loading Loaded Ready Buffering Closed(User) Loading Loaded Ready Buffering"},
    };
    for (auto& [script, told] : cases) {
        PlayerFixture fixture;
        fixture.Configuration->MediaReadyTimeout = 20s;
        fixture.Configuration->BufferingTimeout = 90s;
        EXPECT_EQ(fixture.Run(script), told) << script;
    }
}

// Both the playlist and the command inside Closed lead to the next media after the failure. Only
// one Loading may follow, or the media would be opened twice.
TEST(MediaController, PlaysFromElsewhereWhenAskedTo) {
    PlayerFixture fixture;
    const auto elsewhere = New<Object>();
    // What this handler writes into the arguments has to survive until MediaError, where the
    // second handler picks up the same State object.
    fixture.Controller->BeforeMediaError.Connect(fixture.Controller.Get(), [&](MediaErrorEventArgs& e) {
        e.IsCdnFallbackRequested = true;
        e.State = elsewhere;
    });
    Ref<Object> state;
    const Connection errors =
        fixture.Controller->MediaError.Connect([&](MediaErrorEventArgs& e) { state = e.State; });
    EXPECT_EQ(
        fixture.Run("at Closed: load next; load film next; opened; fail; opened; playing; at-position 7"),
        "Loading Loaded Ready Error Closed(Failure) Loading Loaded Ready Started"
    );
    EXPECT_EQ(state, elsewhere);
    EXPECT_EQ(fixture.Controller->LastGoodPosition(), 7s); // the new media is followed
    // The position reported after the switch must count for the new media, so the furthest time
    // reached is no longer zero.
    EXPECT_GT(fixture.Controller->MaximumTime(), 0s);
    // Its failure is told once.
    EXPECT_EQ(fixture.Run("fail"), "Error Closed(Failure)");
}

// Pausing, ending, unloading and failing each let the display go, and playing again takes it back.
// The last cases never get as far as playing: the load fails, is overtaken while held, or has
// nothing to reload.
TEST(MediaController, KeepsTheDisplayOnOnlyWhilePlaying) {
    struct {
        const char* Script;
        bool IsKept;
    } cases[] = {
        {"load film; opened; playing", true},
        {"load film; opened; paused", false},
        {"load film; opened; paused; playing", true},
        {"load film; opened; playing; paused", false},
        {"load film; opened; playing; paused; playing", true},
        {"load film; opened; playing; end", false},
        {"load film; opened; playing; unload", false},
        {"load film; opened; playing; fail", false},
        {"load none", false},
        {"hold; load film; unload; release", false},
        {"load film; unload; reload", false},
    };
    for (auto& [script, isKept] : cases) {
        PlayerFixture fixture;
        fixture.Run(script);
        EXPECT_EQ(fixture.IsDisplayKept(), isKept) << script;
    }
}

// The script stops at paused and reports no position, so the times on the timeline can only come
// from the startup position of 10 seconds and the film's length of 100.
TEST(MediaController, TheTimelineIsThereBeforeAnythingPlays) {
    PlayerFixture fixture(true);
    fixture.Prepare = [](MediaResource& resource) { resource.StartupPosition = 10s; };
    fixture.Run("load film; opened; paused");
    // Controls attached later have missed the earlier events. They must be filled in while
    // attaching, since nothing is reported afterwards that would do it.
    const auto others = New<ScriptedControls>(); // of another page
    const auto expectTimes = [](const ScriptedTimeline& line) {
        EXPECT_EQ(line.Current, 10s);
        EXPECT_EQ(line.End, 100s);
        EXPECT_EQ(line.Maximum, 100s);
    };
    expectTimes(fixture.Controls->Line());
    fixture.Controller->DetachMediaPlayerElement();
    fixture.Controller->AttachMediaPlayerElement(others);
    expectTimes(others->Line());
}

// The position must be captured before closing resets it: 42 seconds is expected both in the
// failure and in the closing that follows.
TEST(MediaController, AFailureTellsWhereItHappened) {
    PlayerFixture fixture;
    // The arguments are copied out of the handlers, because they are examined only after Run has
    // returned.
    MediaFailedEventArgs failed;
    MediaClosedEventArgs closed;
    const Connection failures =
        fixture.Controller->MediaFailed.Connect([&](MediaFailedEventArgs& e) { failed = e; });
    const Connection closes =
        fixture.Controller->MediaClosed.Connect([&](MediaClosedEventArgs& e) { closed = e; });
    fixture.Run("load film; opened; playing; at-position 42; fail");
    EXPECT_EQ(failed.LastPosition, 42s);
    EXPECT_EQ(closed.Position, 42s);
    // The failure carries its cause as a general object. The assertion stops the test here if it
    // is of another type, before the pointer is used.
    const auto* failure = failed.Source.As<MediaFailedException>();
    ASSERT_TRUE(failure);
    EXPECT_EQ(failure->Error, MediaPlayerError::NetworkError);
    EXPECT_EQ(fixture.Controller->MediaMode(), MediaMode::Failed);
}

// PulseAudio reads the properties of a stream from the variable PULSE_PROP. Loading alone must set
// the role, as the script never reports that anything plays.
TEST(MediaController, TellsTheSoundServerWhatItPlays) {
    qunsetenv("PULSE_PROP"); // what a user has set there stays
    Streaming::ShareSoundRole();
    // The second pair takes the category a new resource has by default, which must count as video.
    // It also runs after game, so a role left over from the media before would show.
    for (const auto& [category, role] : {
             std::pair(MediaPlayerAudioCategory::GameMedia, "game"),
             std::pair(MediaResource().AudioCategory, "video"),
         }) {
        PlayerFixture fixture;
        fixture.Prepare = [category](MediaResource& resource) { resource.AudioCategory = category; };
        fixture.Run("load film");
        EXPECT_EQ(qgetenv("PULSE_PROP"), QByteArray("media.role=") + role);
    }
}

// The add-in writes "+" if the controller already has its player when Initialize is called, and
// "?" if not. The single "+" at the end shows that neither setting the configuration nor the
// refused load had started it, and that the player was there first.
TEST(MediaController, AddInsLastFromInitializeToUninitialize) {
    struct AddIn : Object, IMediaAddIns {
        void Initialize(IMediaController& controller) override {
            Calls += controller.MediaPlayer() ? "+" : "?";
        }
        void Uninitialize() override { Calls += "-"; }
        QString Calls;
    };
    const auto addIn = New<AddIn>();
    const auto controller =
        New<MediaController>(New<Pryx::Config::MediaConfiguration>(), New<MemoryService>(), nullptr);
    controller->Configuration = New<MediaControllerConfiguration>(nullptr, List<Ref<IMediaAddIns>>{addIn});
    // Loading before Initialize is refused with InvalidOperation. The load is awaited inside a
    // task, so that an exception held by the returned task reaches Throws as well.
    EXPECT_TRUE(Throws<InvalidOperation>(Async([=]() -> Task<> {
        co_await controller->LoadMediaAsync(New<MediaPlaylist>(List<Ref<MediaResource>>{New<MediaResource>()})
        );
    })));
    controller->Initialize(New<MediaPlayerAdapter>(New<ScriptedPlayer>()));
    EXPECT_EQ(addIn->Calls, "+");
}
