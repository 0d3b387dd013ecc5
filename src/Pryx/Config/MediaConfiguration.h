#pragma once
// The player, and what is reported about one playback.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Config {

struct ConvivaStreamUrlConfiguration : RecordOf<ConvivaStreamUrlConfiguration> {
    bool IsEnabled = true;
    QString StreamUrlFormat = "{0}://{1}-{2}.{3}-{4}.{5}";
    QString VideoCodecH265 = "h.265";
    QString VideoCodecH264 = "h.264";
    QString VideoRangeSdr = "sdr";
    QString VideoRangeHdr10 = "hdr10";
    QString VideoRangeDolbyVision = "dolby-vision";
    QString AudioCodecAac = "aac";
    QString AudioCodecEac3 = "eac3";
    QString AudioChannelTwo = "2";
    QString AudioChannelDolby51 = "6";
    QString AudioChannelDolbyAtmos = "JOC";
    QString HevcSubType = "HEVC";

    RECORD(
        FIELD(IsEnabled, "isEnabled", SkipNull),
        FIELD(StreamUrlFormat, "streamUrlFormat", SkipNull),
        FIELD(VideoCodecH265, "videoCodecH265", SkipNull),
        FIELD(VideoCodecH264, "videoCodecH264", SkipNull),
        FIELD(VideoRangeSdr, "videoRangeSdr", SkipNull),
        FIELD(VideoRangeHdr10, "videoRangeHdr10", SkipNull),
        FIELD(VideoRangeDolbyVision, "videoRangeDolbyVision", SkipNull),
        FIELD(AudioCodecAac, "audioCodecAac", SkipNull),
        FIELD(AudioCodecEac3, "audioCodecEac3", SkipNull),
        FIELD(AudioChannelTwo, "audioChannelTwo", SkipNull),
        FIELD(AudioChannelDolby51, "audioChannelDolby51", SkipNull),
        FIELD(AudioChannelDolbyAtmos, "audioChannelDolbyAtmos", SkipNull),
        FIELD(HevcSubType, "hevcSubType", SkipNull)
    )
};

struct ConvivaPlaybackIntentConfiguration : RecordOf<ConvivaPlaybackIntentConfiguration> {
    QString AutoPlay = "autoplay";
    QString AutoAdvance = "auto-advance";
    QString UserAction = "user-action";
    QString UserAdvance = "user-advance";
    QString FeedSwitch = "feed-switch";

    RECORD(
        FIELD(AutoPlay, "autoPlay", SkipNull),
        FIELD(AutoAdvance, "autoAdvance", SkipNull),
        FIELD(UserAction, "userAction", SkipNull),
        FIELD(UserAdvance, "userAdvance", SkipNull),
        FIELD(FeedSwitch, "feedSwitch", SkipNull)
    )
};

struct ConvivaCustomTagDefinitionsConfiguration : RecordOf<ConvivaCustomTagDefinitionsConfiguration> {
    QString AssetName = "assetName";
    QString PlaybackIntent = "startType";
    QString ContentDuration = "contentDuration";
    QString ApplicationLanguage = "countryCode";
    QString AudioLanguage = "language";
    QString PlaylistSessionId = "playlistSessionId";
    QString SeasonNumber = "seasonNumber";
    QString Title = "title";
    QString EpisodeNumber = "episodeNumber";
    QString ProgramType = "programType";
    QString Genre = "genre";
    QString Franchise = "franchise";
    QString Fguid = "fguid";
    QString DeviceId = "deviceId";
    QString AccountId = "accountId";
    QString ProfileId = "profileId";
    QString SessionId = "sessionId";
    QString AppVersion = "appVersion";
    QString AppConfigVersion = "appConfigVersion";
    QString PlayerVersion = "playerVersion";
    QString BandwidthConstraint = "bandwidthConstraint";
    QString ResolutionConstraint = "resolutionConstraint";
    QString LocalBandwidthConstraintType = "localBandwidthConstraintType";
    QString LocalBandwidthConstraintValue = "localBandwidthConstraintValue";
    QString ResolutionConstraintValue = "resolutionConstraintValue";
    QString Tandro = "tandro";
    QString ScreenResolution = "screenResolution";
    QString ConvivaEncodedFrameRate = "encodedFrameRate";
    QString TandroGroupId = "tandroGroupId";
    QString StreamType = "streamType";

