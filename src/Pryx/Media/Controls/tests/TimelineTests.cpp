/*
 * Drives TimelineSlider by pointer, key, trick play and manual scrub, and checks both its position
 * and the order of its events. The fixture turns each event into a short text such as "scrub 110";
 * Told() returns the texts gathered so far and empties the list, so each check sees only what came
 * after the previous one. The clock is frozen, so trick play and held keys move only through
 * Clock::Advance.
 */
#include "Platform/Testing/Testing.h"
#include "Pryx/Media/Controls/TimelineSlider.h"

using namespace Pryx::Media;
using Pryx::Media::TrickPlayDirection;
using Pryx::Media::TrickPlayEndedReason;
using enum TrickPlayDirection;

namespace {
// A film of 1000 s on a track of 1020 pixels: with the thumb of 20, each pixel is a second.
class Timeline : public testing::Test {
protected:
    Timeline() {
        line_->SetTrackLength(1020);
        line_->SetThumbLength(20);
        line_->SetEndTime(1000s);
        line_->SetMaximumTime(1000s);
        const auto tell = [this](const char* name, TimeSpan time) {
            told_ += QString("%1 %2").arg(name).arg(ToSeconds(time));
        };
        // The handlers copy tell, because it is a local of the constructor and a reference to it
        // would dangle by the time an event is raised.
        line_->ScrubStarted.Connect(line_.Get(), [=](Pryx::Media::ScrubEventArgs& e) {
            tell("start", e.Time);
        });
        line_->Scrub.Connect(line_.Get(), [=](Pryx::Media::ScrubEventArgs& e) { tell("scrub", e.Time); });
        line_->ScrubCompleted.Connect(line_.Get(), [=](Pryx::Media::ScrubCompletedEventArgs& e) {
            tell(e.Canceled ? "cancel" : "end", e.Time);
        });
        line_->TrickPlayStarted.Connect(line_.Get(), [this] { told_ += "trick play"; });
        line_->TrickPlayEnded.Connect(line_.Get(), [this](Pryx::Media::TrickPlayEndedEventArgs& e) {
            told_ += NameOf(e.Reason);
        });
    }

    QString Told() { return std::exchange(told_, {}).join(", "); }

    Testing::FrozenClock clock_;
    QStringList told_;
    Ref<TimelineSlider> line_ = New<TimelineSlider>();
};
} // namespace

TEST_F(Timeline, ThePlayerWaitsWhileTheViewerScrubs) {
    line_->SetCurrentTime(100s);
    EXPECT_EQ(line_->CurrentTime(), 100s);
    // The thumb centres on the pointer: 310 less half of 20 gives 300.
    line_->PressPointer(310); // beside the thumb: it jumps there
    line_->MovePointer(410);
    // During a scrub the player's own time is held back, so the position stays at 400. After the
    // release it is taken again, and raises no scrub events.
    line_->SetCurrentTime(101s);
    EXPECT_EQ(line_->CurrentTime(), 400s);
    line_->ReleasePointer();
    EXPECT_EQ(Told(), "start 300, scrub 300, scrub 400, end 400");
    line_->SetCurrentTime(401s);
    EXPECT_EQ(line_->CurrentTime(), 401s);
    EXPECT_EQ(Told(), "");
}

// The press at 118 hits the thumb 18 pixels from its left edge. That distance is kept, so nothing
// moves and no scrub is told between start and end.
TEST_F(Timeline, TheThumbStaysUnderTheFingerThatTakesIt) {
    line_->SetCurrentTime(100s); // the thumb lies from 100 to 120
    line_->PressPointer(118);
    line_->ReleasePointer();
    EXPECT_EQ(Told(), "start 100, end 100");
}

