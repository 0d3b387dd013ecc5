#pragma once
// Overlays, up next, bookmarks and watching together.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Config {

struct UpNextImagePurposes : RecordOf<UpNextImagePurposes> {
    List<QString> BackgroundPurposes{"background_up_next", "background", "background_details"};
    List<QString> LogoPurposes{"title_treatment", "logo"};

    RECORD(
        FIELD(BackgroundPurposes, "backgroundPurposes", SkipNull | Replace),
        FIELD(LogoPurposes, "logoPurposes", SkipNull | Replace)
    )
};

struct UpNextConfiguration : RecordOf<UpNextConfiguration> {
    int AutoPlayCountdownSeconds = 20;
    TimeSpan BingeTimerLimit = 3h;
    Ref<Config::UpNextImagePurposes> UpNextImagePurposes = New<Config::UpNextImagePurposes>();
    List<QString> DisabledProgramTypes;
    List<QString> DisabledUpNextTypes;
    TimeSpan AutoDismissRatingOverlayTime = 3s;
    bool IsEnabledForStudioShows = true;

    RECORD(
        FIELD(AutoPlayCountdownSeconds, "autoPlayCountdownSeconds", SkipNull),
        FIELD(BingeTimerLimit, "bingeTimerLimit", SkipNull),
        FIELD(UpNextImagePurposes, "upNextImagePurposes", SkipNull),
        FIELD(DisabledProgramTypes, "disabledProgramTypes", SkipNull | Replace),
        FIELD(DisabledUpNextTypes, "disabledUpNextTypes", SkipNull | Replace),
        FIELD(AutoDismissRatingOverlayTime, "autoDismissRatingOverlayTime", SkipNull),
        FIELD(IsEnabledForStudioShows, "isEnabledForStudioShows", SkipNull)
    )
};

struct MediaPlaybackConfiguration : RecordOf<MediaPlaybackConfiguration> {
    TimeSpan AutoDismissPlayerControlsTime = 5s;
    TimeSpan AutoDismissSkipRecapTime = 10s;
    TimeSpan AutoDismissSkipIntroTime = 10s;
    TimeSpan AutoDismissSkipCreditsTime = 10s;
    TimeSpan AutoDismissRatingOverlayTime = 5s;
    TimeSpan AutoDismissVolumeTime = 7s;
    TimeSpan SkipCreditsMinimumDelta = 5s;
    TimeSpan ShowRatingOverlayAtEndOfMediaOffsetTime = 5s;
    Ref<UpNextConfiguration> UpNext = New<UpNextConfiguration>();
    bool IsNegativeStereotypeInterstitialEnabled = false;
    TimeSpan NegativeStereotypeInterstitialTime = 25s;
    TimeSpan NegativeStereotypeInterstitialTandroThreshold = 5s;
    TimeSpan VodSkipDuration = 10s;
    TimeSpan LiveSkipDuration = 30s;
    TimeSpan FlashMessageDuration = 3s;
    QString BroadcastNameTemplate = "broadcast_name_{0}";

    RECORD(
        FIELD(AutoDismissPlayerControlsTime, "autoDismissPlayerControlsTime", SkipNull),
        FIELD(AutoDismissSkipRecapTime, "autoDismissSkipRecapTime", SkipNull),
        FIELD(AutoDismissSkipIntroTime, "autoDismissSkipIntroTime", SkipNull),
        FIELD(AutoDismissSkipCreditsTime, "autoDismissSkipCreditsTime", SkipNull),
        FIELD(AutoDismissRatingOverlayTime, "autoDismissRatingOverlayTime", SkipNull),
        FIELD(AutoDismissVolumeTime, "autoDismissVolumeTime", SkipNull),
        FIELD(SkipCreditsMinimumDelta, "skipCreditsMinimumDelta", SkipNull),
        FIELD(ShowRatingOverlayAtEndOfMediaOffsetTime, "showRatingOverlayAtEndOfMediaOffsetTime", SkipNull),
        FIELD(UpNext, "upNext", SkipNull),
        FIELD(IsNegativeStereotypeInterstitialEnabled, "isNegativeStereotypeInterstitialEnabled", SkipNull),
        FIELD(NegativeStereotypeInterstitialTime, "negativeStereotypeInterstitialTime", SkipNull),
        FIELD(
            NegativeStereotypeInterstitialTandroThreshold,
            "negativeStereotypeInterstitialTandroThreshold",
            SkipNull
        ),
        FIELD(VodSkipDuration, "vodSkipDuration", SkipNull),
        FIELD(LiveSkipDuration, "liveSkipDuration", SkipNull),
        FIELD(FlashMessageDuration, "flashMessageDuration", SkipNull),
        FIELD(BroadcastNameTemplate, "broadcastNameTemplate", SkipNull)
    )
};