    RECORD(
        FIELD(AssetName, "assetName", SkipNull),
        FIELD(PlaybackIntent, "playbackIntent", SkipNull),
        FIELD(ContentDuration, "contentDuration", SkipNull),
        FIELD(ApplicationLanguage, "applicationLanguage", SkipNull),
        FIELD(AudioLanguage, "audioLanguage", SkipNull),
        FIELD(PlaylistSessionId, "playlistSessionId", SkipNull),
        FIELD(SeasonNumber, "seasonNumber", SkipNull),
        FIELD(Title, "title", SkipNull),
        FIELD(EpisodeNumber, "episodeNumber", SkipNull),
        FIELD(ProgramType, "programType", SkipNull),
        FIELD(Genre, "genre", SkipNull),
        FIELD(Franchise, "franchise", SkipNull),
        FIELD(Fguid, "fguid", SkipNull),
        FIELD(DeviceId, "deviceId", SkipNull),
        FIELD(AccountId, "accountId", SkipNull),
        FIELD(ProfileId, "profileId", SkipNull),
        FIELD(SessionId, "sessionId", SkipNull),
        FIELD(AppVersion, "appVersion", SkipNull),
        FIELD(AppConfigVersion, "appConfigVersion", SkipNull),
        FIELD(PlayerVersion, "playerVersion", SkipNull),
        FIELD(BandwidthConstraint, "bandwidthConstraint", SkipNull),
        FIELD(ResolutionConstraint, "resolutionConstraint", SkipNull),
        FIELD(LocalBandwidthConstraintType, "localBandwidthConstraintType", SkipNull),
        FIELD(LocalBandwidthConstraintValue, "localBandwidthConstraintValue", SkipNull),
        FIELD(ResolutionConstraintValue, "resolutionConstraintValue", SkipNull),
        FIELD(Tandro, "tandro", SkipNull),
        FIELD(ScreenResolution, "screenResolution", SkipNull),
        FIELD(ConvivaEncodedFrameRate, "encodedFrameRate", SkipNull),
        FIELD(TandroGroupId, "tandroGroupId", SkipNull),
        FIELD(StreamType, "streamType", SkipNull)
    )
};

struct ConvivaConfiguration : RecordOf<ConvivaConfiguration> {
    QString CustomerKey;
    QString GatewayUrl;
    bool IsEnabled = false;
    QString PlayerName = "Quillon+ UWPMediaPlayer";
    bool StartSessionOnInitialize = true;
    Ref<ConvivaStreamUrlConfiguration> StreamUrlConfiguration = New<ConvivaStreamUrlConfiguration>();
    Dict<QString> CustomTags;
    Ref<ConvivaCustomTagDefinitionsConfiguration> CustomTagDefinitions =
        New<ConvivaCustomTagDefinitionsConfiguration>();
    Ref<ConvivaPlaybackIntentConfiguration> PlaybackIntent = New<ConvivaPlaybackIntentConfiguration>();

    RECORD(
        FIELD(CustomerKey, "customerKey", SkipNull | Secret),
        FIELD(GatewayUrl, "gatewayUrl", SkipNull),
        FIELD(IsEnabled, "isEnabled"),
        FIELD(PlayerName, "playerName", SkipNull),
        FIELD(StartSessionOnInitialize, "startSessionOnInitialize", SkipNull),
        FIELD(StreamUrlConfiguration, "streamUrlConfiguration", SkipNull),
        FIELD(CustomTags, "customTags", SkipNull),
        FIELD(CustomTagDefinitions, "customTagDefinitions"),
        FIELD(PlaybackIntent, "playbackIntent")
    )
};

