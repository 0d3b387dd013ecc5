/*
 * Declares the records that describe one playback and the requests made for it, with the enums
 * whose values they carry. Each event derives from QosLogEventData, names itself through Urn and
 * lists in RECORD the members to be written and their keys; LogQosEvent takes both and passes them
 * on to the log. The fetch events share ServerRequest, which GetServerRequest fills in part from
 * an HTTP collector. Nothing here checks that an event is complete, so the sender has to set
 * PlaybackSessionId and the other members before logging.
 */
#pragma once
// Quality of service: what telemetry hears about one playback, from the wish to watch something to its end.
//     const auto paused = New<PlaybackPausedEventData>();
//     paused->PlaybackSessionId = id;
//     LogQosEvent(logger, this, *paused);

#include "Kest/Sdk/Logging/MervoEvents.h"

namespace Kest::Sdk {

// Each ENUM is followed by a WIRE that lists the texts for its values in the same order: the sixth
// value here, Transferred, stands against the sixth text, "transferred". A value added, removed or
// moved in one list needs the same change at the same place in the other, or the values behind it
// take a neighbour's text. Receivers see the text, so an enumerator can be renamed without them
// noticing as long as its text stays.
ENUM(
    PlaybackIntent,
    Autoplay,
    UserAction,
    AutoAdvance,
    Background,
    Pip,
    Transferred,
    UserActionRestartButton,
    TileFocus,
    FeedSwitch
)
WIRE(
    PlaybackIntent,
    "autoplay",
    "userAction",
    "autoAdvance",
    "background",
    "pip",
    "transferred",
    "userActionRestartButton",
    "tileFocus",
    "feedSwitch"
)
ENUM(PlaylistLiveType, Event, Sliding, Complete)
WIRE(PlaylistLiveType, "event", "sliding", "complete")
ENUM(MediaSegmentType, Video, Audio, Subtitle, Iframe)
WIRE(MediaSegmentType, "video", "audio", "subtitle", "iframe")
ENUM(PlaybackPausedCause, User, Stall, ApplicationBackgrounded)
WIRE(PlaybackPausedCause, "user", "stall", "applicationBackgrounded")
ENUM(PlaybackResumedCause, User, Stall, ApplicationForegrounded, LiveEndOfWindow)
WIRE(PlaybackResumedCause, "user", "stall", "applicationForegrounded", "liveEndofWindow")
ENUM(PlaybackSeekedCause, App, Seek, Scrub, Skip)
WIRE(PlaybackSeekedCause, "app", "seek", "scrub", "skip")
ENUM(SeekDirection, FromLiveEdge, ToLiveEdge)
WIRE(SeekDirection, "fromLiveEdge", "toLiveEdge")
ENUM(PlaybackEndedCause, ApplicationExit, ApplicationBackground, User, Error, PlayedToEnd)
WIRE(PlaybackEndedCause, "applicationExit", "applicationBackground", "user", "error", "playedToEnd")
ENUM(
    PlaybackError,
    DrmHdcp,
    DrmDecryption,
    DrmExpiredLicense,
    DrmSecurityLevel,
    DrmOther,
    NetworkFailure,
    ServiceError,
    AuthorizationExpired,
    Concurrency,
    Pcon,
    Blackout,
    NotEntitled,
    ContentNotAvailable,
    Unknown
)
WIRE(
    PlaybackError,
    "drmHdcp",
    "drmDecryption",
    "drmExpiredLicense",
    "drmSecurityLevel",
    "drmOther",
    "networkFailure",
    "serviceError",
    "authorizationExpired",
    "concurrency",
    "pcon",
    "blackout",
    "notEntitled",
    "contentNotAvailable",
    "unknown"
)
ENUM(
    MediaFetchError,
    AgeNotVerified,
    AuthenticationExpired,
    AuthorizationExpired,
    Blackout,
    Concurrency,
    ContentNotAvailable,
    LocationAcquisitionError,
    LocationNotAllowed,
    LoginRequired,
    MediaNotAllowed,
    NetworkFailure,
    NotEntitled,
    ParentalControlsRestricted,
    Pcon,
    PinExpired,
    ProfileMissing,
    ProfilePinMissing,
    RequestBlocked,
    RequestTemporarilyBlocked,
    TemporarilyThrottled,
    TemporarilyUnavailable,
    UnexpectedError,
    UpgradeRequired,
    Unknown
)
WIRE(
    MediaFetchError,
    "ageNotVerified",
    "authenticationExpired",
    "authorizationExpired",
    "blackout",
    "concurrency",
    "contentNotAvailable",
    "locationAcquisitionError",
    "locationNotAllowed",
    "loginRequired",
    "mediaNotAllowed",
    "networkFailure",
    "notEntitled",
    "parentalControlsRestricted",
    "pcon",
    "pinExpired",
    "profileMissing",
    "profilePinMissing",
    "requestBlocked",
    "requestTemporarilyBlocked",
    "temporarilyThrottled",
    "temporarilyUnavailable",
    "unexpectedError",
    "upgradeRequired",
    "unknown"
)
// ---- Shared

struct QosLogEventData : Record {
    // Pure, so an event that forgets its name cannot be created. LogQosEvent asks through the base
    // reference and gets the name of the derived event. TelemetryManager looks names up in its set
    // of prohibited ones, so a changed name also changes what that set holds back.
    virtual QString Urn() const = 0; // the name of the event
};

// Takes the name and the JSON of the event during the call: members set afterwards are not part of
// what was logged.
void LogQosEvent(const Ref<Logger>& logger, LogSource source, const QosLogEventData& data);

struct ServerRequest : RecordOf<ServerRequest> {
    QString ServerIp;
    QString CdnName;
    QString Method; // in lower case
    // Empty means that no status is known, which a plain int could not tell from a number.
    std::optional<int> StatusCode;
    std::optional<TimeSpan> RoundTripTime;
    // The qualifier is needed because the member bears the name of its type: inside the struct the
    // bare name would mean the member. The same holds for the other Sdk:: members below.
    Sdk::NetworkType NetworkType = Sdk::NetworkType::Unknown;
    QString Host;
    QString Path;
    std::optional<TimeSpan> TimeToFirstByte;
    // Starts as Completed, and nothing derives it from Error or StatusCode. Whoever fills a record
    // by hand for a failed request has to set Status as well as Error.
    FetchStatus Status = FetchStatus::Completed;
    std::optional<NetworkError> Error;
    QString RequestId;

