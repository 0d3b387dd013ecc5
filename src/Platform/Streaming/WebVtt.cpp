#include "WebVtt.h"

#include <QRegularExpression>

namespace Streaming {

static TimeSpan ReadClock(const QString& text) { // [hh:]mm:ss.fff
    constexpr double Latest = 1e9;
    double seconds = 0;
    for (const QString& part : text.split(':'))
        seconds = seconds * 60 + part.toDouble();
    return FromSeconds(seconds < Latest ? seconds : Latest);
}

static TimeSpan ReadTimestampMap(const QString& line) { // X-TIMESTAMP-MAP=LOCAL:00:00:00.000,MPEGTS:900000
    constexpr double TicksPerSecond = 90'000;
    const TimeSpan local = ReadClock(line.section("LOCAL:", 1).section(',', 0, 0));
    const double media = line.section("MPEGTS:", 1).section(',', 0, 0).toDouble() / TicksPerSecond;
    constexpr double Latest = 1e9;
    return FromSeconds(std::abs(media) < Latest ? media : 0) - local;
}

WebVtt ParseWebVtt(const QByteArray& text) {
    static const QRegularExpression timing(R"(^([\d:.]+)\s+-->\s+([\d:.]+)\s*(.*)$)");
    WebVtt file;
    bool inCue = false; // between a line with times and the next empty one
    for (const QByteArray& bytes : text.split('\n')) {
        const QString line = QString::fromUtf8(bytes).trimmed();
        const auto times = timing.match(line);
        if (times.hasMatch()) {
            file.Cues +=
                Cue{ReadClock(times.captured(1)), ReadClock(times.captured(2)), {}, times.captured(3)};
            inCue = true;
        } else if (line.isEmpty()) {
            inCue = false;
        } else if (inCue) {
            QString& cueText = file.Cues.last().Text;
            cueText += cueText.isEmpty() ? line : "\n" + line;
        } else if (line.startsWith("X-TIMESTAMP-MAP=")) {
            file.TimestampOfZero = ReadTimestampMap(line);
        }
    }
    return file;
}

} // namespace Streaming
