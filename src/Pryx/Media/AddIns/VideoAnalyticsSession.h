#pragma once
// VideoAnalyticsSession: one viewing, as the video-analytics gateway hears of it. Events are gathered and
// posted together every 20 s and at the end:
//     {"customerKey": …, "sessionId": …, "sequence": 0, "content": {…}, "events": [{"type": "state", …}]}
// What does not arrive is lost: analytics never hold up a playback, nor pile up behind it.

#include "Platform/System/HttpClient.h"
#include "Pryx/Media/MediaPlayer.h"

namespace Pryx::Media::Conviva {

struct ContentInfo : RecordOf<ContentInfo> {
    QString AssetName;
    QString DefaultCdn;
    QString ViewerId;
    QString PlayerName;
    QString StreamUrl;
    bool IsLive = false;
    Dict<QString> Tags;

    RECORD(
        FIELD(AssetName, "assetName", OmitNull),
        FIELD(DefaultCdn, "defaultCdn", OmitNull),
        FIELD(ViewerId, "viewerId", OmitNull),
        FIELD(PlayerName, "playerName", OmitNull),
        FIELD(StreamUrl, "streamUrl", OmitNull),
        FIELD(IsLive, "isLive"),
        FIELD(Tags, "tags", OmitNull)
    )
};

ENUM(ErrorSeverity, Warning, Fatal)

struct Gateway {
    Ref<System::IHttpClient> Http;
    QUrl Url; // empty: nothing is sent
    QString CustomerKey;
};

class VideoAnalyticsSession : public Object {
public:
    VideoAnalyticsSession(Gateway gateway, const ContentInfo& content);
    ~VideoAnalyticsSession() override; // ends the viewing

    void UpdateContentInfo(const ContentInfo& content) { content_ = ToJson(content); }
    void AttachPlayer(const Ref<IMediaPlayer>& player); // its states are reported from then on
    void DetachPlayer() {
        player_ = {};
        states_ = {};
    }
    void ReportError(const QString& message, ErrorSeverity severity);
    void SetBitrate(int kilobitsPerSecond) { Add("bitrate", kilobitsPerSecond); }
    void SetSeekStart(TimeSpan target);
    void AdStart() { Add("adStart"); }
    void AdEnd() { Add("adEnd"); }

private:
    void Add(const char* type, Json value = {});
    void Send();
    void SendLater();

    Gateway gateway_;
    QString id_ = QUuid::createUuid().toString(QUuid::WithoutBraces);
    TimeSpan began_ = Clock::Elapsed();
    Json content_;
    std::vector<Json> events_; // not yet sent
    int sequence_ = 0;
    Connection states_;
    Weak<IMediaPlayer> player_;
    Timer heartbeat_;
};

} // namespace Pryx::Media::Conviva
