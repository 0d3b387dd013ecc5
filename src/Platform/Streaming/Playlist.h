#pragma once
// HLS playlists as plain data.

#include "Downloader.h"

#include <QSize>

namespace Streaming {

ENUM(RenditionKind, Other, Audio, Subtitles, ClosedCaptions)
ENUM(TimedMetadataKind, Caption, Description, Subtitle)

struct Rendition {
    RenditionKind Kind = RenditionKind::Other;
    QString Name;
    QString Language;
    QUrl Url; // empty when the rendition is inside the variants' own segments
    bool IsDefault = false;
    bool IsForced = false;       // subtitles for what is said in another language
    QStringList Characteristics; // "public.accessibility.describes-video"
    QString Group;
    int Channels = 0;     // of sound; 0 when the playlist does not say
    QString InStreamId;   // of closed captions: "CC1"
    bool IsGuess = false; // captions that the playlist does not name, and that have not come yet

    TimedMetadataKind TextKind() const;
};

struct Variant {
    QUrl Url;
    quint32 Bandwidth = 0; // bits per second
    QSize Resolution;
    QStringList Codecs; // "avc1.64001f"; empty when the playlist does not say
    QString AudioGroup;
};

using PlaylistVariables = QHash<QString, QString>; // stand as "{$name}" in lines

struct MasterPlaylist {
    QList<Variant> Variants; // by rising bandwidth
    QList<Rendition> Renditions;
    PlaylistVariables Variables;
};

struct SegmentKey { // AES-128 over the whole segment
    Resource File;
    QByteArray InitializationVector;
};

struct Segment {
    qint64 Sequence = 0;
    qint64 Discontinuity = 0; // number of the period within which timestamps run on
    TimeSpan Duration{};
    bool IsRounded = false; // the duration, to whole seconds
    Resource File;
    Resource Initialization; // of fragmented MP4
    std::optional<SegmentKey> InitializationKey;
    std::optional<SegmentKey> Key;
    QString LicenseAddress;                  // of a key that only the protection system can use
    bool IsGap = false;                      // the service does not have it
    std::optional<DateTime> ProgramDateTime; // given, or carried on from the segment before
};

struct MediaPlaylist {
    QList<Segment> Segments;
    TimeSpan TargetDuration{};
    bool HasEnded = false; // nothing will be added: a film, or a live stream that is over
};

// A single media playlist counts as a master playlist with one variant. Both throw MediaNotSupported.
MasterPlaylist ParseMasterPlaylist(const QByteArray& text, const QUrl& url);
MediaPlaylist ParseMediaPlaylist(
    const QByteArray& text, const QUrl& url, const PlaylistVariables& ofMaster = {}
);

// A live programme that can be watched from its beginning lists thousands of segments, every few seconds
// anew: these are read on a worker.
Task<MediaPlaylist> ReadMediaPlaylistAsync(
    Download playlist, PlaylistVariables ofMaster, CancellationToken cancellation
);

} // namespace Streaming