struct BookmarksConfiguration : RecordOf<BookmarksConfiguration> {
    bool IsLastBookmarkTrackingEnabled = true;
    TimeSpan LastBookmarkTtl = 10min;
    List<QString> SetTypesToPassLastBookmark{"ContinueWatchingSet"};

    RECORD(
        FIELD(IsLastBookmarkTrackingEnabled, "isLastBookmarkTrackingEnabled", SkipNull),
        FIELD(LastBookmarkTtl, "lastBookmarkTtl", SkipNull),
        FIELD(SetTypesToPassLastBookmark, "setTypesToPassLastBookmark", SkipNull | Replace)
    )
};

struct TandroConfiguration : RecordOf<TandroConfiguration> {
    TimeSpan SocketConnectionTimeout = 20s;
    bool IsEnabled = false;
    bool IsEnabledForEarlyAccess = true;
    TimeSpan MonitorPlayheadInterval = 10s;
    double LatencyCoefficient = 0.5;
    TimeSpan AcceptableDeltaThreshold = 800ms;
    TimeSpan SeekThreshold = 800ms;
    TimeSpan DefaultSeekDuration = 1500ms;
    TimeSpan OvershootDuration = 2s;
    TimeSpan DefaultVideoStartTime = 5s;
    TimeSpan SeekWaitDuration = 2500ms;
    bool IsPlaybackRateAdjustmentEnabled = false;
    TimeSpan PlaybackRateAdjustmentDeltaAddition = 3s;
    double CatchupPlaybackRate = 1.13;
    double SlowDownPlaybackRate = 0.87;
    TimeSpan RequestTimeout = 20s;
    QString DeviceName = "Xbox One";
    int LatencyRingBufferSize = 10;
    int SeekDurationRingBufferSize = 10;
    TimeSpan AcceptableBufferedRangeTolerance = 1s;
    TimeSpan MaxWaitForAvailableBufferedRange = 40s;
    TimeSpan CreateTandroTooltipDuration = 2s;
    List<QString> ReactionIds{"cry", "laugh", "love", "mad", "smile", "wink"};
    QString ReactionImageTemplate = "image_tandro_reaction_{0}";
    QString ReactionAccessibilityTemplate = "tandro_player_reaction_{0}";
    bool EnableAllowList = false;
    List<QString> AllowedCountryCodes;
    List<QString> BlockedCountryCodes;

    RECORD(
        FIELD(SocketConnectionTimeout, "socketConnectionTimeout", SkipNull),
        FIELD(IsEnabled, "isEnabled", SkipNull),
        FIELD(IsEnabledForEarlyAccess, "isEnabledForEarlyAccess", SkipNull),
        FIELD(MonitorPlayheadInterval, "monitorPlayheadInterval", SkipNull),
        FIELD(LatencyCoefficient, "latencyCoefficient", SkipNull),
        FIELD(AcceptableDeltaThreshold, "acceptableDeltaThreshold", SkipNull),
        FIELD(SeekThreshold, "seekThreshold", SkipNull),
        FIELD(DefaultSeekDuration, "defaultSeekDuration", SkipNull),
        FIELD(OvershootDuration, "overshootDuration", SkipNull),
        FIELD(DefaultVideoStartTime, "defaultVideoStartTime", SkipNull),
        FIELD(SeekWaitDuration, "seekWaitDuration", SkipNull),
        FIELD(IsPlaybackRateAdjustmentEnabled, "isPlaybackRateAdjustmentEnabled", SkipNull),
        FIELD(PlaybackRateAdjustmentDeltaAddition, "playbackRateAdjustmentDeltaAddition", SkipNull),
        FIELD(CatchupPlaybackRate, "catchupPlaybackRate", SkipNull),
        FIELD(SlowDownPlaybackRate, "slowDownPlaybackRate", SkipNull),
        FIELD(RequestTimeout, "requestTimeout", SkipNull),
        FIELD(DeviceName, "deviceName", SkipNull),
        FIELD(LatencyRingBufferSize, "latencyRingBufferSize", SkipNull),
        FIELD(SeekDurationRingBufferSize, "seekDurationRingBufferSize", SkipNull),
        FIELD(AcceptableBufferedRangeTolerance, "acceptableBufferedRangeTolerance", SkipNull),
        FIELD(MaxWaitForAvailableBufferedRange, "maxWaitForAvailableBufferedRange", SkipNull),
        FIELD(CreateTandroTooltipDuration, "createTandroTooltipDuration", SkipNull),
        FIELD(ReactionIds, "reactionIds", SkipNull | Replace),
        FIELD(ReactionImageTemplate, "reactionImageTemplate", SkipNull),
        FIELD(ReactionAccessibilityTemplate, "reactionAccessibilityTemplate", SkipNull),
        FIELD(EnableAllowList, "enableAllowList", SkipNull),
        FIELD(AllowedCountryCodes, "allowedCountryCodes", SkipNull),
        FIELD(BlockedCountryCodes, "blockedCountryCodes", SkipNull)
    )
};

} // namespace Pryx::Config
