/*
 * Drives PlayerTransportControls through its properties and commands and reads back what a view
 * would bind to: visible menus, texts, margin, panel and window state. The fixture builds one set
 * of controls, two audio tracks and a list of subtitles headed by the Off entry, and notes which
 * subtitle track each click asks for. Time is frozen and passes where a test calls Clock::Advance,
 * so hiding delays are tested without waiting. The last test needs no fixture: it gives
 * BlockingVisualStateManager a callback that records the transitions let through.
 */
#include "Platform/Testing/Testing.h"
#include "Pryx/Media/Controls/PlayerTransportControls.h"

using namespace Pryx::Media;
using enum MediaTransportControlButtonVisibility;

namespace {
class Controls : public testing::Test {
protected:
    Controls() {
        for (const char* name : {"English", "Deutsch"}) {
            audio_.Add(New<AudioTrack>(Streaming::Rendition{.Name = name}, int(audio_.size())));
            // Off already sits at index 0, hence the minus one: English and Deutsch get the
            // numbers 0 and 1 as in the audio list, though here they lie at indexes 1 and 2.
            text_.Add(New<TimedTextTrack>(Streaming::Rendition{.Name = name}, int(text_.size()) - 1));
        }
        controls_->TimedTextTrackClicked.Connect(
            controls_.Get(),
            [this](Pryx::Media::TimedTextTrackClickedEventArgs& e) {
                // Off is recognised by comparison with the shared entry, so the record does not
                // depend on its label.
                clicked_ += e.TimedTextTrack == TimedTextTrack::Off() ? "Off" : e.TimedTextTrack->Label;
            }
        );
        // The panel test scrubs forward by 10 s, which needs a timeline with some length.
        controls_->Timeline()->SetEndTime(100s);
    }

    // Members are built in this order and destroyed in reverse, so the clock is frozen before the
    // controls exist and outlives them, as does the list that their handler writes to.
    Testing::FrozenClock clock_;
    QStringList clicked_;
    List<Ref<AudioTrack>> audio_{};
    List<Ref<TimedTextTrack>> text_{TimedTextTrack::Off()};
    Ref<PlayerTransportControls> controls_ = New<PlayerTransportControls>();
};
} // namespace

// Auto shows a menu only when there are tracks, Visible shows it even without them, and Collapsed
// hides it even with them. The layout decides about subtitles alone: the audio menu is the same
// under List, Toggle and None.
TEST_F(Controls, MenusAreThereWhenThereIsSomethingToChoose) {
    struct Case {
        TimedTextLayout Layout;
        MediaTransportControlButtonVisibility Visibility;
        bool HasTracks;
        const char* Shown; // a: audio, t: menu of subtitles, c: switch of captions
    };
    const Case cases[] = {
        {TimedTextLayout::List, Auto, true, "at"},
        {TimedTextLayout::List, Auto, false, ""},
        {TimedTextLayout::List, Visible, false, "atc"},
        {TimedTextLayout::List, Collapsed, true, ""},
        {TimedTextLayout::Toggle, Auto, true, "ac"},
        {TimedTextLayout::None, Auto, true, "a"},
    };
    for (const Case& c : cases) {
        // Fresh controls for each row, so that tracks set by an earlier row cannot make a menu
        // appear in a later one.
        const auto controls = New<PlayerTransportControls>();
        controls->SetTimedTextLayout(c.Layout);
        controls->SetAudioTrackVisibility(c.Visibility);
        controls->SetTimedTextTrackVisibility(c.Visibility);
        if (c.HasTracks) {
            controls->SetAudioTrackSource(audio_);
            controls->SetTimedTextTrackSource(text_);
        }
        const QString shown = QString(controls->IsAudioMenuVisible() ? "a" : "") +
            (controls->IsTimedTextMenuVisible() ? "t" : "") +
            (controls->IsTimedTextToggleVisible() ? "c" : "");
        EXPECT_EQ(shown, c.Shown) << NameOf(c.Layout).toStdString() << " "
                                  << NameOf(c.Visibility).toStdString();
        // The command follows the tracks, not the visibility: in the third row the menu is shown
        // but its command is disabled, in the fourth it is the other way round.
        EXPECT_EQ(controls->AudioTrackCommand()->IsEnabled(), c.HasTracks);
    }
}

