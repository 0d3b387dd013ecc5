#pragma once
// Subtitles in the WebVTT format.

#include "Platform/Foundation/Foundation.h"

namespace Streaming {

struct Cue {
    TimeSpan Start{};
    TimeSpan End{};
    QString Text;     // with its markup
    QString Settings; // "line:90% align:start"
};

struct WebVtt {
    QList<Cue> Cues;
    std::optional<TimeSpan> TimestampOfZero; // the media timestamp at cue time zero, when the file maps them
};

WebVtt ParseWebVtt(const QByteArray& text);

} // namespace Streaming