    // The flags on a time give its unit and ask for a whole number: a round trip of 1.5 seconds is
    // written as 1500. The members themselves keep their full TimeSpan.
    RECORD(
        FIELD(ServerIp, "serverIP"),
        FIELD(CdnName, "cdnName"),
        FIELD(Method, "method"),
        FIELD(StatusCode, "statusCode"),
        FIELD(RoundTripTime, "roundTripTime", Millis | Whole),
        FIELD(NetworkType, "networkType"),
        FIELD(Host, "host"),
        FIELD(Path, "path"),
        FIELD(TimeToFirstByte, "timeToFirstByte", Millis | Whole),
        FIELD(Status, "status"),
        FIELD(Error, "error"),
        FIELD(RequestId, "requestId")
    )
};

// Leaves ServerIp, CdnName and TimeToFirstByte at their defaults, as it takes nothing for them
// from the collector; a caller who knows them sets them on the returned record. Each call creates
// a new record, so changing one does not touch another event.
Ref<ServerRequest> GetServerRequest(const HttpServerDataCollector& collector);

// Used by PlaybackSelectedEventData, which leaves its key out when the reference is null. A
// playback without an experiment should therefore have no record at all, rather than one with four
// empty texts.
struct ExperimentsDetails : RecordOf<ExperimentsDetails> {
    QString ExperimentPlatform;
    QString ExperimentFeatureId;
    QString ExperimentId;
    QString VariantId;