struct QosConfiguration : RecordOf<QosConfiguration> {
    bool IsEnabled = true;
    QString XboxSeriesX = "xbox_series_x";
    QString XboxSeriesS = "xbox_series_s";
    QString XboxOne = "xbox_one";
    QString WindowsDesktop = "windows_desktop";

    RECORD(
        FIELD(IsEnabled, "isEnabled", SkipNull),
        FIELD(XboxSeriesX, "xboxSeriesX", SkipNull),
        FIELD(XboxSeriesS, "xboxSeriesS", SkipNull),
        FIELD(XboxOne, "xboxOne", SkipNull),
        FIELD(WindowsDesktop, "windowsDesktop", SkipNull)
    )
};

ENUM(DataUsageBandwidthFilter, Highest, Middle, Lowest)

struct DataUsageOptionConfiguration : RecordOf<DataUsageOptionConfiguration> {
    DataUsageOptionConfiguration() = default;
    DataUsageOptionConfiguration(int height, DataUsageBandwidthFilter filter, qint64 fallback)
        : MaxResolutionHeight(height),
          BandwidthFilter(filter),
          MaxAverageBandwidthFallback(fallback) {}

    int MaxResolutionHeight = 0;
    DataUsageBandwidthFilter BandwidthFilter = DataUsageBandwidthFilter::Highest;
    qint64 MaxAverageBandwidthFallback = 0;

    RECORD(
        FIELD(MaxResolutionHeight, "maxResolutionHeight", SkipNull),
        FIELD(BandwidthFilter, "bandwidthFilter", SkipNull),
        FIELD(MaxAverageBandwidthFallback, "maxAverageBandwidthFallback", SkipNull)
    )
};

struct DataUsageConfiguration : RecordOf<DataUsageConfiguration> {
    bool IsEnabled = true;
    Ref<DataUsageOptionConfiguration> Moderate =
        New<DataUsageOptionConfiguration>(720, DataUsageBandwidthFilter::Highest, 4930000);
    Ref<DataUsageOptionConfiguration> SaveData =
        New<DataUsageOptionConfiguration>(480, DataUsageBandwidthFilter::Lowest, 1350000);

    RECORD(
        FIELD(IsEnabled, "isEnabled", SkipNull),
        FIELD(Moderate, "moderate", SkipNull),
        FIELD(SaveData, "saveData", SkipNull)
    )
};

struct PlayReadyQueryConfiguration : RecordOf<PlayReadyQueryConfiguration> {
    PlayReadyQueryConfiguration() = default;
    explicit PlayReadyQueryConfiguration(QString query) : QueryString(std::move(query)) {}

    bool IsEnabled = true;
    TimeSpan QueryTimeout = 15s;
    QString QueryString;
    TimeSpan QueryRequestDelay = 500ms;

    RECORD(
        FIELD(IsEnabled, "isEnabled", SkipNull),
        FIELD(QueryTimeout, "queryTimeout", SkipNull),
        FIELD(QueryString, "queryString", SkipNull),
        FIELD(QueryRequestDelay, "queryRequestDelay", SkipNull)
    )
};

struct PlayReadyConfiguration : RecordOf<PlayReadyConfiguration> {
    bool PreferFullHdIfSupported = true;
    Ref<PlayReadyQueryConfiguration> UhdQuery = New<PlayReadyQueryConfiguration>(
        R"(video/mp4;codecs="hvc1,mp4a";features="decode-res-x=3840,decode-res-y=2160,decode-bitrate=20000,decode-fps=30,decode-bpc=10,hdcp=2")"
    );
    Ref<PlayReadyQueryConfiguration> FullHdQuery = New<PlayReadyQueryConfiguration>(
        R"(video/mp4;codecs="avc1,mp4a";features="decode-res-x=1920,decode-res-y=1080,decode-bitrate=12000,decode-fps=30,decode-bpc=8,display-res-x=1920,display-res-y=1080,display-bpc=8,encryption-type=cbcs,encryption-iv-size=16,hdcp=1")"
    );
    Ref<PlayReadyQueryConfiguration> HdQuery =
        New<PlayReadyQueryConfiguration>(R"(video/mp4;codecs="avc1,mp4a";features="hdcp=1")");

