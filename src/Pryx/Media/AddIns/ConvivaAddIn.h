#pragma once
// ConvivaAddIn: reports the playbacks of one controller to video analytics. A session outlasts the change to
// another network, and ends with the media, with a failure and while the machine sleeps.

#include "Pryx/Media/IMediaController.h"
#include "VideoAnalyticsSession.h"

namespace Pryx::Media::Conviva {

// Only resources with this base are reported.
struct ConvivaEnabledMediaResource : MediaResource {
    Dict<QString> ConvivaTrackingInfo = Dict<QString>::Empty();
    bool IsLive = false;
};

class ConvivaAddIn : public Object, public IMediaAddIns {
public:
    // It stays passive unless the configuration enables it and has a customer key.
    ConvivaAddIn(
        Ref<Config::ConvivaConfiguration> config,
        Ref<System::IHttpClient> http,
        QString defaultViewerId,
        Dict<QString> initialConvivaTrackingInfo
    );

    void Initialize(IMediaController& controller) override;
    void Uninitialize() override;

    // Of the running session; absent without one. After changing it, call UpdateContentInfo.
    const Ref<Conviva::ContentInfo>& ContentInfo() const { return contentInfo_; }
    void UpdateContentInfo();                                                    // throws without a session
    void UpdateTrackingInformation(const ConvivaEnabledMediaResource& resource); // likewise

    void ReportError(const Caught& error, ErrorSeverity severity);
    void AdStart();
    void AdEnd();

private:
    void FollowController();
    void OnMediaLoading();
    void OnMediaError(const MediaErrorEventArgs& error);
    void TryResumeMonitoring();

    Ref<ConvivaEnabledMediaResource> Resource() const;
    void StartSession();
    void StopMonitoring();
    void Describe(const Dict<QString>& tags);
    void ReportBitrate();

    Ref<Config::ConvivaConfiguration> config_;
    Ref<System::IHttpClient> http_;
    QString defaultViewerId_;
    Dict<QString> initialTags_;

    IMediaController* controller_ = nullptr;
    std::vector<Connection> connections_;
    Ref<VideoAnalyticsSession> session_;
    Ref<Conviva::ContentInfo> contentInfo_;
    bool isCdnFallbackRequested_ = false;
    bool isMonitoringSuspended_ = false;
    bool isMediaControllerSuspended_ = false;
};

} // namespace Pryx::Media::Conviva
