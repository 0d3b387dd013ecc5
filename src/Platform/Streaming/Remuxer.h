#pragma once
// Remux: turns a segment (MPEG-TS or fragmented MP4) into MPEG-TS on the player's one time line, without
// re-encoding. Parameter sets travel in band, so that segments of different variants can follow each other.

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
    TimeSpan Start{};              // the segment's place on the player's time line
    std::optional<TimeSpan> Shift; // from media time to player time, when an earlier segment has told it
    bool IsFirst = false;          // of its playlist: gets the lead-in
};

struct RemuxedSegment {
    QByteArray Data;
    TimeSpan Shift{};
};

// For workers. Throws MediaNotSupported.
RemuxedSegment Remux(const QByteArray& segment, const RemuxOptions& options);

} // namespace Streaming
