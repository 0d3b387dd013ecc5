#pragma once
// TimelineSlider: the timeline of the player. Its values are seconds. To scrubbing it adds trick play, which
// moves the position by itself at a chosen speed, steps by key, thumbnails and markers.

#include "PositionedItem.h"
#include "Pryx/Media/TransportControls.h"
#include "SeekableSlider.h"

#include <QImage>

namespace Pryx::Media {

QT_WARNING_PUSH
QT_WARNING_DISABLE_CLANG("-Winconsistent-missing-override") // properties implement much of the interface
class TimelineSlider : public Pryx::Media::SeekableSlider, public Media::IMediaTimeline {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(double, DownloadProgress, downloadProgress, 0) // 0 to 1
    PROPERTY(int, TrickPlaySpeed, trickPlaySpeed, 1)
    PROPERTY(bool, IsInTrickPlay, isInTrickPlay, false)
    PROPERTY(QImage, Thumbnail, thumbnail)
    PROPERTY(QSizeF, ThumbnailSize, thumbnailSize)
    LIST(Pryx::Media::PositionedItem, Markers, markers)
    OBJECT(Pryx::Media::PositionedItem, ActiveScrubbingMarker, activeScrubbingMarker)

public:
    static constexpr int TrickPlayNonStopIndicator = 0; // a rate at which the position stands still

    TimelineSlider();

    TimeSpan StartTime() const override { return startTime_; }
    void SetStartTime(const TimeSpan& time) override;
    TimeSpan EndTime() const override { return endTime_; }
    void SetEndTime(const TimeSpan& time) override;
    TimeSpan MaximumTime() const override { return maximumTime_; }
    void SetMaximumTime(const TimeSpan& time) override;
    TimeSpan CurrentTime() const override { return currentTime_; }
    void SetCurrentTime(const TimeSpan& time) override { SetActualValue(ToSeconds(time)); }
    void SetIsEnabled(const bool& enabled) override { SeekableSlider::SetIsEnabled(enabled); }

    bool IsEndTimeRightEdge = true; // otherwise the track ends at the live edge

    bool IsScrubbing() const override { return SeekableSlider::IsScrubbing(); }
    const bool& IsSimulatingScrub() const override { return SeekableSlider::IsSimulatingScrub(); }
    void StartTrickPlay(Media::TrickPlayDirection direction) override;
    void EndTrickPlay(Media::TrickPlayEndedReason reason) override;

    bool TryManualScrub(TimeSpan step, Media::TrickPlayDirection direction) override;
    void EndManualScrub(bool cancel) override;

    void ClickMarker(Pryx::Media::PositionedItem* marker);
    Q_INVOKABLE void clickMarker(Pryx::Media::PositionedItem* marker) { ClickMarker(marker); }

protected:
    void OnScrubbingStarted(ValueRoutedEventArgs& args) override;
    void OnScrubbing(ValueRoutedEventArgs& args) override;
    void OnScrubbingCompleted(ValueRoutedEventArgs& args) override;
    void OnPerceivedValueChanged(double value) override;
    void OnScrubCancelled() override;
    void OnPropertyChanged(const QString& name) override;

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
