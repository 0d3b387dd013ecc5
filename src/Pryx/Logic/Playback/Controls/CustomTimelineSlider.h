#pragma once
// CustomTimelineSlider: the application's timeline. Its trick play has three speeds in each direction, which
// suit the length of the content, and says which one it has.

#include "Pryx/Media/Controls/TimelineSlider.h"

namespace Pryx::Logic {

class CustomTimelineSlider : public Pryx::Media::TimelineSlider {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(int, TrickPlayLevel, trickPlayLevel, 0)    // 1 to 3, negative in reverse; 0 without trick play
    PROPERTY(QString, CurrentTimeText, currentTimeText) // of the latest scrub

public:
    CustomTimelineSlider();

    void SetIsEnabled(const bool&) override {} // who is behind the window comes back by it

private:
    void ChooseSpeeds();
    void ShowSpeed(int speed);

    int mediumSeekSpeed_ = 0;
    int highestSeekSpeed_ = 0;
};

} // namespace Pryx::Logic
