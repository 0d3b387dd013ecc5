/*
 * Follows choices of sound and subtitles, and the transport commands, between the viewer's
 * controls, the stored settings and the platform's player. Scripts bring the media to a certain
 * state, then the tests raise the events of the controls as a viewer would. The results are read
 * at the far ends: the calls the platform received, the settings, and what the controls show.
 * Tests that use the controls build their fixture with true.
 */
#include "PlayerFixture.h"

using namespace Pryx::Media;
using namespace Testing;

// Off is one shared object and is recognised by identity. Null has to be tested first, because the
// last branch reads the track.
static QString LanguageOf(const Ref<Rendition>& track) {
    return !track ? "none" : track == TimedTextTrack::Off() ? "off" : track->Language;
}

// Case does not matter in a language, so "DE" finds "de". If the wanted one is missing, the
// fallbacks are tried in order: "es" is not there either, so "de" wins. Without fallbacks the
// sound falls back to the first track but the subtitles to off. Captions that are switched off win
// over any language.
TEST(Tracks, FollowTheViewersSettings) {
    struct {
        bool Captions;
        const char* Audio;
        const char* Text;
        List<QString> Fallbacks;
        const char* ChosenAudio;
        const char* ChosenText;
    } cases[] = {
        {false, "", "", {}, "en", "off"},
        {false, "DE", "de", {}, "de", "off"},
        {true, "fr", "de", {}, "en", "de"},
        {true, "", "fr", {"es", "de", "en"}, "de", "de"},
        {true, "", "fr", {}, "en", "off"},
    };
    for (auto& [captions, audio, text, fallbacks, chosenAudio, chosenText] : cases) {
        PlayerFixture fixture(true);
        fixture.User->SetAreCaptionsEnabled(captions);
        fixture.User->SetAudioLanguage(audio);
        fixture.User->SetTimedTextLanguage(text);
        fixture.Configuration->FallbackAudioLanguages = fixture.Configuration->FallbackTimedTextLanguages =
            fallbacks;
        fixture.Run("load film; opened");
        EXPECT_EQ(LanguageOf(fixture.Player->SelectedAudioTrack()), chosenAudio);
        EXPECT_EQ(LanguageOf(fixture.Player->SelectedTimedTextTrack()), chosenText);
        // The controls show the same.
        EXPECT_EQ(fixture.Controls->Audio.size(), 2);
        EXPECT_EQ(LanguageOf(fixture.Controls->SelectedAudio), chosenAudio);
        // Off comes first, followed by the two languages. The size is asserted because the next
        // line reads an element.
        ASSERT_EQ(fixture.Controls->Text.size(), 3);
        EXPECT_EQ(fixture.Controls->Text[0], TimedTextTrack::Off());
        EXPECT_EQ(LanguageOf(fixture.Controls->SelectedText), chosenText);
        EXPECT_EQ(fixture.Platform->Subtitles, fixture.Player->SelectedTimedTextTrack()->Index);
    }
}

TEST(Tracks, ChoicesAreKeptForTheNextTitle) {
    PlayerFixture fixture(true);
    fixture.Run("load film; opened");
    fixture.Controls->AudioTrackClicked.Raise({fixture.Controls->Audio[1]});
    // Entry 1 of the controls is the first real track, as Off takes entry 0, so the platform is
    // given index 0.
    fixture.Controls->TimedTextTrackClicked.Raise({fixture.Controls->Text[1]});
    EXPECT_EQ(fixture.Platform->Calls.last(), "audio 1");
    EXPECT_EQ(fixture.Platform->Subtitles, 0);
    EXPECT_EQ(fixture.User->AudioLanguage(), "de");
    EXPECT_EQ(fixture.User->TimedTextLanguage(), "en");
    EXPECT_TRUE(fixture.User->AreCaptionsEnabled());
    // Choosing a language has switched captions on, and choosing Off switches them off again.
    fixture.Controls->TimedTextTrackClicked.Raise({TimedTextTrack::Off()});
    EXPECT_EQ(fixture.Platform->Subtitles, -1);
    EXPECT_FALSE(fixture.User->AreCaptionsEnabled());
    fixture.Run("load next; opened");
    EXPECT_EQ(LanguageOf(fixture.Player->SelectedAudioTrack()), "de");
}