    RECORD(
        FIELD(ExperimentPlatform, "experimentPlatform"),
        FIELD(ExperimentFeatureId, "experimentFeatureId"),
        FIELD(ExperimentId, "experimentId"),
        FIELD(VariantId, "variantId")
    )
};

// ---- Requests

struct MediaPayloadFetchedEventData : RecordOf<MediaPayloadFetchedEventData, QosLogEventData> {
    QString PlaybackSessionId;
    // Written as "offline", here and in the other events that have it. The key, not the member's
    // name, is what receivers know.
    bool LocalMedia = false;
    QString PlaybackUrl;
    QString PlaybackScenario;
    // Attributes and Variants are ready-made JSON trees; this record gives them a key but no
    // shape.
    Json Attributes;
    Json Variants;
    // MediaFetchError is a different enum from the PlaybackError of the later events, although
    // they share names such as NotEntitled and Blackout. A value of one has to be mapped to the
    // other, not cast, since their orders differ.
    std::optional<Sdk::MediaFetchError> Error;
    Ref<Sdk::ServerRequest> ServerRequest;
    // Holds entries that have no member of their own, which is why it is marked Rest below. Keep
    // its keys apart from those of the named fields.
    Dict<Json> QoS;

    QString Urn() const override { return "urn:pryx:event:fed:media:payload:fetched"; }

    RECORD(
        FIELD(PlaybackSessionId, "playbackSessionId"),
        FIELD(LocalMedia, "offline"),
        FIELD(PlaybackUrl, "playbackUrl"),
        FIELD(PlaybackScenario, "playbackScenario"),
        FIELD(Attributes, "attributes"),
        FIELD(Variants, "variants"),
        FIELD(Error, "error"),
        FIELD(ServerRequest, "serverRequest"),
        FIELD(QoS, "", Rest)
    )
};

struct MasterPlaylistFetchedEventData : RecordOf<MasterPlaylistFetchedEventData, QosLogEventData> {
    QString PlaybackSessionId;
    bool LocalMedia = false;
    // Not optional, so an event always claims some live type: the braces make it the enum's zero
    // value. A sender has to set it even when that default happens to fit.
    Sdk::PlaylistLiveType PlaylistLiveType{};
    Ref<Sdk::ServerRequest> ServerRequest;

    QString Urn() const override { return "urn:pryx:event:fed:media:playlist:master:fetched"; }

    RECORD(
        FIELD(PlaybackSessionId, "playbackSessionId"),
        FIELD(LocalMedia, "offline"),
        FIELD(PlaylistLiveType, "liveType"),
        FIELD(ServerRequest, "serverRequest")
    )
};

struct VariantPlaylistFetchedEventData : RecordOf<VariantPlaylistFetchedEventData, QosLogEventData> {
    QString PlaybackSessionId;
    bool LocalMedia = false;
    // Both bandwidths are empty when unknown, so that a real zero stays distinct. As 64-bit
    // numbers they also hold values above 2147483647, where an int would end.
    std::optional<qint64> PlaylistAverageBandwidth;
    std::optional<qint64> PlaylistBandwidth;
    QString PlaylistChannels;
    QString PlaylistName;
    QString PlaylistLanguage;
    // Optional, unlike the live type of the master playlist: a variant whose type is unknown can
    // say so.
    std::optional<Sdk::MediaSegmentType> MediaSegmentType;
    QString PlaylistResolution;
    Ref<Sdk::ServerRequest> ServerRequest;
    // A double, since frame rates such as 29.97 are not whole.
    std::optional<double> FrameRate;

    QString Urn() const override { return "urn:pryx:event:fed:media:playlist:variant:fetched"; }

