#pragma once
// AdaptiveMediaHealthMonitorAddIn: fails a playback that shows no sign of recovering. It is for players that
// should give up early; without it, the engine goes on trying until the controller's time-outs.

#include "Platform/System/Connectivity.h"
#include "Pryx/Media/IMediaController.h"

#include <deque>

namespace Pryx::Media::AdaptiveMediaHealthMonitor {

struct AdaptiveDownloadResult {
    bool IsFailure = false;
    QUrl ResourceUri;
    int HttpStatusCode = 0; // 0 without an answer
    Caught ExtendedError;
    DateTime TimeStamp;
};

using DownloadHistory = std::deque<AdaptiveDownloadResult>; // the oldest first

ENUM(
    PlaybackInstabilityReason,
    BufferingTimeoutDetected,
    BufferingWithNoInternetDetected,
    ConsecutiveFailureDetected,
    SameResourceConsecutiveFailureDetected
)

struct AdaptiveMediaPlaybackInstabilityException : Failure, IMediaFailedException {
    using Reason = AdaptiveMediaHealthMonitor::PlaybackInstabilityReason;
    using History = AdaptiveMediaHealthMonitor::DownloadHistory;

    AdaptiveMediaPlaybackInstabilityException(
        QString message, QString errorDetails, bool hasInternetAccess, Reason reason, History history
    );

    QString GetErrorMessage() const override { return Message; }

    QString ErrorDetails;
    bool HasInternetAccess;
    Reason PlaybackInstabilityReason;
    History DownloadHistory;
};

struct HealthRules {
    bool IsBufferingTimeoutDetectionEnabled = true;
    bool IsBufferingWithNoInternetDetectionEnabled = true;
    bool IsConsecutiveFailureDetectionEnabled = true;
    bool IsSameResourceConsecutiveFailureDetectionEnabled = true;
    int ConsecutiveSameSegmentDownloadFailuresThreshold = 3;
    int ConsecutiveDownloadFailureThreshold = 20;
    List<QString> ExcludedResourceContentTypes;
};

class AdaptiveMediaHealthMonitorAddIn : public Object, public IMediaAddIns {
public:
    explicit AdaptiveMediaHealthMonitorAddIn(Ref<System::IConnectivity> connectivity, HealthRules rules = {})
        : connectivity_(std::move(connectivity)),
          rules_(std::move(rules)) {}

    void Initialize(IMediaController& controller) override;
    void Uninitialize() override;

private:
    bool IsBuffering() const;
    void OnDownloaded(const ResourceDownloadedEventArgs& download);
    void AnalyzeMediaHealth();
    DownloadHistory LatestFailures(int count, bool ofOneResource) const; // empty when there are fewer
    void Report(const QString& message, PlaybackInstabilityReason reason, const QString& details = "");

    Ref<System::IConnectivity> connectivity_;
    HealthRules rules_;
    IMediaController* controller_ = nullptr;
    std::vector<Connection> connections_;
    DownloadHistory history_; // of the open media
};

} // namespace Pryx::Media::AdaptiveMediaHealthMonitor
