#pragma once
// TimelineSlider: the timeline of the player. Its values are seconds. To scrubbing it adds trick play, which
// moves the position by itself at a chosen speed, steps by key, thumbnails and markers.

#include "PositionedItem.h"
#include "Pryx/Media/TransportControls.h"
#include "SeekableSlider.h"

#include <QImage>

namespace Pryx::Media {

struct MarkerClickedEventArgs {
    Ref<PositionedItem> Marker;
};

struct TrickPlaySpeedChangedEventArgs {
    int Speed = 1; // of normal; negative when it goes back
};

QT_WARNING_PUSH
QT_WARNING_DISABLE_CLANG("-Winconsistent-missing-override") // properties implement much of the interface
class TimelineSlider : public Pryx::Media::SeekableSlider, public Media::IMediaTimeline {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(double, DownloadProgress, downloadProgress, 0)
    PROPERTY(int, TrickPlaySpeed, trickPlaySpeed, 1)
    PROPERTY(bool, IsInTrickPlay, isInTrickPlay, false)
    PROPERTY(QImage, Thumbnail, thumbnail)
    PROPERTY(QSizeF, ThumbnailSize, thumbnailSize)
    LIST(Pryx::Media::PositionedItem, Markers, markers)
    OBJECT(Pryx::Media::PositionedItem, ActiveScrubbingMarker, activeScrubbingMarker)

public:
    static constexpr int TrickPlayNonStopIndicator = 0; // a rate at which the position stands still

    TimelineSlider();

    Event<> DurationChanged;
    Event<MarkerClickedEventArgs> MarkerClicked;
    Event<TrickPlaySpeedChangedEventArgs> TrickPlaySpeedChanged;

    TimeSpan StartTime() const { return startTime_; }
    void SetStartTime(const TimeSpan& time) override;
    TimeSpan EndTime() const { return endTime_; }
    void SetEndTime(const TimeSpan& time) override;
    TimeSpan MaximumTime() const { return maximumTime_; }
    void SetMaximumTime(const TimeSpan& time) override;
    TimeSpan Duration() const { return endTime_ - startTime_; }
    TimeSpan CurrentTime() const override { return currentTime_; }
    void SetCurrentTime(const TimeSpan& time) override { SetActualValue(ToSeconds(time)); }
    void SetIsEnabled(const bool& enabled) override { SeekableSlider::SetIsEnabled(enabled); }

    TimeSpan MaximumTimeBackoff{};  // the viewer gets no closer to the live edge
    bool IsEndTimeRightEdge = true; // otherwise the track ends at the live edge
    List<int> AllowedPlaybackRates{-128, -64, -32, -16, -8, -4, -2, 1, 2, 4, 8, 16, 32, 64, 128};

    bool IsScrubbing() const override { return SeekableSlider::IsScrubbing(); }
    const bool& IsSimulatingScrub() const override { return SeekableSlider::IsSimulatingScrub(); }
    void StartTrickPlay(Media::TrickPlayDirection direction) override;
    void EndTrickPlay(Media::TrickPlayEndedReason reason) override;

    // A step by key. False at the end of the track.
    bool TryManualScrub(TimeSpan step, Media::TrickPlayDirection direction);
    void EndManualScrub(bool cancel) override;

    void ClickMarker(Pryx::Media::PositionedItem* marker);
    Q_INVOKABLE void clickMarker(Pryx::Media::PositionedItem* marker) { ClickMarker(marker); }

protected:
    void OnScrubbingStarted(ValueRoutedEventArgs& args) override;
    void OnScrubbing(ValueRoutedEventArgs& args) override;
    void OnScrubbingCompleted(ValueRoutedEventArgs& args) override;
    void OnPerceivedValueChanged(double value) override;

private:
    std::optional<std::size_t> NextRate(Media::TrickPlayDirection direction) const;
    void MoveInTrickPlay();
    void AnnounceSpeed(int speed);
    void FollowMarkers(double value);

    TimeSpan startTime_{};
    TimeSpan endTime_{};
    TimeSpan maximumTime_{};
    TimeSpan currentTime_{};
    bool isScrubOpen_ = false;        // between ScrubStarted and ScrubCompleted
    std::optional<std::size_t> rate_; // of AllowedPlaybackRates
    Timer trickPlay_;
};
QT_WARNING_POP

} // namespace Pryx::Media