    // The keys drop the Playlist prefix of the members: PlaylistAverageBandwidth goes out as
    // "averageBandwidth" and PlaylistName as "name".
    RECORD(
        FIELD(PlaybackSessionId, "playbackSessionId"),
        FIELD(LocalMedia, "offline"),
        FIELD(PlaylistAverageBandwidth, "averageBandwidth"),
        FIELD(PlaylistBandwidth, "bandwidth"),
        FIELD(PlaylistChannels, "channels"),
        FIELD(PlaylistName, "name"),
        FIELD(PlaylistLanguage, "language"),
        FIELD(MediaSegmentType, "type"),
        FIELD(PlaylistResolution, "resolution"),
        FIELD(ServerRequest, "serverRequest"),
        FIELD(FrameRate, "frameRate")
    )
};

// Tells only the session, the origin and the request. It has no segment type, so audio and video
// segments can be told apart only by what ServerRequest holds, such as its Path.
struct MediaSegmentFetchedEventData : RecordOf<MediaSegmentFetchedEventData, QosLogEventData> {
    QString PlaybackSessionId;
    bool LocalMedia = false;
    Ref<Sdk::ServerRequest> ServerRequest;

    QString Urn() const override { return "urn:pryx:event:fed:media:segment:fetched"; }

    RECORD(
        FIELD(PlaybackSessionId, "playbackSessionId"),
        FIELD(LocalMedia, "offline"),
        FIELD(ServerRequest, "serverRequest")
    )
};

struct DrmCertificateFetchedEventData : RecordOf<DrmCertificateFetchedEventData, QosLogEventData> {
    QString PlaybackSessionId;
    bool LocalMedia = false;
    Ref<Sdk::ServerRequest> ServerRequest;

    QString Urn() const override { return "urn:pryx:event:fed:media:drm:certificate:fetched"; }

    RECORD(
        FIELD(PlaybackSessionId, "playbackSessionId"),
        FIELD(LocalMedia, "offline"),
        FIELD(ServerRequest, "serverRequest")
    )
};

struct TulmKeyFetchedEventData : RecordOf<TulmKeyFetchedEventData, QosLogEventData> {
    QString PlaybackSessionId;
    bool LocalMedia = false;
    Ref<Sdk::ServerRequest> ServerRequest;

    // This name has an extra "edge" part that the other events lack, so a filter on the common
    // beginning "urn:pryx:event:fed:" misses it.
    QString Urn() const override { return "urn:pryx:event:edge:fed:media:tulm:key:fetched"; }

    RECORD(
        FIELD(PlaybackSessionId, "playbackSessionId"),
        FIELD(LocalMedia, "offline"),
        FIELD(ServerRequest, "serverRequest")
    )
};

struct DrmKeyFetchedEventData : RecordOf<DrmKeyFetchedEventData, QosLogEventData> {
    QString PlaybackSessionId;
    bool LocalMedia = false;
    Ref<Sdk::ServerRequest> ServerRequest;
    // Besides the name, the only thing that sets this event apart from that of the certificate. It
    // is plain text and stays empty unless the sender fills it.
    QString DrmKeyId;

    QString Urn() const override { return "urn:pryx:event:fed:media:drm:key:fetched"; }

    RECORD(
        FIELD(PlaybackSessionId, "playbackSessionId"),
        FIELD(LocalMedia, "offline"),
        FIELD(ServerRequest, "serverRequest"),
        FIELD(DrmKeyId, "drmKeyId")
    )
};

// ---- Playback

struct PlaybackSelectedEventData : RecordOf<PlaybackSelectedEventData, QosLogEventData> {
    QString PlaybackSessionId;
    // Independent of LocalMedia and PlaybackIntent: no member is derived from another, so each
    // flag has to be set by the sender.
    bool MediaPreBuffer = false;
    bool LocalMedia = false;
    // Without a value from the sender this is the enum's zero value, and the event then states an
    // intent that nobody chose.
    Sdk::PlaybackIntent PlaybackIntent{};
    Ref<Sdk::ExperimentsDetails> ExperimentsDetails;
    std::optional<int> CpuAvailable;
    std::optional<int> MemoryAvailable;
    Dict<Json> AdditionalData;