TEST(Tracks, MenusMayHideSubtitlesForAWhile) {
    PlayerFixture fixture(true);
    fixture.User->SetAreCaptionsEnabled(true);
    fixture.User->SetTimedTextLanguage("en");
    fixture.Run("load film; opened");
    fixture.Player->HideTimedText();
    EXPECT_EQ(fixture.Platform->Subtitles, -1);
    // The choice is remembered while hidden but must not bring the subtitles back. The player's
    // own list has no Off in front, so entry 1 here is index 1 on the platform, unlike in the list
    // of the controls.
    fixture.Player->SetSelectedTimedTextTrack(fixture.Player->TimedTextTracks()[1]);
    EXPECT_EQ(fixture.Platform->Subtitles, -1);
    fixture.Player->ShowTimedText();
    EXPECT_EQ(fixture.Platform->Subtitles, 1);
}

TEST(Tracks, CaptionsAppearAsTheyArrive) {
    PlayerFixture fixture(true);
    fixture.User->SetAreCaptionsEnabled(true);
    fixture.Prepare = [](MediaResource& resource) {
        resource.TimedTextSupportMode = TimedTextSupportMode::ClosedCaptions;
    };
    fixture.Run("load film");
    EXPECT_EQ(fixture.Controls->Text.size(), 3);
    EXPECT_EQ(LanguageOf(fixture.Controls->SelectedText), "en"); // the first, and it stays
    EXPECT_EQ(fixture.Platform->Subtitles, 0);
    // Loading the same media again must replace the list, not add to it.
    fixture.Run("reload");
    EXPECT_EQ(fixture.Controls->Text.size(), 3) << "they are listed twice";
}

TEST(Tracks, WhoeverHearsOfTheSoundMayClose) {
    const AlertLog alerts;
    PlayerFixture fixture(true);
    // Closes the media from inside the announcement of its tracks, so whatever the player does
    // after raising the event finds the media gone.
    const Connection closing =
        fixture.Player->AudioTracksInitialized.Connect([&] { fixture.Player->CloseMedia(); });
    fixture.Run("load film");
    EXPECT_EQ(alerts.Lines, QStringList());
}

TEST(Tracks, AResourceSaysHowTheControlsOfferThem) {
    PlayerFixture fixture(true);
    fixture.Prepare = [](MediaResource& resource) {
        resource.TimedTextLayout = TimedTextLayout::Toggle;
        resource.UserData = QString("Advertisement");
    };
    fixture.Run("load film");
    EXPECT_EQ(fixture.Controls->Layout, TimedTextLayout::Toggle);
    EXPECT_EQ(fixture.Controls->State, "Advertisement");
}

// Some changes of sound need the media to be opened again.
TEST(Tracks, SoundThatCannotChangeInPlaceReloads) {
    // Stores the viewer's choice as usual, but returns false to say that the sound cannot be
    // switched in place. The stored choice is what the reopened media then picks up.
    struct Provider : PreferredMediaTrackProvider {
        bool UpdateUserAudioSettings(
            const Ref<IUserSettings>& settings, const Ref<AudioTrack>& from, const Ref<AudioTrack>& to
        ) override {
            PreferredMediaTrackProvider::UpdateUserAudioSettings(settings, from, to);
            return false;
        }
    };
    PlayerFixture fixture(true);
    fixture.Prepare = [](MediaResource& resource) { resource.PreferredMediaTrackProvider = New<Provider>(); };
    fixture.Run("load film; opened; playing; at-position 25");
    fixture.Controls->AudioTrackClicked.Raise({fixture.Controls->Audio[1]});
    // The reload does not happen inside the click, so the old track is still selected. The "wait
    // 0" below gives it the chance to run.
    EXPECT_EQ(LanguageOf(fixture.Player->SelectedAudioTrack()), "en");
    EXPECT_EQ(fixture.Run("wait 0; opened"), "Closed(User) Loading Loaded Ready");
    EXPECT_EQ(LanguageOf(fixture.Player->SelectedAudioTrack()), "de");
    // The media is opened again at the 25 seconds it had reached, not at the start.
    EXPECT_EQ(fixture.Platform->Calls.filter("open").last(), "open at 25");
}

