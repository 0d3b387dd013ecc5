#pragma once
// SeekableSlider: a value that the player moves, and the viewer too. While the viewer holds it, by pointer,
// by key or by what a derived slider simulates, the player's reports have to wait.
//
// It draws nothing: its view passes on the pointer and the keys, and says how long the track is.

#include "Platform/Ui/Input.h"
#include "Platform/Ui/ViewModel.h"

#include <limits>

namespace Pryx::Media {

struct ValueRoutedEventArgs {
    double Value = 0;
    bool Canceled = false; // a handler refuses the scrub, or the new value
};

class SeekableSlider : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(Qt::Orientation, Orientation, orientation, Qt::Horizontal)
    PROPERTY(double, Minimum, minimum, 0)
    PROPERTY(double, Maximum, maximum, 100)
    PROPERTY(double, MaximumSeekableValue, maximumSeekableValue, std::numeric_limits<double>::quiet_NaN())
    PROPERTY(double, ActualValue, actualValue, 0) // the player's
    PROPERTY(double, SmallChange, smallChange, 1) // of one key press
    PROPERTY(bool, IsEnabled, isEnabled, true)
    PROPERTY(double, TrackLength, trackLength, 0) // as drawn, like the next
    PROPERTY(double, ThumbLength, thumbLength, 0)
    PROPERTY(double, AvailableLength, availableLength, 0)         // what the seekable part takes of the track
    Q_PROPERTY(double value READ Value NOTIFY valueChanged FINAL) // the viewer's while scrubbing
    Q_PROPERTY(bool isScrubbing READ IsScrubbing NOTIFY isScrubbingChanged FINAL)

public:
    Event<ValueRoutedEventArgs> Seeked; // outside a scrub
    Event<ValueRoutedEventArgs> ScrubbingStarted;
    Event<ValueRoutedEventArgs> Scrubbing;
    Event<ValueRoutedEventArgs> ScrubbingCompleted;

    double Value() const { return value_; }
    void SetValue(double value);
    bool IsScrubbing() const { return isPointerCaptured_ || isKeyCaptured_ || isSimulatingScrub_; }
    double StepFrequency() const; // of one pixel
    double CalculatedMaximumSeekableValue() const;

    // The pointer, along the track
    void PressPointer(double place);
    Q_INVOKABLE void pressPointer(double place) { PressPointer(place); }
    void MovePointer(double place);
    Q_INVOKABLE void movePointer(double place) { MovePointer(place); }
    void ReleasePointer();
    Q_INVOKABLE void releasePointer() { ReleasePointer(); }

    // False when the key is none of the slider's. The first press moves by one step; held, it glides.
    bool PressKey(Ui::Input::Direction direction);
    Q_INVOKABLE bool pressKey(Ui::Input::Direction direction) { return PressKey(direction); }
    void ReleaseKey(); // also when the slider loses focus with the key held
    Q_INVOKABLE void releaseKey() { ReleaseKey(); }

    void CancelScrub(); // lets go of whatever holds the value, without an event

    Q_SIGNAL void valueChanged();
    Q_SIGNAL void isScrubbingChanged();

protected:
    virtual void OnScrubbingStarted(ValueRoutedEventArgs& args) { RaiseQuietly(ScrubbingStarted, args); }
    virtual void OnScrubbing(ValueRoutedEventArgs& args) { RaiseQuietly(Scrubbing, args); }
    virtual void OnScrubbingCompleted(ValueRoutedEventArgs& args) { RaiseQuietly(ScrubbingCompleted, args); }
    virtual void OnPerceivedValueChanged(double /*value*/) {} // by the viewer or the player
    virtual void OnScrubCancelled() {}

    const bool& IsSimulatingScrub() const { return isSimulatingScrub_; }
    void OnSimulatedScrubbingStart();
    void OnSimulatedScrubbingCompleted(bool cancel); // back to where it began
    double Limited(double value) const;              // to what the viewer may reach

    void OnPropertyChanged(const QString& name) override;

private:
    void OnValueChanged(double before);
    void RaiseQuietly(const Event<ValueRoutedEventArgs>& event, ValueRoutedEventArgs& args);
    void PushValue(double value);
    std::optional<double> PositionAt(double place) const;
    bool IsOnThumb(double place) const;

    double value_ = 0;
    bool isPointerCaptured_ = false;
    bool isKeyCaptured_ = false;
    bool isSimulatingScrub_ = false;
    bool isPushing_ = false;      // the slider itself sets the value: nobody is asked
    bool isRaising_ = false;      // what handlers do to the value is nobody's news
    double grip_ = 0;             // from the pointer to the value, where the thumb was taken
    double valueBeforeScrub_ = 0; // a simulated one
    TimeSpan keyPressedAt_{};
    TimeSpan keyMovedAt_{};
};

// How far a held key has gone since its last repetition: across the whole track in half a minute, and three
// times as fast after two seconds.
double GlideOfHeldKey(double range, double smallChange, TimeSpan held, TimeSpan sinceLast);

} // namespace Pryx::Media
