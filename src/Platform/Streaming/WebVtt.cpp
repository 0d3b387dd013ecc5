#include "WebVtt.h"

#include <QRegularExpression>

namespace Streaming {

// ---- Places

static std::optional<double> ReadShare(const QString& text) { // "90%"
    bool isNumber = false;
    const double percent = text.endsWith('%') ? text.chopped(1).toDouble(&isNumber) : 0;
    return isNumber && percent >= 0 && percent <= 100 ? std::optional(percent / 100) : std::nullopt;
}

static std::optional<double> ReadLine(const QString& text) { // a share, or lines from the top or the bottom
    constexpr double LineHeight = 0.06;
    bool isNumber = false;
    const int line = text.toInt(&isNumber);
    if (!isNumber || line == -1)
        return ReadShare(text);
    return std::clamp((line < 0) + line * LineHeight, 0.0, 1.0);
}

static CuePlace ReadPlace(const QString& text) { // "line:90% align:start"
    constexpr qsizetype Longest = 200;
    QHash<QString, QString> settings;
    for (const QString& setting : text.left(Longest).simplified().split(' '))
        settings[setting.section(':', 0, 0)] = setting.section(':', 1);
    const auto anchorOf = [](const QString& word) { // which point of the cue lies at its position
        return word == "start" || word.endsWith("left") ? 0
            : word == "end" || word.endsWith("right")   ? 1
                                                        : 0.5;
    };
    const double align = anchorOf(settings["align"]);
    const QString ownAnchor = settings["position"].section(',', 1);
    const double anchor = ownAnchor.isEmpty() ? align : anchorOf(ownAnchor);
    const double position = ReadShare(settings["position"].section(',', 0, 0)).value_or(align);
    const double room = anchor == 0 ? 1 - position
        : anchor == 1               ? position
                                    : 2 * std::min(position, 1 - position);

    constexpr double Narrowest = 0.2;
    CuePlace place{.Top = ReadLine(settings["line"].section(',', 0, 0))};
    place.Width = std::max(std::min(ReadShare(settings["size"]).value_or(1), room), Narrowest);
    place.Left = std::clamp(position - anchor * place.Width, 0.0, 1 - place.Width);
    place.Alignment = align == 0 ? Qt::AlignLeft : align == 1 ? Qt::AlignRight : Qt::AlignHCenter;
    return place;
}

// ---- Files

static TimeSpan ReadClock(const QString& text) { // [hh:]mm:ss.fff
    constexpr double Latest = 1e9;
    double seconds = 0;
    for (const QString& part : text.split(':'))
        seconds = seconds * 60 + part.toDouble();
    return FromSeconds(seconds < Latest ? std::max(seconds, 0.0) : Latest);
}

static TimeSpan ReadTimestampMap(const QString& line) { // X-TIMESTAMP-MAP=LOCAL:00:00:00.000,MPEGTS:900000
    constexpr double TicksPerSecond = 90'000;
    const TimeSpan local = ReadClock(line.section("LOCAL:", 1).section(',', 0, 0));
    const double media = line.section("MPEGTS:", 1).section(',', 0, 0).toDouble() / TicksPerSecond;
    constexpr double Latest = 1e9;
    return FromSeconds(std::abs(media) < Latest ? media : 0) - local;
}

static CueColors ReadColors(const QString& text) { // ::cue(.loud) { color: red }
    static const QRegularExpression rule(
        R"(::cue(?:\(\w*\.([\w-]+)\))?\s*\{(?:[^{}]*[;\s])?color\s*:\s*(#?\w+)\s*[;}])"
    );
    CueColors colors;
    for (const QRegularExpressionMatch& match : rule.globalMatch(text.left(text.indexOf("-->"))))
        colors[match.captured(1)] = match.captured(2);
    return colors;
}

WebVtt ParseWebVtt(const QByteArray& text) {
    static const QRegularExpression timing(R"(^([\d:.]+)\s+-->\s+([\d:.]+)\s*(.*)$)");
    WebVtt file{.Colors = ReadColors(QString::fromUtf8(text))};
    bool inCue = false; // between a line with times and the next empty one
    for (const QByteArray& bytes : text.split('\n')) {
        const QString line = QString::fromUtf8(bytes).trimmed();
        const auto times = timing.match(line);
        if (times.hasMatch()) {
            file.Cues += Cue{
                ReadClock(times.captured(1)), ReadClock(times.captured(2)), {}, ReadPlace(times.captured(3))
            };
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

// ---- Markup

static QString CharacterOf(const QString& entity) { // "amp", "#233"; null when it is unknown
    static const QHash<QString, QString> named{
        {"amp", "&"},
        {"lt", "<"},
        {"gt", ">"},
        {"quot", "\""},
        {"apos", "'"},
        {"nbsp", "\u00A0"},
        {"lrm", "\u200E"},
        {"rlm", "\u200F"},
    };
    if (!entity.startsWith('#'))
        return named.value(entity);
    const char32_t code =
        entity.startsWith("#x") ? entity.mid(2).toUInt(nullptr, 16) : entity.mid(1).toUInt();
    return code > 0 && code <= QChar::LastValidCodePoint ? QString::fromUcs4(&code, 1) : QString();
}

static QString ColorOf(const QStringList& classes, const CueColors& colors) {
    static const QStringList builtIn{"white", "lime", "cyan", "red", "yellow", "magenta", "blue", "black"};
    QString color;
    for (const QString& name : classes)
        if (!name.isEmpty())
            color = colors.value(name, builtIn.contains(name) ? name : color);
    return color;
}

QString ToStyledText(const QString& cueText, const CueColors& colors) {
    static const QRegularExpression piece(R"(<(/?)([\w:.-]+)[^<>]*>|&(#?\w+);|[^<&]+|.)");
    QString styled;
    QList<QPair<QString, QString>> open; // the names of the open tags, and what ends each
    const auto begin = [&](const QString& name, const QString& color) {
        QString end;
        if (name == "i" || name == "b" || name == "u") {
            styled += '<' + name + '>';
            end = "</" + name + '>';
        }
        if (!color.isEmpty()) {
            styled += "<font color=\"" + color + "\">";
            end.prepend("</font>");
        }
        open += {name, end};
    };
    begin({}, colors.value({}));
    for (const QRegularExpressionMatch& match : piece.globalMatch(cueText)) {
        QStringList classes = match.captured(2).split('.');
        const QString name = classes.takeFirst();
        if (name.isEmpty()) {
            const QString character = CharacterOf(match.captured(3));
            styled +=
                (character.isNull() ? match.captured() : character).toHtmlEscaped().replace('\n', "<br>");
        } else if (match.captured(1).isEmpty() && !name[0].isDigit()) { // a time has no end tag
            begin(name, ColorOf(classes, colors));
        } else if (open.last().first == name) {
            styled += open.takeLast().second;
        }
    }
    while (!open.isEmpty())
        styled += open.takeLast().second;
    return styled;
}

} // namespace Streaming
