/*
 * Lets the slider speak in times, and adds markers, trick play and steps by key. Start, end and
 * maximum time become the bounds in seconds, and the base's scrub events are passed on as events
 * with times. Trick play and key steps run as simulated scrubs, so the player's reports wait while
 * they move the value. Trick play picks its speed from AllowedPlaybackRates, which has to be in
 * ascending order, and moves by a timer that is set anew after each step until an end is reached
 * or EndTrickPlay is called.
 */
#include "TimelineSlider.h"

#include <cmath>

namespace Pryx::Media {

using Media::TrickPlayDirection;
using Media::TrickPlayEndedReason;

namespace {
constexpr int DefaultPlaybackSpeed = 1;
// Serves both as the pause between two moves and as the factor of their size, so another value
// changes how smooth the search looks, not how fast it goes.
constexpr TimeSpan TrickPlayDelay = 100ms;
constexpr double StepSeconds = 10; // of a key press

std::optional<std::size_t> Find(const List<int>& rates, int rate) {
    const auto found = std::ranges::find(rates, rate);
    return found == rates.end() ? std::nullopt : std::optional(std::size_t(found - rates.begin()));
}
} // namespace

TimelineSlider::TimelineSlider() {
    // The base begins with 100, which would pass for a film of 100 seconds; until the times are
    // known the range is empty.
    SetMaximum(0);
    SetSmallChange(StepSeconds);
    ScrubbingStarted.Connect(this, [this](ValueRoutedEventArgs& e) {
        // A pointer press during trick play, for example, is refused and raises no second
        // ScrubStarted. The flag has to be read before the next line sets it.
        e.Canceled = isScrubOpen_; // one at a time
        if (!std::exchange(isScrubOpen_, true))
            ScrubStarted.Raise({FromSeconds(e.Value)});
    });
    Scrubbing.Connect(this, [this](ValueRoutedEventArgs& e) { Scrub.Raise({FromSeconds(e.Value)}); });
    ScrubbingCompleted.Connect(this, [this](ValueRoutedEventArgs& e) {
        ScrubCompleted.Raise({FromSeconds(e.Value), e.Canceled});
        isScrubOpen_ = false;
    });
}

// ---- Times

void TimelineSlider::SetStartTime(const TimeSpan& time) {
    if (std::exchange(startTime_, time) == time)
        return;
    // The bound moves before the event, so its handlers already find the new range.
    SetMinimum(ToSeconds(time));
    DurationChanged.Raise();
}

void TimelineSlider::SetEndTime(const TimeSpan& time) {
    if (std::exchange(endTime_, time) == time)
        return;
    // Either the end time or the maximum time gives the right edge. The flag is looked at when a
    // time is set, here and in SetMaximumTime.
    if (IsEndTimeRightEdge)
        SetMaximum(ToSeconds(time));
    DurationChanged.Raise();
}

void TimelineSlider::SetMaximumTime(const TimeSpan& time) {
    if (std::exchange(maximumTime_, time) == time)
        return;
    if (!IsEndTimeRightEdge)
        SetMaximum(ToSeconds(time));
    // Keeps the viewer a little short of the maximum time: with 100 seconds and a backoff of 10,
    // the seekable part ends at 90.
    SetMaximumSeekableValue(ToSeconds(time - MaximumTimeBackoff));
}

void TimelineSlider::OnPerceivedValueChanged(double value) {
    // A value that is no number, or too large for a TimeSpan, would not survive the conversion;
    // the current time then stays as it was.
    if (!std::isfinite(value) || std::abs(value) >= std::floor(ToSeconds(TimeSpan::max())))
        return;
    currentTime_ = FromSeconds(value);
    CurrentTimeChanged.Raise();
}

// ---- Scrubs and markers

void TimelineSlider::OnScrubbingStarted(ValueRoutedEventArgs& args) {
    // The base goes first because its handlers may refuse the scrub or change the value, and the
    // marker has to follow what they decided.
    SeekableSlider::OnScrubbingStarted(args);
    if (!args.Canceled)
        FollowMarkers(args.Value);
}

void TimelineSlider::OnScrubbing(ValueRoutedEventArgs& args) {
    SeekableSlider::OnScrubbing(args);
    if (!args.Canceled)
        FollowMarkers(args.Value);
}

void TimelineSlider::OnScrubbingCompleted(ValueRoutedEventArgs& args) {
    SeekableSlider::OnScrubbingCompleted(args);
    if (!args.Canceled)
        SetActiveScrubbingMarker({});
}

void TimelineSlider::OnScrubCancelled() {
    // A cancelled scrub raises no completion, which would otherwise clear this; left set, it would
    // have later scrubs refused.
    isScrubOpen_ = false;
}

void TimelineSlider::OnPropertyChanged(const QString& name) {
    SeekableSlider::OnPropertyChanged(name);
    if (name == ActiveScrubbingMarkerProperty)
        ActiveScrubbingMarkerChanged.Raise();
}

void TimelineSlider::FollowMarkers(double value) {
    const double range = Maximum() - Minimum();
    SetActiveScrubbingMarker(FindItemAt(*Markers(), value, range > 0 ? AvailableLength() / range : 0));
}

void TimelineSlider::ClickMarker(PositionedItem* marker) {
    MarkerClicked.Raise({Ref(marker)});
}

// ---- Trick play

// Absent where no faster rate is left, or none at all in that direction.
std::optional<std::size_t> TimelineSlider::NextRate(TrickPlayDirection direction) const {
    const auto& rates = AllowedPlaybackRates;
    const bool isForward = direction == TrickPlayDirection::Forward;
    // Without a rate in use the search sets out from normal speed. With rates -8, -2, 1, 2, 8 that
    // is index 2, so forward gives 2 and backward gives -2; from 8 there is no further step
    // forward.
    auto current = rate_ ? rate_ : Find(rates, DefaultPlaybackSpeed);
    if (!current)
        current = Find(rates, TrickPlayNonStopIndicator);
    if (current && isForward)
        return *current + 1 < rates.size() ? std::optional(*current + 1) : std::nullopt;
    if (current)
        return *current > 0 ? std::optional(*current - 1) : std::nullopt;
    // Neither normal speed nor standing still is in the list: it begins with the slowest of the direction.
    const auto faster = std::ranges::find_if(rates, [](int rate) { return rate > DefaultPlaybackSpeed; });
    // With rates -4, -2, 2, 4 this is index 2: forward begins with 2, and backward with the one
    // before it, -2.
    const auto firstForward = std::size_t(faster - rates.begin());
    if (isForward)
        return firstForward < rates.size() ? std::optional(firstForward) : std::nullopt;
    return firstForward > 0 ? std::optional(firstForward - 1) : std::nullopt;
}

void TimelineSlider::StartTrickPlay(TrickPlayDirection direction) {
    const bool isAtEnd =
        direction == TrickPlayDirection::Forward ? Value() >= Maximum() : Value() <= Minimum();
    const auto next = NextRate(direction);
    // At the fastest rate a further call changes nothing, and the search goes on as it was.
    if (!IsEnabled() || isAtEnd || !next)
        return;
    rate_ = next;
    const int speed = AllowedPlaybackRates[*next];
    const bool isNew = !IsInTrickPlay();
    if (isNew) {
        // Set before the scrub starts, so that a handler of the start can already end the trick
        // play.
        SetIsInTrickPlay(true);
        OnSimulatedScrubbingStart();
        TrickPlayStarted.Raise();
    }
    if (!IsInTrickPlay()) // a handler has ended it
        return;
    // Slowing down has come back to normal speed, as from 2 by one step backward, and that is no
    // search any more.
    if (speed == DefaultPlaybackSpeed) {
        EndTrickPlay(TrickPlayEndedReason::LimitReached);
        return;
    }
    AnnounceSpeed(speed);
    // Only a new search needs its first move. One already under way has its timer, and the next
    // move reads the new speed.
    if (isNew && IsInTrickPlay())
        MoveInTrickPlay();
}

void TimelineSlider::AnnounceSpeed(int speed) {
    SetTrickPlaySpeed(speed);
    TrickPlaySpeedChanged.Raise({speed});
}

void TimelineSlider::MoveInTrickPlay() {
    // At speed 8 each move is 8 * 0.1 = 0.8 seconds of film.
    const double target = Value() + TrickPlaySpeed() * ToSeconds(TrickPlayDelay);
    const double end =
        TrickPlaySpeed() < 0 ? Minimum() : std::min(Maximum(), CalculatedMaximumSeekableValue());
    const bool isAtEnd = TrickPlaySpeed() < 0 ? target <= end : target >= end;
    SetValue(isAtEnd ? end : target);
    // Setting the value runs handlers, and one of them may have ended the search; going on would
    // set a timer for a search that is over.
    if (!IsInTrickPlay())
        return;
    if (isAtEnd)
        EndTrickPlay(TrickPlayEndedReason::LimitReached);
    else
        trickPlay_ = Timer(TrickPlayDelay, [this] { MoveInTrickPlay(); });
}

void TimelineSlider::EndTrickPlay(TrickPlayEndedReason reason) {
    if (!IsInTrickPlay())
        return;
    trickPlay_ = {};
    rate_.reset();
    AnnounceSpeed(DefaultPlaybackSpeed);
    // At the end of the film the search has only run out. It waits there, as after steps by key, for the
    // viewer to take that place or to go back.
    const bool isAtEnd = Value() >= Limited(Maximum());
    if (reason != TrickPlayEndedReason::LimitReached || !isAtEnd)
        OnSimulatedScrubbingCompleted(reason == TrickPlayEndedReason::Closed);
    SetIsInTrickPlay(false);
    TrickPlayEnded.Raise({reason});
}

// ---- Steps by key

bool TimelineSlider::TryManualScrub(TimeSpan step, TrickPlayDirection direction) {
    const bool isForward = direction == TrickPlayDirection::Forward;
    // At the edge nothing is begun, so a false answer leaves no new scrub to be ended.
    if (isForward ? Value() >= Maximum() : Value() <= Minimum())
        return false;
    // Further steps carry on the scrub in hand, so a cancel goes back to before the first of them.
    if (!IsScrubbing())
        OnSimulatedScrubbingStart();
    SetValue(Limited(Value() + ToSeconds(isForward ? step : -step)));
    return true;
}

// The steps leave their scrub open, and the player's reports wait until the caller ends it here.
// With cancel the value returns to where the scrub began.
void TimelineSlider::EndManualScrub(bool cancel) {
    OnSimulatedScrubbingCompleted(cancel);
}

} // namespace Pryx::Media

#include "moc_TimelineSlider.cpp"