    // The struct says selected, the name says requested. Search for the name, not the type, when
    // following this event outside the program.
    QString Urn() const override { return "urn:pryx:event:fed:media:playback:requested"; }

    // OmitNull drops the key when there is no value, so a device that cannot measure its processor
    // or memory sends neither key instead of a null.
    RECORD(
        FIELD(PlaybackSessionId, "playbackSessionId"),
        FIELD(MediaPreBuffer, "preBuffer"),
        FIELD(LocalMedia, "offline"),
        FIELD(PlaybackIntent, "playbackIntent"),
        FIELD(ExperimentsDetails, "experimentsDetails", OmitNull),
        FIELD(CpuAvailable, "cpuAvailable", OmitNull),
        FIELD(MemoryAvailable, "memoryAvailable", OmitNull),
        FIELD(AdditionalData, "", Rest)
    )
};

struct PlaybackInitializedEventData : RecordOf<PlaybackInitializedEventData, QosLogEventData> {
    QString PlaybackSessionId;
    // Null stands for an unknown number of channels. The codec, language and name beside it are
    // plain texts and have only the empty text for that.
    std::optional<int> PlaylistAudioChannels;
    QString PlaylistAudioCodec;
    QString PlaylistAudioLanguage;
    QString PlaylistAudioName;
    // Not optional: a place that was never set is written as 0, the same as a playback that begins
    // at the start.
    TimeSpan MediaPlayhead{};
    QString PlaylistSubtitleLanguage;
    QString PlaylistSubtitleName;
    bool SubtitleVisibility = false;
    QString PlaylistVideoCodec;
    QString PlaylistVideoRange;
    QString VideoPlayerName;
    QString VideoPlayerVersion;
    // The average and the peak are separate optionals, so one can be reported without the other.
    std::optional<qint64> MediaStartBitrateAverage;
    std::optional<qint64> MediaStartBitratePeak;
    QUrl StreamUrl;

    QString Urn() const override { return "urn:pryx:event:fed:media:playback:initialized"; }

    // The audio and subtitle keys are the same as in AudioChangedEventData and
    // SubtitleChangedEventData, so those events can be read as updates of the state given here.
    // Keep the keys equal when changing one of them.
    RECORD(
        FIELD(PlaybackSessionId, "playbackSessionId"),
        FIELD(PlaylistAudioChannels, "audioChannels"),
        FIELD(PlaylistAudioCodec, "audioCodec"),
        FIELD(PlaylistAudioLanguage, "audioLanguage"),
        FIELD(PlaylistAudioName, "audioName"),
        FIELD(MediaPlayhead, "playhead", Millis | Whole),
        FIELD(PlaylistSubtitleLanguage, "subtitleLanguage"),
        FIELD(PlaylistSubtitleName, "subtitleName"),
        FIELD(SubtitleVisibility, "subtitleVisibility"),
        FIELD(PlaylistVideoCodec, "videoCodec"),
        FIELD(PlaylistVideoRange, "videoRange"),
        FIELD(VideoPlayerName, "videoPlayerName"),
        FIELD(VideoPlayerVersion, "videoPlayerVersion"),
        FIELD(MediaStartBitrateAverage, "startBitrateAvg"),
        FIELD(MediaStartBitratePeak, "startBitratePeak"),
        FIELD(StreamUrl, "streamUrl")
    )
};

struct PlaybackReadyEventData : RecordOf<PlaybackReadyEventData, QosLogEventData> {
    QString PlaybackSessionId;
    // Written in whole seconds, while the playheads of the neighbouring events are in
    // milliseconds: a buffer of 12 seconds goes out as 12, not as 12000.
    std::optional<TimeSpan> MediaBufferedTime;
    Dict<Json> QoS;

    QString Urn() const override { return "urn:pryx:event:fed:media:playback:ready"; }

