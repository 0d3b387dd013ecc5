/*
 * Describes the service's JSON as records. In each, RECORD ties the members to their wire names,
 * so a new member needs an entry there as well. MediaPayload is the root for a title, and
 * ThumbnailManifest is the root of the separate answer about thumbnails. MediaItem builds its
 * playlists from the stream, and parts of the stream are written back to JSON for telemetry, so a
 * changed wire name affects both directions.
 */
#pragma once
// MediaPayload: what the media service says about one title, for the playback that was asked for.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk::Media {

using TrackingInfo = Dict<Dict<Json>>; // by the name of the analytics service that wants it

// ---- Where to go on

ENUM(MediaPlayheadStatus, Success, NoPlayhead, Unavailable)
WIRE(MediaPlayheadStatus, "PlayheadFound", "NoPlayhead", "Unavailable")

struct MediaPlayhead : RecordOf<MediaPlayhead> {
    // Travels as a number of seconds: 90 on the wire is a minute and a half here.
    TimeSpan Position{};
    std::optional<DateTime> LastUpdated;
    MediaPlayheadStatus Status = MediaPlayheadStatus::Success;

    // Position and Status cannot hold a null themselves, hence SkipNull; LastUpdated is optional
    // and can.
    RECORD(
        FIELD(Position, "position", Seconds | SkipNull),
        FIELD(LastUpdated, "last_updated"),
        FIELD(Status, "status", SkipNull)
    )
};

// ---- The stream

struct PrioritizedUrl : RecordOf<PrioritizedUrl> { // one network's copy of the master playlist
    // Playlist sorts by this in ascending order. A copy that keeps the default of 0 comes before
    // those with 1 or 2.
    int Priority = 0;                              // lower ones are tried first
    QUrl Url;
    // Overrides the title's tracking key by key while this network is in use. The names for the
    // fallback figures, "cdnVendor" or else "cdnName", are looked up here.
    TrackingInfo Tracking;

    RECORD(FIELD(Priority, "priority"), FIELD(Url, "url"), FIELD(Tracking, "tracking"))
};

// Also goes into the payload event through ToJson, so these wire names are what telemetry
// receives.
struct PlaybackVariant : RecordOf<PlaybackVariant> {
    int Bandwidth = 0;
    QString Resolution;
    // Wider than int, which ends at 2147483647 bytes, about 2 GB, and a film can be larger.
    qint64 VideoBytes = 0;
    // Optional, like the two below, to tell a value that was not given from a real 0.
    std::optional<int> MaxAudioRenditionBytes;
    std::optional<int> MaxSubtitleRenditionBytes;
    std::optional<int> AudioChannels;
    QString VideoRange;
    QString VideoCodec;
    QString AudioType;
    QString AudioCodec;
    qint64 AverageBandwidth = 0;
    double FrameRate = 0;

    RECORD(
        FIELD(Bandwidth, "bandwidth", SkipNull),
        FIELD(Resolution, "resolution"),
        FIELD(VideoBytes, "videoBytes", SkipNull),
        FIELD(MaxAudioRenditionBytes, "maxAudioRenditionBytes"),
        FIELD(MaxSubtitleRenditionBytes, "maxSubtitleRenditionBytes"),
        FIELD(AudioChannels, "audioChannels"),
        FIELD(VideoRange, "videoRange"),
        FIELD(VideoCodec, "videoCodec"),
        FIELD(AudioType, "audioType"),
        FIELD(AudioCodec, "audioCodec"),
        FIELD(AverageBandwidth, "averageBandwidth", SkipNull),
        FIELD(FrameRate, "frameRate", SkipNull)
    )
};

struct PlaybackAudioTrack : RecordOf<PlaybackAudioTrack> {
    QString Name;
    QString Language;

    RECORD(FIELD(Name, "name"), FIELD(Language, "language"))
};

struct PlaybackSubtitleTrack : RecordOf<PlaybackSubtitleTrack> {
    QString Name;
    QString Language;
    bool IsForced = false;

    RECORD(FIELD(Name, "name"), FIELD(Language, "language"), FIELD(IsForced, "forced"))
};

// MediaItem hands each list on as it is, so one that the service left out stays absent for the
// player as well.
struct PlaylistRenditions : RecordOf<PlaylistRenditions> {
    List<Ref<PlaybackAudioTrack>> Audio;
    List<Ref<PlaybackSubtitleTrack>> Subtitles;

    RECORD(FIELD(Audio, "audio"), FIELD(Subtitles, "subtitles"))
};

struct PlaybackSecurity : RecordOf<PlaybackSecurity> {
    // If the whole security section is missing, MakeProviders passes an empty key instead.
    QString DrmEndpointKey; // by which the configuration finds the licence server

    RECORD(FIELD(DrmEndpointKey, "drmEndpointKey"))
};

// There are no wire names here: DrmTypes does the translation, and a new value needs a branch
// there or its name will still come out as Other.
ENUM(DrmType, Other, Tulm, PlayReady)

