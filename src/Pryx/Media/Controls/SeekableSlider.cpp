/*
 * Settles who moves a single value, the player or the viewer. The player's reports arrive as
 * ActualValue and are pushed in while nobody scrubs. Pointer, keys and simulated scrubs go through
 * SetValue, which raises Scrubbing during a scrub and Seeked outside one, and takes the value back
 * when a handler cancels. Two flags keep this from going in circles: one marks values that the
 * slider sets itself, the other marks the time in which handlers run.
 */
#include "SeekableSlider.h"

#include <cmath>
#include <QScopedValueRollback>

namespace Pryx::Media {

// With a range of 3600 and a small change of 10 the speed is 120 a second, so a repetition after
// 50 ms moves by 6, and by 18 once the key has been held for over two seconds. On a range of 60
// the small change wins, with 10 a second.
double GlideOfHeldKey(double range, double smallChange, TimeSpan held, TimeSpan sinceLast) {
    constexpr double CrossingSeconds = 30;
    constexpr TimeSpan FastAfter = 2s;
    const double speed = std::max(smallChange, range / CrossingSeconds);
    return speed * ToSeconds(sinceLast) * (held > FastAfter ? 3 : 1);
}

// ---- The value

double SeekableSlider::CalculatedMaximumSeekableValue() const {
    // NaN, the default, means that no limit is set.
    return std::isnan(MaximumSeekableValue()) ? Maximum() : MaximumSeekableValue();
}

double SeekableSlider::Limited(double value) const {
    const double end = std::min(Maximum(), CalculatedMaximumSeekableValue());
    // The inner max keeps the upper bound from falling below the lower one, for which std::clamp
    // is undefined, for instance when the seekable end still lies before Minimum.
    return std::clamp(value, Minimum(), std::max(Minimum(), end));
}

void SeekableSlider::SetValue(double value) {
    const double inRange = std::clamp(value, Minimum(), std::max(Minimum(), Maximum()));
    const double before = std::exchange(value_, inRange);
    if (inRange == before)
        return;
    Q_EMIT valueChanged();
    OnValueChanged(before);
}

void SeekableSlider::OnValueChanged(double before) {
    // A handler that sets the value during an event changes it and the view hears of it, but no
    // further event follows; otherwise the two would call each other without end.
    if (isRaising_)
        return;
    // Listeners hear of no place beyond the seekable end, though the value may lie there: with a
    // limit of 80, a value of 90 is kept and reported as 80.
    ValueRoutedEventArgs args{std::min(value_, CalculatedMaximumSeekableValue())};
    if (!isPushing_ && IsEnabled()) {
        if (IsScrubbing())
            OnScrubbing(args);
        else
            RaiseQuietly(Seeked, args);
        if (args.Canceled) {
            // Going back runs through here once more as a push, which reports the old value as the
            // perceived one. The return then keeps the refused value from being reported after it.
            PushValue(before);
            return;
        }
    }
    OnPerceivedValueChanged(args.Value);
}

void SeekableSlider::PushValue(double value) {
    const QScopedValueRollback pushing(isPushing_, true);
    SetValue(value);
}

void SeekableSlider::RaiseQuietly(const Event<ValueRoutedEventArgs>& event, ValueRoutedEventArgs& args) {
    const QScopedValueRollback raising(isRaising_, true);
    event.Raise(args);
}

void SeekableSlider::OnPropertyChanged(const QString& name) {
    if (name == ActualValueProperty) {
        // A report that comes during a scrub is dropped, not kept for later; the value follows the
        // player again with the next change of ActualValue.
        if (!IsScrubbing() && !isPushing_)
            PushValue(ActualValue());
        return;
    }
    // Setting the same value again clamps it to the new bounds, without asking the viewer's
    // handlers.
    if (name == MinimumProperty || name == MaximumProperty)
        PushValue(value_);
    const bool isVertical = Orientation() == Qt::Vertical;
    const double range = Maximum() - Minimum();
    double available = isVertical ? 0 : TrackLength();
    if (TrackLength() > 0 && range > 0) {
        const double share = (CalculatedMaximumSeekableValue() - Minimum()) / range;
        // The thumb travels the track less its own length, so its length is added back to reach
        // its far edge: half of the range on a track of 210 with a thumb of 10 gives 0.5 * 200 +
        // 10 = 110.
        const double length = share * (TrackLength() - ThumbLength()) + ThumbLength();
        available = std::clamp(length, 0.0, TrackLength());
    }
    SetAvailableLength(available);
}

// ---- The pointer

double SeekableSlider::StepFrequency() const {
    return TrackLength() > 0 ? (Maximum() - Minimum()) / TrackLength() : 0;
}

std::optional<double> SeekableSlider::PositionAt(double place) const {
    const double track = TrackLength() - ThumbLength();
    if (track <= 0)
        return {};
    // The place is taken as the middle of the thumb: on a track of 210 with a thumb of 10, place
    // 105 is 100 of 200 along, half of the range. A vertical track counts from the bottom, while
    // places count from the top.
    const double along = std::clamp(place - ThumbLength() / 2, 0.0, track);
    const double fromStart = Orientation() == Qt::Vertical ? track - along : along;
    return Minimum() + (Maximum() - Minimum()) * fromStart / track;
}

bool SeekableSlider::IsOnThumb(double place) const {
    const double range = Maximum() - Minimum();
    const double track = TrackLength() - ThumbLength();
    if (range <= 0)
        return false;
    const double fromStart = (value_ - Minimum()) / range * track;
    const double start = Orientation() == Qt::Vertical ? track - fromStart : fromStart;
    return place > start && place < start + ThumbLength();
}

void SeekableSlider::PressPointer(double place) {
    const auto position = PositionAt(place);
    if (!position || !IsEnabled())
        return;
    // Taken off its middle, the thumb keeps that distance to the pointer and does not jump at the
    // press. Pressed elsewhere on the track, it comes to the pointer.
    grip_ = IsOnThumb(place) ? value_ - *position : 0;
    // Has to be set before the start is announced and the value moves, or the first move would
    // count as a seek outside a scrub.
    isPointerCaptured_ = true;
    Q_EMIT isScrubbingChanged();
    ValueRoutedEventArgs args{Limited(*position + grip_)};
    OnScrubbingStarted(args);
    if (!args.Canceled) {
        SetValue(args.Value);
        return;
    }
    isPointerCaptured_ = false;
    Q_EMIT isScrubbingChanged();
}

void SeekableSlider::MovePointer(double place) {
    if (const auto position = PositionAt(place); position && isPointerCaptured_)
        SetValue(Limited(*position + grip_));
}

void SeekableSlider::ReleasePointer() {
    if (!std::exchange(isPointerCaptured_, false))
        return;
    ValueRoutedEventArgs args{value_};
    OnScrubbingCompleted(args);
    Q_EMIT isScrubbingChanged();
}

// ---- Keys

bool SeekableSlider::PressKey(Ui::Direction direction) {
    const bool isVertical = Orientation() == Qt::Vertical;
    const bool isForward = direction == (isVertical ? Ui::Direction::Up : Ui::Direction::Right);
    const bool isBack = direction == (isVertical ? Ui::Direction::Down : Ui::Direction::Left);
    if ((!isForward && !isBack) || !IsEnabled())
        return false;
    const TimeSpan now = Clock::Elapsed();
    // At least one pixel, so that a press can be seen: a range of 3600 on 360 pixels makes the
    // step 10 even if the small change is 1.
    double step = std::max(SmallChange(), StepFrequency());
    if (std::exchange(isKeyCaptured_, true)) {
        step = GlideOfHeldKey(Maximum() - Minimum(), SmallChange(), now - keyPressedAt_, now - keyMovedAt_);
    } else {
        keyPressedAt_ = now;
        Q_EMIT isScrubbingChanged();
        ValueRoutedEventArgs args{value_};
        OnScrubbingStarted(args);
    }
    keyMovedAt_ = now;
    SetValue(Limited(value_ + (isForward ? step : -step)));
    return true;
}

void SeekableSlider::ReleaseKey() {
    if (!std::exchange(isKeyCaptured_, false))
        return;
    ValueRoutedEventArgs args{value_};
    OnScrubbingCompleted(args);
    Q_EMIT isScrubbingChanged();
}

void SeekableSlider::CancelScrub() {
    // The value stays where the scrub has taken it. Derived classes learn of the end through
    // OnScrubCancelled, as no completion is raised.
    for (bool* holder : {&isPointerCaptured_, &isKeyCaptured_, &isSimulatingScrub_}) {
        if (!std::exchange(*holder, false))
            continue;
        OnScrubCancelled();
        Q_EMIT isScrubbingChanged();
        return;
    }
}

// ---- Simulated scrubs

void SeekableSlider::OnSimulatedScrubbingStart() {
    // A second start must not overwrite the value to which a cancel returns.
    if (std::exchange(isSimulatingScrub_, true))
        return;
    valueBeforeScrub_ = value_;
    Q_EMIT isScrubbingChanged();
    ValueRoutedEventArgs args{value_};
    OnScrubbingStarted(args);
}

void SeekableSlider::OnSimulatedScrubbingCompleted(bool cancel) {
    isSimulatingScrub_ = false;
    if (cancel)
        SetValue(valueBeforeScrub_);
    // Here Canceled is news for the handlers, that the scrub was called off, and not a question to
    // them.
    ValueRoutedEventArgs args{value_, cancel};
    OnScrubbingCompleted(args);
    Q_EMIT isScrubbingChanged();
}

} // namespace Pryx::Media

#include "moc_SeekableSlider.cpp"
