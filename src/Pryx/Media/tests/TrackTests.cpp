#include "Stage.h"

using namespace Pryx::Media;
using namespace Testing;

static QString LanguageOf(const Ref<Rendition>& track) {
    return !track ? "none" : track == TimedTextTrack::Off() ? "off" : track->Language;
}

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
        Stage stage(true);
        stage.User->SetAreCaptionsEnabled(captions);
        stage.User->SetAudioLanguage(audio);
        stage.User->SetTimedTextLanguage(text);
        stage.Configuration->FallbackAudioLanguages = stage.Configuration->FallbackTimedTextLanguages =
            fallbacks;
        stage.Run("load film; opened");
        EXPECT_EQ(LanguageOf(stage.Player->SelectedAudioTrack()), chosenAudio);
        EXPECT_EQ(LanguageOf(stage.Player->SelectedTimedTextTrack()), chosenText);
        // The controls show the same.
        EXPECT_EQ(stage.Controls->Audio.size(), 2);
        EXPECT_EQ(LanguageOf(stage.Controls->SelectedAudio), chosenAudio);
        ASSERT_EQ(stage.Controls->Text.size(), 3);
        EXPECT_EQ(stage.Controls->Text[0], TimedTextTrack::Off());
        EXPECT_EQ(LanguageOf(stage.Controls->SelectedText), chosenText);
        EXPECT_EQ(stage.Platform->Subtitles, stage.Player->SelectedTimedTextTrack()->Index);
    }
}

TEST(Tracks, ChoicesAreKeptForTheNextTitle) {
    Stage stage(true);
    stage.Run("load film; opened");
    stage.Controls->AudioTrackClicked.Raise({stage.Controls->Audio[1]});
    stage.Controls->TimedTextTrackClicked.Raise({stage.Controls->Text[1]});
    EXPECT_EQ(stage.Platform->Calls.last(), "audio 1");
    EXPECT_EQ(stage.Platform->Subtitles, 0);
    EXPECT_EQ(stage.User->AudioLanguage(), "de");
    EXPECT_EQ(stage.User->TimedTextLanguage(), "en");
    EXPECT_TRUE(stage.User->AreCaptionsEnabled());
    stage.Controls->TimedTextTrackClicked.Raise({TimedTextTrack::Off()});
    EXPECT_EQ(stage.Platform->Subtitles, -1);
    EXPECT_FALSE(stage.User->AreCaptionsEnabled());
    stage.Run("load next; opened");
    EXPECT_EQ(LanguageOf(stage.Player->SelectedAudioTrack()), "de");
}

TEST(Tracks, MenusMayHideSubtitlesForAWhile) {
    Stage stage(true);
    stage.User->SetAreCaptionsEnabled(true);
    stage.User->SetTimedTextLanguage("en");
    stage.Run("load film; opened");
    stage.Player->HideTimedText();
    EXPECT_EQ(stage.Platform->Subtitles, -1);
    stage.Player->SetSelectedTimedTextTrack(stage.Player->TimedTextTracks()[1]);
    EXPECT_EQ(stage.Platform->Subtitles, -1);
    stage.Player->ShowTimedText();
    EXPECT_EQ(stage.Platform->Subtitles, 1);
}

TEST(Tracks, CaptionsAppearAsTheyArrive) {
    Stage stage(true);
    stage.User->SetAreCaptionsEnabled(true);
    stage.Prepare = [](MediaResource& resource) {
        resource.TimedTextSupportMode = TimedTextSupportMode::ClosedCaptions;
    };
    stage.Run("load film");
    EXPECT_EQ(stage.Controls->Text.size(), 3);
    EXPECT_EQ(LanguageOf(stage.Controls->SelectedText), "en"); // the first, and it stays
    EXPECT_EQ(stage.Platform->Subtitles, 0);
}