struct PlaybackAttributes : RecordOf<PlaybackAttributes> {
    // Starts as an empty list, not an absent one, so that DrmTypes can loop over it when the
    // service names no DRM.
    List<QString> Drms{std::initializer_list<QString>()};
    Ref<PlaybackSecurity> Security;
    // HasStitchedAds compares this with "adengine" without regard to case.
    QString AdPartner;
    QString EncryptionType;
    List<QString> AudioSegmentTypes;
    List<QString> VideoSegmentTypes;
    List<QString> VideoRanges;

    std::vector<DrmType> DrmTypes() const;

    RECORD(
        FIELD(Drms, "drms", OmitNull),
        FIELD(Security, "security"),
        FIELD(AdPartner, "adPartner"),
        FIELD(EncryptionType, "encryptionType"),
        FIELD(AudioSegmentTypes, "audioSegmentTypes"),
        FIELD(VideoSegmentTypes, "videoSegmentTypes"),
        FIELD(VideoRanges, "videoRanges")
    )
};

// Complete and Slide each become a playlist of their own, while variants and renditions are given
// to both. Either list may be missing, and GetPreferredPlaylist then falls back to the other.
struct MediaStream : RecordOf<MediaStream> {
    List<Ref<PrioritizedUrl>> Complete; // from the beginning
    List<Ref<PrioritizedUrl>> Slide;    // a window that moves along
    Ref<PlaybackAttributes> Attributes;
    List<Ref<PlaybackVariant>> Variants;
    Ref<PlaylistRenditions> Renditions;

    RECORD(
        FIELD(Complete, "complete"),
        FIELD(Slide, "slide"),
        FIELD(Attributes, "attributes"),
        FIELD(Variants, "variants"),
        FIELD(Renditions, "renditions")
    )
};

// ---- Small pictures for searching

struct MediaThumbnailLink : RecordOf<MediaThumbnailLink> {
    // Kept as text and not as a QUrl, because GetBifThumbnailsAsync appends the resolution to it.
    QString Url;
    // Applies when the link does not say how it is to be requested.
    QString Method = "GET";
    Dict<QString> Headers;

    RECORD(FIELD(Url, "href"), FIELD(Method, "method", SkipNull), FIELD(Headers, "headers"))
};

struct MediaThumbnailLinks : RecordOf<MediaThumbnailLinks> {
    Ref<MediaThumbnailLink> Bif;

    RECORD(FIELD(Bif, "bif"))
};

// Values and wire names pair up by position, so a new value must go into both lists at the same
// place. Note that Medium is "MED".
ENUM(ThumbnailResolution, Low, Medium, High, None)
WIRE(ThumbnailResolution, "LOW", "MED", "HIGH", "NONE")

struct Presentation : RecordOf<Presentation> { // one BIF file
    QString PresentationType;
    int ThumbnailCount = 0;
    qint64 OffsetMilliseconds = 0; // in the film
    List<QString> Paths;           // where to get it; the first is used

    RECORD(
        FIELD(PresentationType, "presentationType"),
        FIELD(ThumbnailCount, "thumbnailCount"),
        FIELD(OffsetMilliseconds, "offsetMilliseconds"),
        FIELD(Paths, "paths")
    )
};

// The pictures of one resolution, spread over one or more files.
struct BifThumbnailSet : RecordOf<BifThumbnailSet> {
    ThumbnailResolution Resolution = ThumbnailResolution::Low;
    int ThumbnailWidth = 0;
    int ThumbnailHeight = 0;
    qint64 IntervalMilliseconds = 0;
    qint64 TotalBytes = 0;
    List<Ref<Presentation>> Presentations;

    // A resolution name that the enum does not know is read as Low, so one new name does not spoil
    // the whole manifest.
    RECORD(
        FIELD(Resolution, "resolution", Fallback(ThumbnailResolution::Low)),
        FIELD(ThumbnailWidth, "thumbnailWidth"),
        FIELD(ThumbnailHeight, "thumbnailHeight"),
        FIELD(IntervalMilliseconds, "intervalMilliseconds"),
        FIELD(TotalBytes, "totalBytes"),
        FIELD(Presentations, "presentations")
    )
};

struct ThumbnailManifest : RecordOf<ThumbnailManifest> {
    // The order matters: GetBifThumbnailSetAsync takes the first.
    List<Ref<BifThumbnailSet>> BifThumbnailSets;

    RECORD(FIELD(BifThumbnailSets, "bifs"))
};

// ---- All of it

struct MediaPayload : RecordOf<MediaPayload> {
    Ref<MediaPlayhead> Playhead;
    // Absent when the title cannot be streamed. The MediaItem then has no playlists, and
    // PrepareAsync answers with MediaUnavailableException.
    Ref<MediaStream> Stream;
    // Holds for the whole title; each network's own tracking is laid over it.
    TrackingInfo Tracking;
    Ref<MediaThumbnailLinks> Thumbnails;

    RECORD(
        FIELD(Playhead, "playhead"),
        FIELD(Stream, "stream"),
        FIELD(Tracking, "tracking"),
        FIELD(Thumbnails, "thumbnails")
    )
};

} // namespace Kest::Sdk::Media