// The first Execute asks for the first track after Off, the second for Off again. A selection made
// from outside turns the switch on too, but the selected track then becomes the first one:
// text_[2] goes in, text_[1] comes out.
TEST_F(Controls, TheCaptionSwitchTakesTheFirstTrack) {
    controls_->SetTimedTextLayout(TimedTextLayout::Toggle);
    controls_->SetTimedTextTrackSource(text_);
    controls_->TimedTextToggleCommand()->Execute();
    EXPECT_EQ(controls_->TimedTextToggleText(), "Disable Closed Captions");
    controls_->TimedTextToggleCommand()->Execute();
    EXPECT_EQ(clicked_, QStringList({"English", "Off"}));
    controls_->SetSelectedTimedTextTrack(text_[2]); // by somebody else
    EXPECT_TRUE(controls_->IsTimedTextToggled());
    EXPECT_EQ(controls_->SelectedTimedTextTrack(), text_[1]);
}

TEST_F(Controls, AChoiceIsMarkedAndClosesItsMenu) {
    controls_->SetTimedTextTrackSource(text_);
    controls_->SetOpenTrackMenu(TrackMenus::TimedText);
    // The choices keep the order of text_, so index 0 is Off, marked before anything has been
    // chosen, and index 2 is Deutsch.
    const auto choices = controls_->TimedTextChoices();
    EXPECT_TRUE((*choices)[0]->IsSelected());
    controls_->TimedTextTrackCommand()->Execute(QVariant::fromValue<QObject*>((*choices)[2].Get()));
    EXPECT_EQ(clicked_, QStringList("Deutsch"));
    EXPECT_FALSE((*choices)[0]->IsSelected());
    EXPECT_TRUE((*choices)[2]->IsSelected());
    EXPECT_EQ(controls_->OpenTrackMenu(), TrackMenus::None);
}

// Each step: what happens, then whether the panel is there long after it.
TEST_F(Controls, ThePanelStaysWhileItIsNeeded) {
    // Fourteen seconds are more than the controls wait before hiding, so the answer tells whether
    // something holds the panel, not whether the delay has run out.
    const auto leave = [this] {
        Clock::Advance(14s);
        return controls_->IsHidden();
    };
    controls_->Show();
    EXPECT_FALSE(leave()) << "paused";
    controls_->SetIsPlaying(true);
    EXPECT_TRUE(leave()) << "playing";
    controls_->Show();
    const auto timeline = controls_->Timeline();
    timeline->TryManualScrub(10s, TrickPlayDirection::Forward);
    EXPECT_FALSE(leave()) << "scrubbing";
    timeline->EndManualScrub(false);
    // The end of a scrub does not hide the panel at once, though its delay would have passed long
    // ago; hiding takes a new wait.
    EXPECT_FALSE(controls_->IsHidden()) << "torn away";
    EXPECT_TRUE(leave());
    controls_->Show();
    controls_->SetOpenTrackMenu(TrackMenus::Audio);
    EXPECT_FALSE(leave()) << "choosing";
    controls_->SetOpenTrackMenu(TrackMenus::None);
    EXPECT_TRUE(leave());
    controls_->Show();
    timeline->TryManualScrub(10s, TrickPlayDirection::Forward);
    // A Hide during a scrub is put off, not dropped: the panel goes as soon as the scrub is
    // cancelled, without the clock moving.
    controls_->Hide();
    EXPECT_FALSE(controls_->IsHidden()) << "scrubbing";
    EXPECT_TRUE(controls_->TryCancelScrub());
    EXPECT_TRUE(controls_->IsHidden()) << "as asked";
    EXPECT_FALSE(controls_->TryCancelScrub());

    // Without the automatism a change of IsPlaying moves nothing: the hidden panel stays hidden
    // when paused, and the shown one stays when playing.
    controls_->SetShowAndHideAutomatically(false);
    controls_->SetIsPlaying(false);
    EXPECT_TRUE(controls_->IsHidden());
    controls_->Show();
    controls_->SetIsPlaying(true);
    EXPECT_FALSE(leave());
}

