#include "CustomTimelineSlider.h"

#include "Narration.h"
#include "Pryx/Core/Logger.h"
#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/DisplayFormatter.h"

namespace Pryx::Logic {

using namespace Narration;

namespace {
constexpr int DefaultPlaybackSpeed = 1;
constexpr int MinSpeed = 6;
constexpr int MaxMediumSpeedReached = 200;
constexpr int MaxSpeed = 360;
} // namespace

CustomTimelineSlider::CustomTimelineSlider() {
    DurationChanged.Connect(this, [this] { ChooseSpeeds(); });
    TrickPlaySpeedChanged.Connect(this, [this](Pryx::Media::TrickPlaySpeedChangedEventArgs& e) {
        ShowSpeed(e.Speed);
    });
    const auto showTime = [this] {
        if (IsScrubbing())
            SetCurrentTimeText(DisplayFormatter::GetMediaTimelineText(CurrentTime()));
    };
    ScrubStarted.Connect(this, showTime);
    CurrentTimeChanged.Connect(this, showTime);
}

void CustomTimelineSlider::ChooseSpeeds() {
    const auto percent = [seconds = ToSeconds(Duration())](double share) {
        return int(share / 100 * seconds);
    };
    int medium = percent(2);
    int highest = std::min(percent(8), MaxSpeed);
    if (medium <= MinSpeed) {
        medium = percent(20);
        highest = percent(40);
    } else if (medium > MaxSpeed) {
        medium = MaxMediumSpeedReached;
    }
    AllowedPlaybackRates = {-highest, -medium, -MinSpeed, MinSpeed, medium, highest};
    if (medium == mediumSeekSpeed_ && highest == highestSeekSpeed_) // a live stream grows all the time
        return;
    mediumSeekSpeed_ = medium;
    highestSeekSpeed_ = highest;
    Core::Logger::Current()->Log(
        "Trick Play Speeds",
        "Application",
        Core::LogLevel::Information,
        Dict<Foundation::Value>{{"Low", MinSpeed}, {"Medium", medium}, {"High", highest}}
    );
}

void CustomTimelineSlider::ShowSpeed(int speed) {
    if (speed == DefaultPlaybackSpeed) {
        SetTrickPlayLevel(0);
        return;
    }
    const int speeds[]{MinSpeed, mediumSeekSpeed_, highestSeekSpeed_};
    const auto found = std::ranges::find(speeds, std::abs(speed));
    if (found == std::end(speeds)) {
        const QString warning = QString("Invalid trick play speed %1").arg(speed);
        Core::Logger::Current()->Log(warning, "DevAlert", Core::LogLevel::Warning);
        return;
    }
    const int level = int(found - speeds) + 1;
    SetTrickPlayLevel(speed > 0 ? level : -level);
    const QString key =
        QString(speed > 0 ? "videoplayer_fastforward_x%1" : "videoplayer_rewind_x%1").arg(level);
    Narrate(Spoken().GetResource(key), {{"time", CurrentTime()}});
}

} // namespace Pryx::Logic

#include "moc_CustomTimelineSlider.cpp"