TEST_F(Timeline, NobodyGetsBeyondWhatCanBeSought) {
    line_->MaximumTimeBackoff = 30s;
    line_->SetMaximumTime(900s);
    // 900 less the backoff of 30 leaves 870 seconds to seek in. The available length adds the
    // thumb: 870 + 20 = 890.
    EXPECT_EQ(line_->MaximumSeekableValue(), 870);
    EXPECT_EQ(line_->AvailableLength(), 890);
    line_->PressPointer(1020);
    // The press has already reached the limit, so this move changes nothing and tells no second
    // scrub. The key below likewise gives a start and an end without a scrub.
    line_->MovePointer(5000);
    line_->ReleasePointer();
    EXPECT_EQ(Told(), "start 870, scrub 870, end 870");
    line_->PressKey(Ui::Direction::Right);
    line_->ReleaseKey();
    EXPECT_EQ(Told(), "start 870, end 870");
}

TEST_F(Timeline, AKeySkipsOnceAndGlidesWhenHeld) {
    line_->SetCurrentTime(100s);
    line_->PressKey(Ui::Direction::Right);
    line_->ReleaseKey();
    EXPECT_EQ(Told(), "start 100, scrub 110, end 110");

    line_->PressKey(Ui::Direction::Left);
    for (int i = 0; i < 20; ++i) { // two seconds, however often the keyboard repeats
        Clock::Advance(100ms);
        line_->PressKey(Ui::Direction::Left);
    }
    line_->ReleaseKey();
    // The key goes down at 110 and skips 10 at once to 100. Held, it glides at a thirtieth of the
    // film per second, so two seconds take off 66.7 and leave 33.3.
    EXPECT_NEAR(ToSeconds(line_->CurrentTime()), 100 - 2 * 1000 / 30., 0.1);
    EXPECT_FALSE(line_->PressKey(Ui::Direction::Up));
    EXPECT_FALSE(line_->IsScrubbing());
}

// Each step goes to the neighbouring rate in its direction and stays at the last one. Lists
// without 1 cross from -6 to 6 directly, but an ending at 1 closes trick play. With 1 as the only
// rate there is nowhere to go, so it never starts.
TEST_F(Timeline, TrickPlayGoesFasterWithEachStepAndEndsAtNormalSpeed) {
    struct Case {
        List<int> Rates;
        QString Steps; // f or r
        List<int> Speeds;
    };
    const List<int> usual = line_->AllowedPlaybackRates;
    const Case cases[] = {
        {usual, "ffffffff", {2, 4, 8, 16, 32, 64, 128, 128}},
        {usual, "rrf", {-2, -4, -2}},
        {usual, "fr", {2, 1}},
        {{-60, -20, -6, 6, 20, 60}, "ffrr", {6, 20, 6, -6}},
        {{-60, -20, -6, 6, 20, 60}, "rf", {-6, 6}},
        {{-8, 0, 8}, "frr", {8, 0, -8}},
        {{1}, "fr", {1, 1}},
    };
    for (const Case& c : cases) {
        line_->SetCurrentTime(500s);
        line_->AllowedPlaybackRates = c.Rates;
        List<int> speeds;
        for (const QChar step : c.Steps) {
            line_->StartTrickPlay(step == 'f' ? Forward : Reverse);
            speeds.Add(line_->TrickPlaySpeed());
        }
        EXPECT_EQ(speeds, c.Speeds) << c.Steps.toStdString();
        EXPECT_EQ(line_->IsInTrickPlay(), speeds[speeds.size() - 1] != 1);
        // Closes what the steps left open; otherwise the next row's SetCurrentTime would be held
        // back by the scrub.
        line_->EndTrickPlay(TrickPlayEndedReason::Closed);
    }
}