    RECORD(
        FIELD(PlaybackSessionId, "playbackSessionId"),
        FIELD(MediaBufferedTime, "bufferedTime", Seconds | Whole),
        FIELD(QoS, "", Rest)
    )
};

// Carries nothing but the session, so everything else about the start has to be looked up in the
// earlier events with the same PlaybackSessionId.
struct PlaybackStartedEventData : RecordOf<PlaybackStartedEventData, QosLogEventData> {
    QString PlaybackSessionId;

    QString Urn() const override { return "urn:pryx:event:fed:media:playback:started"; }

    RECORD(FIELD(PlaybackSessionId, "playbackSessionId"))
};

struct PlaybackPausedEventData : RecordOf<PlaybackPausedEventData, QosLogEventData> {
    QString PlaybackSessionId;
    // Empty when the cause is not known; only PlaybackEndedEventData insists on one.
    std::optional<Sdk::PlaybackPausedCause> Cause;

    QString Urn() const override { return "urn:pryx:event:fed:media:playback:paused"; }

    RECORD(FIELD(PlaybackSessionId, "playbackSessionId"), FIELD(Cause, "cause"))
};

struct PlaybackResumedEventData : RecordOf<PlaybackResumedEventData, QosLogEventData> {
    QString PlaybackSessionId;
    // Has its own enum, since resuming knows causes that pausing does not: the return to the
    // foreground, and the end of the live window. User and Stall appear in both, but as values of
    // different types.
    std::optional<Sdk::PlaybackResumedCause> Cause;

    QString Urn() const override { return "urn:pryx:event:fed:media:playback:resumed"; }

    RECORD(FIELD(PlaybackSessionId, "playbackSessionId"), FIELD(Cause, "cause"))
};

struct PlaybackSeekedEventData : RecordOf<PlaybackSeekedEventData, QosLogEventData> {
    QString PlaybackSessionId;
    std::optional<Sdk::PlaybackSeekedCause> Cause;
    // The origin may be unknown, but the target has to be given: ToPlayhead is not optional and
    // reads as 0 when left alone.
    std::optional<TimeSpan> FromPlayhead;
    TimeSpan ToPlayhead{};
    std::optional<Sdk::SeekDirection> SeekDirection;
    // Not computed from the two playheads. The sender sets it, and nothing here checks that the
    // three agree.
    std::optional<TimeSpan> SeekSize;

    QString Urn() const override { return "urn:pryx:event:fed:media:playback:seeked"; }

    // The units differ within this event. A jump from 60 to 90 seconds is written as fromPlayhead
    // 60000, toPlayhead 90000 and seekSize 30, so the size must not be compared with the
    // difference of the playheads without a conversion.
    RECORD(
        FIELD(PlaybackSessionId, "playbackSessionId"),
        FIELD(Cause, "cause"),
        FIELD(FromPlayhead, "fromPlayhead", Millis | Whole),
        FIELD(ToPlayhead, "toPlayhead", Millis | Whole),
        FIELD(SeekDirection, "seekDirection"),
        FIELD(SeekSize, "seekSize", Seconds | Whole)
    )
};

// Holds no time and no number of its own: the interruption has to be matched with its
// RebufferingEndedEventData by PlaybackSessionId and by the order of the events.
struct RebufferingStartedEventData : RecordOf<RebufferingStartedEventData, QosLogEventData> {
    QString PlaybackSessionId;

    QString Urn() const override { return "urn:pryx:event:fed:media:playback:rebuffering:started"; }

    RECORD(FIELD(PlaybackSessionId, "playbackSessionId"))
};

struct RebufferingEndedEventData : RecordOf<RebufferingEndedEventData, QosLogEventData> {
    QString PlaybackSessionId;

    QString Urn() const override { return "urn:pryx:event:fed:media:playback:rebuffering:ended"; }

    RECORD(FIELD(PlaybackSessionId, "playbackSessionId"))
};

struct BitrateChangedEventData : RecordOf<BitrateChangedEventData, QosLogEventData> {
    QString PlaybackSessionId;
    // The keys are "bitrateAvg" and "bitratePeak" here, but "startBitrateAvg" and
    // "currentBitrateAvg" with their peaks in the initialized and sampled events. They are not
    // interchangeable.
    std::optional<qint64> MediaBitrateAverage;
    std::optional<qint64> MediaBitratePeak;

