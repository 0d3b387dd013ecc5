#include "PlainControls.h"
#include "Platform/Testing/Testing.h"

using namespace Pryx::Media;

namespace {
class Controls : public testing::Test {
protected:
    Controls() {
        for (const char* name : {"English", "Deutsch"})
            text_.Add(New<TimedTextTrack>(Streaming::Rendition{.Name = name}, int(text_.size()) - 1));
        controls_->TimedTextTrackClicked.Connect(
            controls_.Get(),
            [this](Pryx::Media::TimedTextTrackClickedEventArgs& e) {
            clicked_ += e.TimedTextTrack == TimedTextTrack::Off() ? "Off" : e.TimedTextTrack->Label;
        }
        );
        controls_->Timeline()->SetEndTime(100s);
    }

    Testing::FrozenClock clock_;
    QStringList clicked_;
    List<Ref<TimedTextTrack>> text_{TimedTextTrack::Off()};
    Ref<PlayerTransportControls> controls_ = New<Testing::PlainControls>();
};
} // namespace

TEST_F(Controls, AChoiceIsMarked) {
    controls_->SetTimedTextTrackSource(text_);
    const auto choices = controls_->TimedTextChoices();
    EXPECT_TRUE((*choices)[0]->IsSelected());
    controls_->TimedTextTrackCommand()->Execute(QVariant::fromValue<QObject*>((*choices)[2].Get()));
    EXPECT_EQ(clicked_, QStringList("Deutsch"));
    EXPECT_FALSE((*choices)[0]->IsSelected());
    EXPECT_TRUE((*choices)[2]->IsSelected());
}

TEST_F(Controls, TimesAreReadAsAClock) {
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
    for (const Qt::WindowState reported : {Qt::WindowNoState, Qt::WindowMaximized, Qt::WindowFullScreen}) {
        window.setWindowStates(reported);
        Clock::Advance(50ms);
    }
    Clock::Advance(2s);
    controls_->ExitFullScreen();
    EXPECT_EQ(window.windowStates(), Qt::WindowMaximized);
}