TEST_F(Timeline, TrickPlayMovesWithTheClockToTheEnd) {
    line_->SetCurrentTime(990s);
    line_->StartTrickPlay(Forward);
    line_->StartTrickPlay(Forward); // four seconds a second
    Clock::Advance(1s);
    // The first StartTrickPlay moves at once by 0.2, told as 990.2. The second that passes then
    // adds 4 at the new speed.
    EXPECT_NEAR(ToSeconds(line_->CurrentTime()), 994.2, 0.01); // the first step was one of two
    Clock::Advance(1s);
    const QString told = Told();
    EXPECT_TRUE(told.startsWith("start 990, trick play, scrub 990.2")) << told.toStdString();
    // From 998.2 another 4 would pass the end, so the position stops at 1000 and trick play ends
    // by itself.
    Clock::Advance(1s);
    EXPECT_TRUE(Told().endsWith("scrub 1000, LimitReached"));
    EXPECT_EQ(line_->TrickPlaySpeed(), 1);
    line_->StartTrickPlay(Forward); // nothing is left to see
    EXPECT_EQ(Told(), "");
    // LimitReached ends trick play but not the scrub, which is still open and can be cancelled
    // back to 990.
    line_->EndManualScrub(true);
    EXPECT_EQ(Told(), "cancel 990");
}

TEST_F(Timeline, WhatIsClosedReturnsToWhereItBegan) {
    line_->SetCurrentTime(100s);
    line_->StartTrickPlay(Forward);
    Clock::Advance(5s);
    line_->PressPointer(700); // refused: there is a scrub already
    // The press at 700 would have led to 690.
    EXPECT_NE(line_->CurrentTime(), 690s);
    Told();
    line_->EndTrickPlay(TrickPlayEndedReason::Closed);
    EXPECT_EQ(Told(), "cancel 100, Closed");

    EXPECT_TRUE(line_->TryManualScrub(10s, Forward));
    // Steps add up from the position reached, within one scrub: 110, then 130. Cancelling goes
    // back to the 100 where it began.
    EXPECT_TRUE(line_->TryManualScrub(20s, Forward));
    line_->EndManualScrub(true);
    EXPECT_EQ(Told(), "start 100, scrub 110, scrub 130, cancel 100");
    line_->SetCurrentTime(1000s);
    EXPECT_FALSE(line_->TryManualScrub(10s, Forward));
    EXPECT_EQ(Told(), "");
}

TEST_F(Timeline, MarkersLightUpUnderTheScrub) {
    const auto point = New<PositionedItem>(100);
    // A point has no length, so its drawn width gives the scrub something to hit: 20 pixels are 20
    // seconds here.
    point->SetDrawnWidth(20);
    const auto span = New<PositionedItem>(300, 30);
    line_->Markers()->Reset({point, span});
    line_->SetCurrentTime(50s);
    const std::pair<double, Ref<PositionedItem>> places[] = {
        {99, {}}, {101, point}, {120, {}}, {299, {}}, {315, span}, {331, {}}
    };
    line_->PressPointer(60);
    for (const auto& [second, marker] : places) {
        // The thumb is held by its middle, so the pointer stands 10 beyond the second meant. For
        // the first place nothing is added, which puts the position at 89.
        line_->MovePointer(second + 10 - (second < 100 ? 10 : 0));
        EXPECT_EQ(line_->ActiveScrubbingMarker(), marker) << second;
    }
    // 325 means second 315, inside the span, so the release has a lit marker to clear.
    line_->MovePointer(325);
    line_->ReleasePointer();
    EXPECT_FALSE(line_->ActiveScrubbingMarker());
}

TEST_F(Timeline, ARefusedSeekLeavesTheValue) {
    line_->SetCurrentTime(100s);
    line_->Seeked.Connect(line_.Get(), [this](ValueRoutedEventArgs& e) {
        e.Canceled = e.Value > 500;
        // The refusal counts after the handler returns: the value is neither 600 nor 7, but the
        // 100 from before.
        line_->SetValue(7); // what handlers do to the value is nobody's news
    });
    line_->SetValue(600);
    EXPECT_EQ(line_->CurrentTime(), 100s);
    EXPECT_EQ(Told(), "");
}