// Some changes of sound need the media to be opened again.
TEST(Tracks, SoundThatCannotChangeInPlaceReloads) {
    struct Provider : PreferredMediaTrackProvider {
        bool UpdateUserAudioSettings(
            const Ref<IUserSettings>& settings, const Ref<AudioTrack>& from, const Ref<AudioTrack>& to
        ) override {
            PreferredMediaTrackProvider::UpdateUserAudioSettings(settings, from, to);
            return false;
        }
    };
    Stage stage(true);
    stage.Prepare = [](MediaResource& resource) { resource.PreferredMediaTrackProvider = New<Provider>(); };
    stage.Run("load film; opened; playing; at-position 25");
    stage.Controls->AudioTrackClicked.Raise({stage.Controls->Audio[1]});
    EXPECT_EQ(LanguageOf(stage.Player->SelectedAudioTrack()), "en");
    EXPECT_EQ(stage.Run("wait 0; opened"), "Closed(User) Loading Loaded Ready");
    EXPECT_EQ(LanguageOf(stage.Player->SelectedAudioTrack()), "de");
    EXPECT_EQ(stage.Platform->Calls.filter("open").last(), "open at 25");
}

TEST(Transport, ScrubsAndTrickPlay) {
    Stage stage(true);
    stage.Run("load film; opened; playing");
    ScriptedTimeline& line = stage.Controls->Line();
    QStringList& calls = stage.Platform->Calls;
    QList<SeekReason> reasons;
    Connection seeks = stage.Controller->Seeked.Connect([&](SeekEventArgs& e) { reasons += e.Reason; });

    calls.clear();
    line.ScrubStarted.Raise({5s});
    line.Scrub.Raise({6s});
    line.ScrubCompleted.Raise({7s, true}); // given up
    EXPECT_EQ(calls, QStringList());
    line.ScrubCompleted.Raise({8s, false});
    EXPECT_EQ(calls, QStringList("seek 8"));
    stage.Configuration->SeekWhileScrubbing = true;
    line.Scrub.Raise({9s});
    EXPECT_EQ(calls.last(), "seek 9");

    // Fast forward pauses. The viewer's next command ends it at the place that was reached.
    stage.Controls->FastForward();
    stage.Run("paused");
    EXPECT_EQ(calls.last(), "pause");
    EXPECT_TRUE(stage.IsDisplayKept());
    line.Current = 30s;
    stage.Controls->PlayPauseToggle.Raise();
    EXPECT_EQ(calls.mid(calls.size() - 2), QStringList({"seek 30", "play"}));
    EXPECT_EQ(reasons, QList({SeekReason::Scrub, SeekReason::Scrub, SeekReason::TrickPlay}));
}

TEST(Transport, ReplayAndSkipStayWithinTheMedia) {
    Stage stage(true);
    stage.Run("load film; opened; playing; at-position 4");
    stage.Controls->Replay.Raise();
    EXPECT_EQ(stage.Platform->Calls.last(), "seek 0");
    stage.Controller->Skip(1000s);
    EXPECT_EQ(stage.Platform->Calls.last(), "seek 100");
}

TEST(Transport, TheVolumeIsKept) {
    Stage stage;
    stage.User->SetVolume(0.25);
    stage.Controller->Uninitialize();
    stage.Controller->Configuration = stage.Configuration;
    stage.Controller->Initialize(stage.Player);
    EXPECT_EQ(stage.Platform->Volume(), 0.25);
    stage.Run("load film");
    stage.Platform->SetVolume(0.75);
    stage.Platform->VolumeChanged.Raise();
    EXPECT_EQ(stage.User->Volume(), 0.75);
}

TEST(Transport, BitratesHaveLimits) {
    Stage stage;
    stage.Controller->SetMinimumBitrate(5);
    stage.Run("load film");
    const auto source = stage.Player->CurrentSource().As<AdaptiveMediaSourceResult>()->AdaptiveMediaSource;
    EXPECT_EQ(source->Limits.Minimum, 5);
    stage.Controller->SetMaximumBitrate(9);
    EXPECT_EQ(source->Limits.Maximum, 9);
}
