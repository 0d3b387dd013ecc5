/*
 * Checks the controller on a live stream whose window moves on. LiveTest replaces the media
 * playlist in the memory service to move or end the window, and reports positions as the platform
 * player would. The tests then compare the controller's state, what its controls show and the
 * calls that reached the platform. Positions keep counting from the first window, so a paused
 * position can fall out of a later one.
 */
#include "PlayerFixture.h"

using namespace Pryx::Media;
using namespace Testing;

namespace {
// A live stream whose window of 100 s begins at the position 0, which was noon.
class LiveTest : public testing::Test {
protected:
    LiveTest() {
        fixture_.Settings->DesiredLiveOffset = 20s;
        // Twelve segments of 10 s make 120 s. The desired offset of 20 s is held back from the
        // end, which leaves 100 s to seek in.
        fixture_.Service->Files["live/v.m3u8"] = PlayerFixture::MakePlaylist(0, 12, false);
        controller_.IsInsideLiveThresholdChanged.Connect(&controller_, [this] { ++changes_; });
    }

    void Open(std::optional<TimeSpan> start) {
        fixture_.Prepare = [=](MediaResource& resource) { resource.StartupPosition = start; };
        fixture_.Run("load live; opened; playing");
    }

    void MoveTo(TimeSpan position) { fixture_.Platform->ReportPosition(position); }

    // Counts from the first window, not from the last move: 4 and then 6 put the start at 40 s and
    // then at 60 s. The 11 s are longer than a segment, so the new playlist is fetched meanwhile.
    void MoveWindowBy(int segments) {
        fixture_.Service->Files["live/v.m3u8"] = PlayerFixture::MakePlaylist(segments, 12, false);
        fixture_.Run("wait 11");
    }

    PlayerFixture fixture_{true};
    // Has to follow fixture_, from which it is taken.
    MediaController& controller_ = *fixture_.Controller;
    int changes_ = 0;
};
} // namespace

TEST_F(LiveTest, EntersTheLiveZoneCloseToTheEdgeAndLeavesItFurtherAway) {
    Open(80s);
    EXPECT_TRUE(controller_.IsLive());
    EXPECT_EQ(controller_.MaximumTime(), 100s);
    EXPECT_TRUE(controller_.IsInsideLiveThreshold()); // within 25 s
    // The two limits differ so that the state does not flicker. 70 is 30 s from the maximum and
    // leaves the zone. 88, at 12 s, is not close enough to return, but 91 is, and 76, at 24 s,
    // still stays inside.
    const std::pair<TimeSpan, bool> way[] = {
        {85s, true}, {70s, false}, {88s, false}, {91s, true}, {76s, true}
    };
    for (auto [position, isInside] : way) {
        MoveTo(position);
        EXPECT_EQ(controller_.IsInsideLiveThreshold(), isInside) << ToSeconds(position);
        EXPECT_EQ(fixture_.Controls->IsGoLiveEnabled(), !isInside);
    }
    // Into the zone on opening, out at 70 and in again at 91.
    EXPECT_EQ(changes_, 3);
    controller_.Skip(-1s); // leaves it at once
    EXPECT_FALSE(controller_.IsInsideLiveThreshold());
    EXPECT_EQ(fixture_.Platform->Calls.last(), "seek 75");
    EXPECT_EQ(fixture_.Controls->Line().End, 120s); // the edge as the viewer perceives it
    EXPECT_EQ(fixture_.Controls->Line().Maximum, 100s);
}

TEST_F(LiveTest, StartsAtTheEdgeUnlessToldOtherwise) {
    Open({});
    EXPECT_EQ(fixture_.Platform->Calls.filter("open"), QStringList("open")); // without a position
    Open(30s);
    EXPECT_EQ(fixture_.Platform->Calls.filter("open").last(), "open at 30");
}

TEST_F(LiveTest, APausedPositionThatHasLeftTheWindowReloads) {
    Open(50s);
    fixture_.Run("at-position 50; pause; paused");
    MoveWindowBy(4);
    EXPECT_EQ(controller_.MinimumTime(), 40s);
    EXPECT_FALSE(controller_.IsOutsideLeftEdge());
    // The controls already treat 10 s from the start of the window as its left edge.
    EXPECT_TRUE(fixture_.Controls->IsAtLeftEdge());
    MoveWindowBy(6);
    EXPECT_TRUE(controller_.IsOutsideLeftEdge());
    EXPECT_FALSE(fixture_.Controls->Line().IsEnabled);
    // The position 50 lies before the window's start at 60, so the button loads the stream again
    // instead of playing.
    fixture_.Controls->PlayPauseToggle.Raise({});
    EXPECT_EQ(fixture_.Run("opened"), "Ready"); // opened again
    EXPECT_FALSE(controller_.IsOutsideLeftEdge());
    EXPECT_FALSE(fixture_.Platform->Calls.contains("play"));
}

TEST_F(LiveTest, GoesLiveFromAPause) {
    Open(50s);
    fixture_.Run("at-position 50; pause; paused");
    fixture_.Controls->GoLive.Raise();
    EXPECT_EQ(
        fixture_.Platform->Calls.mid(fixture_.Platform->Calls.size() - 2), QStringList({"seek 100", "play"})
    );

    fixture_.Run("playing; pause; paused");
    // The window now starts at 300 s, far beyond the pause near 100 s, so a seek would not do.
    MoveWindowBy(30);
    ASSERT_TRUE(controller_.IsOutsideLeftEdge());
    fixture_.Controls->GoLive.Raise();
    EXPECT_EQ(fixture_.Run("opened"), "Ready");
    EXPECT_EQ(fixture_.Platform->Calls.filter("open").last(), "open"); // not where it was begun once
}

TEST_F(LiveTest, FollowsTheDatesOfTheStream) {
    Open(50s);
    MoveTo(50s);
    const DateTime noon = *DateTime::Parse(u"2024-01-01T12:00:00Z");
    MediaPlayerAdapter& player = *fixture_.Player;
    EXPECT_EQ(player.GetProgramDateTime(), noon + 50s);
    EXPECT_EQ(player.GetSeekableRangeEndProgramDateTime(), noon + 100s);
    EXPECT_EQ(player.GetLiveEdgeProgramDateTime(), noon + 120s);
    player.Seek(noon + 70s, SeekReason::Seek);
    EXPECT_EQ(player.Position(), 70s);
    player.Seek(noon - 1h, SeekReason::Seek); // before the window
    // A date before the window leads to 15 s after its start, not to the start itself.
    EXPECT_EQ(player.Position(), 15s);        // it moves on
}

TEST_F(LiveTest, ABroadcastThatEndsIsNoLongerLive) {
    Open(50s);
    // One more segment and the end mark turn the stream into a finished one.
    fixture_.Service->Files["live/v.m3u8"] = PlayerFixture::MakePlaylist(0, 13, true);
    fixture_.Run("wait 11");
    EXPECT_FALSE(controller_.IsLive());
    EXPECT_FALSE(fixture_.Controls->IsLive());
}
