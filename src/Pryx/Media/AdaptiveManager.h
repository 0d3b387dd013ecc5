#pragma once
// AdaptiveManager: opens the source of one resource, and knows while it plays what the viewer can reach: the
// seekable window, and whether playback is near the live edge, near the window's start, or has fallen out.

#include "MediaPlayer.h"
#include "Pryx/Config/MediaConfiguration.h"

namespace Pryx::Media {

struct CurrentTimeChangedEventArgs {
    TimeSpan Time{};
};

class AdaptiveManager : public Object {
public:
    AdaptiveManager(
        Ref<IMediaPlayer> mediaPlayer,
        const Config::MediaConfiguration& settings,
        Ref<System::IHttpClient> http
    );
    void Dispose(); // from then on it neither hears nor changes anything

    // Throws MediaSourceCreationFailureException.
    Task<Ref<MediaSourceResult>> CreateMediaSourceAsync(
        Ref<MediaResource> resource, CancellationToken cancellation
    );

    Event<CurrentTimeChangedEventArgs> CurrentTimeChanged;
    Event<> IsLiveChanged;
    Event<> IsInsideLiveThresholdChanged;
    Event<> IsInsideLeftEdgeThresholdChanged;
    Event<> IsOutsideLeftEdgeChanged;
    Event<> BitrateChanged;
    Event<> SeekableRangeChanged;

    bool IsLive() const { return isLive_; }
    bool IsInsideLiveThreshold() const { return isInsideLiveThreshold_; }
    bool IsInsideLeftEdgeThreshold() const { return isInsideLeftEdgeThreshold_; }
    bool IsOutsideLeftEdge() const { return isOutsideLeftEdge_; }

    TimeSpan StartupPosition{};
    std::optional<Streaming::Slot> Earlier; // see AdaptiveSource
    std::optional<Streaming::Slot> NewestSlot() const {
        return source_ ? source_->NewestSlot() : std::nullopt;
    }
    TimeSpan MinimumTime{};
    TimeSpan MaximumTime() const { return maximumTime_; }
    TimeSpan MaximumPerceivableTime() const { return maximumPerceivableTime_; } // the live edge itself
    TimeSpan CurrentTime() const { return currentTime_; }

    quint32 Bitrate() const; // bits per second of what is shown; 0 for plain files
    void SetBitrateLimits(std::optional<quint32> minimum, std::optional<quint32> maximum);

    void Skip(TimeSpan delta);
    void SeekToLive();

private:
    void OnMediaOpened();
    void OnMediaClosed();
    void OnPositionChanged();
    void OnSeekableRangeChanged();
    void UpdateWindow();
    void UpdateFlags();
    void Set(bool& flag, bool value, const Event<>& changed);
    Ref<Streaming::AdaptiveSource> OpenSource() const; // absent for plain files
    TimeSpan Clamp(TimeSpan position) const;

    Ref<IMediaPlayer> mediaPlayer_;
    Ref<System::IHttpClient> http_;
    std::optional<quint32> initialTargetBitrate_;
    std::optional<TimeSpan> desiredLiveOffset_;
    TimeSpan insideLiveThreshold_;
    TimeSpan outsideLiveThreshold_;
    TimeSpan leftEdgeThreshold_;
    TimeSpan outsideLeftEdgeThreshold_;

    std::vector<Connection> connections_; // to the player
    Connection positions_;                // while something is open
    Connection ranges_;                   // while it is live
    Ref<Streaming::AdaptiveSource> source_;
    std::optional<quint32> minimumBitrate_;
    std::optional<quint32> maximumBitrate_;
    quint32 bitrate_ = 0;
    bool isOpen_ = false;
    bool isLive_ = false;
    bool isInsideLiveThreshold_ = false;
    bool isInsideLeftEdgeThreshold_ = false;
    bool isOutsideLeftEdge_ = false;
    TimeSpan maximumTime_{};
    TimeSpan maximumPerceivableTime_{};
    TimeSpan currentTime_{};
};

} // namespace Pryx::Media
