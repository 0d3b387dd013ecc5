#pragma once
// Subtitles in the WebVTT format.

#include "Platform/Foundation/Foundation.h"

namespace Streaming {

// Where a cue stands, in parts of the picture's width and height.
struct CuePlace {
    std::optional<double> Top; // none: at the bottom
    double Left = 0;
    double Width = 1;
    Qt::Alignment Alignment = Qt::AlignHCenter;

    bool operator==(const CuePlace&) const = default;
};

struct Cue {
    TimeSpan Start{};
    TimeSpan End{};
    QString Text; // with its markup
    CuePlace Place;
};

// Of a STYLE block only colours count: by class, and under the empty name that of all cues.
using CueColors = QHash<QString, QString>;

struct WebVtt {
    QList<Cue> Cues;
    CueColors Colors;
    std::optional<TimeSpan> TimestampOfZero; // the media timestamp at cue time zero, when the file maps them
};

WebVtt ParseWebVtt(const QByteArray& text);

// As Text.StyledText reads it. Of the markup only italics, bold, underlines and colours are left.
QString ToStyledText(const QString& cueText, const CueColors& colors = {});

} // namespace Streaming