// A margin set while overriding is off is remembered and applied once it is switched on. Switching
// it off freezes the margin in force: it goes neither back to 0 nor on to 30.
TEST_F(Controls, AMarginIsOverriddenOnlyWhileAllowed) {
    controls_->SetOverrideMargin(20);
    EXPECT_EQ(controls_->PanelMargin(), 0);
    controls_->SetIsOverrideMarginEnabled(true);
    EXPECT_EQ(controls_->PanelMargin(), 20);
    controls_->SetIsOverrideMarginEnabled(false);
    controls_->SetOverrideMargin(30);
    EXPECT_EQ(controls_->PanelMargin(), 20) << "it stays";
}

TEST_F(Controls, TimesAreReadAsAClock) {
    // Fractions are cut, not rounded, so 3.9 s reads as 03. Whole days drop out, so 25 h reads as
    // one hour.
    const std::pair<TimeSpan, const char*> times[] = {
        {0s, "0:00:00"}, {65min + 3s + 900ms, "1:05:03"}, {25h, "1:00:00"}
    };
    controls_->Timeline()->SetEndTime(26h);
    for (const auto& [time, text] : times) {
        controls_->Timeline()->SetCurrentTime(time);
        EXPECT_EQ(controls_->ElapsedText(), text);
    }
    controls_->Timeline()->SetStartTime(25h); // a live window: both count from its start
    EXPECT_EQ(controls_->DurationText(), "1:00:00");
}

TEST_F(Controls, LeaveOnlyTheFullScreenThatTheyHaveEntered) {
    QWindow window;
    controls_->UseWindow(&window);
    // The window enters full screen without the command, so ExitFullScreen must leave it there.
    window.setWindowStates(Qt::WindowFullScreen);
    controls_->ExitFullScreen();
    EXPECT_TRUE(controls_->IsFullScreen());
    controls_->FullScreenCommand()->Execute(); // the viewer may always
    EXPECT_FALSE(controls_->IsFullScreen());
}

// As some window managers do it: by way of the normal state.
TEST_F(Controls, AMaximizedWindowIsMaximizedAgainAfterAFilmInFullScreen) {
    QWindow window;
    window.setWindowStates(Qt::WindowMaximized);
    controls_->UseWindow(&window);
    controls_->FullScreenCommand()->Execute();
    // The normal state reported on the way must not replace the maximized one as the state to
    // return to, nor count as leaving full screen.
    for (const Qt::WindowState reported : {Qt::WindowNoState, Qt::WindowMaximized, Qt::WindowFullScreen}) {
        window.setWindowStates(reported);
        Clock::Advance(50ms);
    }
    Clock::Advance(2s);
    controls_->ExitFullScreen();
    EXPECT_EQ(window.windowStates(), Qt::WindowMaximized);
}

// A blocked group refuses transitions but keeps the latest, so only "shown" follows when the block
// goes; other groups pass meanwhile.
TEST(BlockedStates, WaitUntilTheirGroupIsLetGo) {
    QStringList went;
    BlockingVisualStateManager states([&](const QString& group, const QString& state) {
        went += group + ' ' + state;
        return true;
    });
    states.AddBlock("panel");
    EXPECT_FALSE(states.GoToStateCore("panel", "hidden"));
    EXPECT_FALSE(states.GoToStateCore("panel", "shown"));
    EXPECT_TRUE(states.GoToStateCore("menu", "open"));
    EXPECT_EQ(went, QStringList("menu open"));
    states.RemoveBlock("panel");
    EXPECT_EQ(went, QStringList({"menu open", "panel shown"}));

    // The second AddBlock drops the waiting "hidden", so neither removal lets anything through and
    // the record stays at two entries.
    states.AddBlock("panel");
    states.GoToStateCore("panel", "hidden");
    states.AddBlock("panel"); // forgets
    states.RemoveBlock("panel");
    states.RemoveBlock("panel");
    EXPECT_EQ(went.size(), 2);
}