    RECORD(
        FIELD(PreferFullHdIfSupported, "preferFullHdIfSupported", SkipNull),
        FIELD(UhdQuery, "uhdQuery", SkipNull),
        FIELD(FullHdQuery, "fullHdQuery", SkipNull),
        FIELD(HdQuery, "hdQuery", SkipNull)
    )
};

struct MediaConfiguration : RecordOf<MediaConfiguration> {
    Ref<ConvivaConfiguration> Conviva = New<ConvivaConfiguration>();
    QString UserAgent;
    std::optional<qint64> InitialTargetBitrate;
    std::optional<TimeSpan> BufferingMaxTime = 90s;
    std::optional<TimeSpan> MediaReadyTimeout = 20s;
    Dict<TimeSpan> ExitPlaybackIfPaused{{"SG", 30min}};
    bool FilterMasterPlaylist = false;
    Ref<QosConfiguration> Qos = New<QosConfiguration>();
    bool IsAtmosEnabled = false;
    int MaxThumbnailFailuresLoggedPerSession = 4;
    Ref<DataUsageConfiguration> DataUsage = New<DataUsageConfiguration>();
    Ref<PlayReadyConfiguration> PlayReady = New<PlayReadyConfiguration>();
    List<QString> SuppressedAudioLanguages;
    List<QString> SuppressedTimedTextLanguages;
    bool RemoveTimedTextStyle = true;
    bool ScaleVideo = true;
    std::optional<TimeSpan> DesiredLiveOffset = 15s;
    std::optional<TimeSpan> InsideLiveThreshold = 25s;
    std::optional<TimeSpan> OutsideLiveThreshold = 10s;
    std::optional<TimeSpan> LeftEdgeThreshold = 25s;
    std::optional<TimeSpan> OutsideLeftEdgeThreshold = 15s;

    RECORD(
        FIELD(Conviva, "conviva", SkipNull),
        FIELD(UserAgent, "userAgent", SkipNull),
        FIELD(InitialTargetBitrate, "initialTargetBitrate"),
        FIELD(BufferingMaxTime, "bufferingMaxTime", SkipNull),
        FIELD(MediaReadyTimeout, "mediaReadyTimeout"),
        FIELD(ExitPlaybackIfPaused, "exitPlaybackIfPaused", SkipNull | Replace),
        FIELD(FilterMasterPlaylist, "filterMasterPlaylist"),
        FIELD(Qos, "qos", SkipNull),
        FIELD(IsAtmosEnabled, "isAtmosEnabled"),
        FIELD(MaxThumbnailFailuresLoggedPerSession, "maxThumbnailFailuresLoggedPerSession", SkipNull),
        FIELD(DataUsage, "dataUsage", SkipNull),
        FIELD(PlayReady, "playReady", SkipNull),
        FIELD(SuppressedAudioLanguages, "suppressedAudioLanguages", SkipNull | Replace),
        FIELD(SuppressedTimedTextLanguages, "suppressedTimedTextLanguages", SkipNull | Replace),
        FIELD(RemoveTimedTextStyle, "removeTimedTextStyle", SkipNull),
        FIELD(ScaleVideo, "scaleVideo", SkipNull),
        FIELD(DesiredLiveOffset, "desiredLiveOffset"),
        FIELD(InsideLiveThreshold, "insideLiveThreshold"),
        FIELD(OutsideLiveThreshold, "outsideLiveThreshold"),
        FIELD(LeftEdgeThreshold, "leftEdgeThreshold"),
        FIELD(OutsideLeftEdgeThreshold, "outsideLeftEdgeThreshold")
    )
};

} // namespace Pryx::Config
