#pragma once
// Remux: turns a segment (MPEG-TS, fragmented MP4 or packed sound) into MPEG-TS on the player's one time
// line, without re-encoding. Parameter sets travel in band, so that segments of different variants can follow
// each other.

#include "Platform/Foundation/Foundation.h"

namespace Streaming {

// Timestamp of the player's position 0. It leaves room for decoding times before it.
constexpr TimeSpan TimestampOfStart = 10s;

// FFmpeg's HLS demuxer takes the first packet's decoding time as the start of the playlist, adds up the
// durations and, after a seek, drops every key frame before the sum: one millisecond costs a whole group of
// pictures. So a playlist's first segment begins with an empty packet, well before the others, its listed
// duration is longer by the difference of the first two values, and the player seeks earlier by nearly as
// much.
constexpr TimeSpan LeadIn = 1200ms;
constexpr TimeSpan LeadInOfLaterSegments = 1000ms;
constexpr TimeSpan SeekEarlier = 1100ms;

struct RemuxOptions {
    TimeSpan Start{};               // the segment's place on the player's time line
    std::optional<TimeSpan> Shift;  // from media time to player time, when an earlier segment has told it
    TimeSpan Leeway = 1h;           // a shift that puts the segment further from its place is not used
    std::optional<TimeSpan> Origin; // for the first segment of a playlist: its lead-in comes before this
    bool KeepsPicture = true;
    std::optional<int> Sound = 0; // which of the segment's sounds is kept
    QByteArray ParameterSets;     // of an earlier segment, for a picture without its own
};

struct RemuxedSegment {
    QByteArray Data;
    TimeSpan Start{}; // of its picture, else of its sound, on the player's time line
    TimeSpan End{};
    std::optional<TimeSpan> NewShift; // when it has timestamps, and none was given or the given was not used
    std::optional<TimeSpan> FirstKey; // where decoding can begin, when that is not at its first picture
    QString PictureCodec;             // empty without a picture
    QString SoundCodec;
    // Of a picture in H.264, unless each key frame has its own. Empty where an earlier segment has them.
    std::optional<QByteArray> ParameterSets;
};

// For workers. Throws MediaNotSupported.
RemuxedSegment Remux(const QByteArray& segment, const RemuxOptions& options);

// The shift, moved towards the wanted one by whole turns of the 33-bit timestamps of MPEG-TS.
TimeSpan CorrectWrap(TimeSpan shift, TimeSpan wanted);

} // namespace Streaming