TEST(Transport, ScrubsAndTrickPlay) {
    PlayerFixture fixture(true);
    fixture.Run("load film; opened; playing");
    ScriptedTimeline& line = fixture.Controls->Line();
    QStringList& calls = fixture.Platform->Calls;
    QList<SeekReason> reasons;
    const Connection seeks =
        fixture.Controller->Seeked.Connect([&](SeekEventArgs& e) { reasons += e.Reason; });

    calls.clear();
    line.ScrubStarted.Raise({5s});
    line.Scrub.Raise({6s});
    line.ScrubCompleted.Raise({7s, true}); // given up
    // With SeekWhileScrubbing off, neither moving nor giving up may reach the player. Only a
    // completed scrub does.
    EXPECT_EQ(calls, QStringList());
    line.ScrubCompleted.Raise({8s, false});
    EXPECT_EQ(calls, QStringList("seek 8"));
    // Changed while the media plays, the setting counts from the next movement on.
    fixture.Configuration->SeekWhileScrubbing = true;
    line.Scrub.Raise({9s});
    EXPECT_EQ(calls.last(), "seek 9");

    // Fast forward pauses. The viewer's next command ends it at the place that was reached.
    fixture.Controls->FastForward();
    fixture.Run("paused");
    EXPECT_EQ(calls.last(), "pause");
    // A plain pause lets the display go, but during fast forward the picture still moves, so it
    // stays on.
    EXPECT_TRUE(fixture.IsDisplayKept());
    line.Current = 30s;
    fixture.Controls->PlayPauseToggle.Raise({});
    // The seek has to come before play, or a moment from the old position would be seen.
    EXPECT_EQ(calls.mid(calls.size() - 2), QStringList({"seek 30", "play"}));
    // The scrub to 8, the one to 9 and the end of fast forward. The scrub that was given up told
    // nothing.
    EXPECT_EQ(reasons, QList({SeekReason::Scrub, SeekReason::Scrub, SeekReason::TrickPlay}));
}

TEST(Transport, SkipsStayWithinTheMedia) {
    PlayerFixture fixture(true);
    fixture.Run("load film; opened; playing; at-position 4");
    // From 4 seconds, 10 back would be -6 and becomes 0. Likewise 1000 forward ends at the film's
    // 100.
    fixture.Controller->Skip(-10s);
    EXPECT_EQ(fixture.Platform->Calls.last(), "seek 0");
    fixture.Controller->Skip(1000s);
    EXPECT_EQ(fixture.Platform->Calls.last(), "seek 100");
}

TEST(Transport, TheVolumeIsKept) {
    PlayerFixture fixture;
    fixture.User->SetVolume(0.25);
    // The fixture has already initialized the controller, and the stored volume is applied while
    // initializing, so that has to happen once more.
    fixture.Controller->Uninitialize();
    fixture.Controller->Configuration = fixture.Configuration;
    fixture.Controller->Initialize(fixture.Player);
    EXPECT_EQ(fixture.Platform->Volume(), 0.25);
    fixture.Run("load film");
    fixture.Platform->SetVolume(0.75);
    fixture.Platform->VolumeChanged.Raise();
    EXPECT_EQ(fixture.User->Volume(), 0.75);
}

// A limit set before loading must reach the source once there is one, and a limit set later must
// change the source already in use.
TEST(Transport, BitratesHaveLimits) {
    PlayerFixture fixture;
    fixture.Controller->SetMinimumBitrate(5);
    fixture.Run("load film");
    const auto source = fixture.Player->CurrentSource().As<AdaptiveMediaSourceResult>()->AdaptiveMediaSource;
    EXPECT_EQ(source->Limits.Minimum, 5);
    fixture.Controller->SetMaximumBitrate(9);
    EXPECT_EQ(source->Limits.Maximum, 9);
}