    QString Urn() const override { return "urn:pryx:event:fed:media:playback:bitrate:changed"; }

    RECORD(
        FIELD(PlaybackSessionId, "playbackSessionId"),
        FIELD(MediaBitrateAverage, "bitrateAvg"),
        FIELD(MediaBitratePeak, "bitratePeak")
    )
};

// Has room for the whole description of the audio, not just for what differs. Nothing marks the
// changed part, so the sender fills in all of it.
struct AudioChangedEventData : RecordOf<AudioChangedEventData, QosLogEventData> {
    QString PlaybackSessionId;
    std::optional<int> PlaylistAudioChannels;
    QString PlaylistAudioCodec;
    QString PlaylistAudioLanguage;
    QString PlaylistAudioName;

    QString Urn() const override { return "urn:pryx:event:fed:media:playback:audio:changed"; }

    RECORD(
        FIELD(PlaybackSessionId, "playbackSessionId"),
        FIELD(PlaylistAudioChannels, "audioChannels"),
        FIELD(PlaylistAudioCodec, "audioCodec"),
        FIELD(PlaylistAudioLanguage, "audioLanguage"),
        FIELD(PlaylistAudioName, "audioName")
    )
};

struct SubtitleChangedEventData : RecordOf<SubtitleChangedEventData, QosLogEventData> {
    QString PlaybackSessionId;
    QString PlaylistSubtitleLanguage;
    QString PlaylistSubtitleName;
    // Kept apart from the language and the name, so that subtitles can be hidden while a track is
    // still named. False by default: a sender that only sets the language reports hidden
    // subtitles.
    bool SubtitleVisibility = false;

    QString Urn() const override { return "urn:pryx:event:fed:media:playback:subtitle:changed"; }

    RECORD(
        FIELD(PlaybackSessionId, "playbackSessionId"),
        FIELD(PlaylistSubtitleLanguage, "subtitleLanguage"),
        FIELD(PlaylistSubtitleName, "subtitleName"),
        FIELD(SubtitleVisibility, "subtitleVisibility")
    )
};

struct PlaybackSampledEventData : RecordOf<PlaybackSampledEventData, QosLogEventData> {
    QString PlaybackSessionId;
    TimeSpan MediaPlayhead{};
    std::optional<qint64> CurrentThroughput;
    std::optional<qint64> MediaCurrentBitrateAverage;
    std::optional<qint64> MediaCurrentBitratePeak;
    std::optional<int> CpuAvailable;
    std::optional<int> MemoryAvailable;
    // The two dates allow the distance to the live edge to be worked out: an end at 12:00:30 and a
    // playhead at 12:00:10 mean 20 seconds behind. Without both of them there is no such distance.
    std::optional<DateTime> PlayheadProgramDateTime;
    std::optional<DateTime> SeekableRangeEndProgramDateTime;
    // Three states: at the edge, behind it, or empty when the question has no answer. It is not
    // worked out from the dates above.
    std::optional<bool> IsLiveEdge;

    QString Urn() const override { return "urn:pryx:event:fed:media:playback:sampled"; }

    // Only the throughput, processor and memory are marked OmitNull; the bitrates, dates and
    // IsLiveEdge are not. The dates are written as UnixTime, unlike the playhead, which is a
    // length in milliseconds.
    RECORD(
        FIELD(PlaybackSessionId, "playbackSessionId"),
        FIELD(MediaPlayhead, "playhead", Millis | Whole),
        FIELD(CurrentThroughput, "currentThroughput", OmitNull),
        FIELD(MediaCurrentBitrateAverage, "currentBitrateAvg"),
        FIELD(MediaCurrentBitratePeak, "currentBitratePeak"),
        FIELD(CpuAvailable, "cpuAvailable", OmitNull),
        FIELD(MemoryAvailable, "memoryAvailable", OmitNull),
        FIELD(PlayheadProgramDateTime, "playheadProgramDateTime", UnixTime),
        FIELD(SeekableRangeEndProgramDateTime, "seekableRangeEndProgramDateTime", UnixTime),
        FIELD(IsLiveEdge, "isLiveEdge")
    )
};

struct PlaybackReattemptEventData : RecordOf<PlaybackReattemptEventData, QosLogEventData> {
    QString PlaybackSessionId;
    std::optional<Sdk::PlaybackError> Error;
    QString ErrorDetail;
    // Set the four Cdn members together through SetCdnFallback; assigning a trail directly leaves
    // IsCdnFallback as it was.
    List<QString> CdnRequestedTrail;
    List<QString> CdnFailedTrail;
    int CdnFallbackCount = 0;
    bool IsCdnFallback = false; // by SetCdnFallback
    Dict<Json> QoS;

    QString Urn() const override { return "urn:pryx:event:fed:media:playback:reattempt"; }

    RECORD(
        FIELD(PlaybackSessionId, "playbackSessionId"),
        FIELD(Error, "error"),
        FIELD(ErrorDetail, "errorDetail"),
        FIELD(CdnRequestedTrail, "cdnRequestedTrail"),
        FIELD(CdnFailedTrail, "cdnFailedTrail"),
        FIELD(CdnFallbackCount, "cdnFallbackCount"),
        FIELD(IsCdnFallback, "isCdnFallback"),
        FIELD(QoS, "", Rest)
    )
};

struct PlaybackEndedEventData : RecordOf<PlaybackEndedEventData, QosLogEventData> {
    QString PlaybackSessionId;
    // Optional here, while the initialized and sampled events need a playhead: a playback may end
    // before it has a place.
    std::optional<TimeSpan> Playhead;
    // Nothing ties this to Error below. A sender that ends with the cause Error also has to set
    // Error and ErrorDetail, and one that sets only Error still reports whatever Cause holds.
    Sdk::PlaybackEndedCause Cause{};
    std::optional<Sdk::PlaybackError> Error;
    QString ErrorDetail;
    List<QString> CdnRequestedTrail;
    List<QString> CdnFailedTrail;
    int CdnFallbackCount = 0;
    bool IsCdnFallback = false; // by SetCdnFallback

    QString Urn() const override { return "urn:pryx:event:fed:media:playback:ended"; }

    RECORD(
        FIELD(PlaybackSessionId, "playbackSessionId"),
        FIELD(Playhead, "playhead", Millis | Whole),
        FIELD(Cause, "cause"),
        FIELD(Error, "error"),
        FIELD(ErrorDetail, "errorDetail"),
        FIELD(CdnRequestedTrail, "cdnRequestedTrail"),
        FIELD(CdnFailedTrail, "cdnFailedTrail"),
        FIELD(CdnFallbackCount, "cdnFallbackCount"),
        FIELD(IsCdnFallback, "isCdnFallback")
    )
};

struct PlaybackSessionTransferredEventData : RecordOf<PlaybackSessionTransferredEventData, QosLogEventData> {
    QString PlaybackSessionId;

    QString Urn() const override { return "urn:pryx:event:fed:media:session:playback:transferred"; }

    RECORD(FIELD(PlaybackSessionId, "playbackSessionId"))
};

// Which networks have been asked for the stream, and which of them have failed.
template <class Event>
void SetCdnFallback(Event& event, List<QString> requested, List<QString> failed, int count) {
    // Has to come before the move of failed below, after which the list can no longer be asked
    // whether it was empty. One failed network makes the flag true; an empty list makes it false,
    // whatever count says.
    event.IsCdnFallback = !failed.empty();
    event.CdnRequestedTrail = std::move(requested);
    event.CdnFailedTrail = std::move(failed);
    // Taken from the caller as it is, not counted from the lists: two requested and one failed
    // network do not make it 1 by themselves.
    event.CdnFallbackCount = count;
}

} // namespace Kest::Sdk
