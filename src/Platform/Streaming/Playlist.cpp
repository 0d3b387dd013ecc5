#include "Playlist.h"

#include "HlsAttributes.h"
#include "MediaFailure.h"

#include <cmath>
#include <QUrlQuery>

namespace Streaming {

namespace {
// One line of a playlist: "#TAG:value", or the address of what the tags before it describe.
class Line {
public:
    explicit Line(const QString& text) : text_(text), colon_(text.indexOf(':')) {}

    bool Is(const char* tag) const {
        return text_.startsWith('#') &&
            QStringView(text_).mid(1, colon_ < 0 ? -1 : colon_ - 1) == QLatin1StringView(tag);
    }
    bool IsAddress() const { return !text_.isEmpty() && !text_.startsWith('#'); }
    const QString& Text() const { return text_; }
    QString Value() const { return colon_ < 0 ? QString() : text_.mid(colon_ + 1); }

    QHash<QString, QString> Attributes() const {
        QHash<QString, QString> attributes;
        for (const HlsAttribute& attribute : ReadHlsAttributes(Value()))
            attributes.insert(attribute.Name.trimmed(), attribute.Value);
        return attributes;
    }

private:
    QString text_;
    qsizetype colon_;
};

// What EXT-X-DEFINE says. A variable may stand in a line many times.
class Variables {
public:
    Variables(const QUrl& url, PlaylistVariables ofMaster) : query_(url), ofMaster_(std::move(ofMaster)) {}

    const PlaylistVariables& All() const { return all_; }

    void Define(const Line& line) {
        const auto attributes = line.Attributes();
        if (const QString name = attributes["IMPORT"]; !name.isEmpty())
            all_[name] = ofMaster_.value(name);
        else if (const QString parameter = attributes["QUERYPARAM"]; !parameter.isEmpty())
            all_[parameter] = query_.queryItemValue(parameter, QUrl::FullyDecoded);
        else
            all_[attributes["NAME"]] = attributes["VALUE"];
    }

    QString PutInto(const QString& line) {
        QString filled;
        qsizetype done = 0;
        for (qsizetype start = 0; (start = line.indexOf("{$", start)) >= 0;) {
            const qsizetype end = line.indexOf('}', start) + 1;
            if (end == 0)
                break;
            const auto value = all_.constFind(line.mid(start + 2, end - start - 3));
            if (value != all_.constEnd()) {
                room_ -= value->size();
                if (room_ < 0)
                    throw MediaNotSupported("The playlist is too long.");
                filled += QStringView(line).sliced(done, start - done);
                filled += *value;
                done = end;
            }
            start = end;
        }
        return filled += QStringView(line).sliced(done);
    }

private:
    QUrlQuery query_;
    PlaylistVariables ofMaster_;
    PlaylistVariables all_;
    qsizetype room_ = 1 << 20; // for all that they add
};

QList<Line> ReadLines(QByteArray text, qsizetype longest, Variables& variables) {
    if (const QByteArray byteOrderMark = "\xEF\xBB\xBF"; text.startsWith(byteOrderMark))
        text.remove(0, byteOrderMark.size());
    if (!text.startsWith("#EXTM3U"))
        throw MediaNotSupported("The address leads to no playlist.");
    if (text.size() > longest) // the window stands still while it is read
        throw MediaNotSupported("The playlist is too long.");
    QList<Line> lines;
    lines.reserve(text.count('\n') + 1);
    for (const QByteArray& bytes : text.split('\n')) {
        const Line line(QString::fromUtf8(bytes.trimmed()));
        if (line.Is("EXT-X-DEFINE"))
            variables.Define(line);
        else
            lines += line.Text().contains("{$") ? Line(variables.PutInto(line.Text())) : line;
    }
    return lines;
}

QUrl Resolve(const QUrl& base, const QString& address) {
    return address.isEmpty() ? QUrl() : base.resolved(QUrl(address));
}

// Numbers come from outside. Within these bounds, sums of them stay far from overflowing.
TimeSpan ReadDuration(const QString& text) {
    constexpr double Longest = 3600;
    const double seconds = text.toDouble();
    return std::isfinite(seconds) ? FromSeconds(std::clamp(seconds, 0.0, Longest)) : TimeSpan();
}

qint64 ReadCount(const QString& text) {
    constexpr qint64 Highest = 1LL << 61; // some services number their segments by the date
    return std::clamp<qint64>(text.toLongLong(), 0, Highest);
}

// "length@offset"; without an offset, the range follows the one before.
Resource ReadRange(const QUrl& url, const QString& text, qint64 next) {
    const bool hasOffset = text.contains('@');
    constexpr qint64 Largest = 1LL << 40;
    const qint64 offset = hasOffset ? ReadCount(text.section('@', 1)) : next;
    return {url, std::min(offset, Largest), std::min(ReadCount(text.section('@', 0, 0)), Largest)};
}

QStringList ReadList(QString text) {
    return text.remove(' ').split(',', Qt::SkipEmptyParts);
}

Rendition ReadRendition(const Line& line, const QUrl& url) {
    const auto attributes = line.Attributes();
    return {
        .Kind =
            RenditionKind(InfoOf<RenditionKind>().Parse(QString(attributes["TYPE"]).remove('-')).value_or(0)),
        .Name = attributes["NAME"],
        .Language = attributes["LANGUAGE"],
        .Url = Resolve(url, attributes["URI"]),
        .IsDefault = attributes["DEFAULT"] == "YES",
        .IsForced = attributes["FORCED"] == "YES",
        .Characteristics = ReadList(attributes["CHARACTERISTICS"]),
        .Group = attributes["GROUP-ID"],
        .Channels = attributes["CHANNELS"].section('/', 0, 0).toInt(),
        .InStreamId = attributes["INSTREAM-ID"],
    };
}

Variant ReadVariant(const Line& line) {
    const auto attributes = line.Attributes();
    QStringList size = attributes["RESOLUTION"].split('x');
    return {
        .Bandwidth = attributes["BANDWIDTH"].toUInt(),
        .Resolution = size.size() == 2 ? QSize(size[0].toInt(), size[1].toInt()) : QSize(),
        .Codecs = ReadList(attributes["CODECS"]),
        .AudioGroup = attributes["AUDIO"],
    };
}

// The keys in force: one for each key format, and any of them opens the segment.
class Keys {
public:
    void Read(const Line& line) {
        const auto attributes = line.Attributes();
        if (attributes["METHOD"] == "NONE")
            byFormat_.clear();
        else
            byFormat_[attributes.value("KEYFORMAT", Plain)] = attributes;
    }

    std::optional<SegmentKey> Find(const QUrl& base) const { // that we can use
        const auto plain = byFormat_.value(Plain);
        if (plain["METHOD"] != "AES-128")
            return {};
        const QByteArray digits = plain["IV"].mid(2).toLatin1(); // without 0x
        const QByteArray vector =
            digits.isEmpty() ? digits : QByteArray::fromHex(digits.rightJustified(32, '0'));
        return SegmentKey{{Resolve(base, plain["URI"])}, vector};
    }

    void Apply(Segment& segment, const QUrl& base) const {
        segment.Key = Find(base);
        segment.LicenseAddress.clear();
        if (!segment.Key && !byFormat_.isEmpty()) {
            segment.LicenseAddress = byFormat_.value(PlayReady)["URI"];
            if (segment.LicenseAddress.isEmpty())
                throw MediaDecryptorMissing(
                    "The media is encrypted with " + byFormat_.first()["METHOD"] + '.'
                );
        }
    }

private:
    static constexpr auto Plain = "identity";
    static constexpr auto PlayReady = "com.microsoft.playready";

    QMap<QString, QHash<QString, QString>> byFormat_;
};
} // namespace

TimedMetadataKind Rendition::TextKind() const {
    if (Kind == RenditionKind::ClosedCaptions)
        return TimedMetadataKind::Caption;
    const bool describes = Characteristics.contains("public.accessibility.describes-video");
    return describes ? TimedMetadataKind::Description : TimedMetadataKind::Subtitle;
}

MasterPlaylist ParseMasterPlaylist(const QByteArray& text, const QUrl& url) {
    if (text.contains("\n#EXTINF:"))
        return {.Variants = {{.Url = url}}};
    MasterPlaylist playlist;
    Variables variables(url, {});
    Variant next;
    for (const Line& line : ReadLines(text, 1 << 20, variables)) {
        if (line.Is("EXT-X-MEDIA")) {
            playlist.Renditions += ReadRendition(line, url);
        } else if (line.Is("EXT-X-STREAM-INF")) {
            next = ReadVariant(line);
        } else if (line.IsAddress()) {
            next.Url = Resolve(url, line.Text());
            playlist.Variants += next;
        }
    }
    if (playlist.Variants.isEmpty())
        throw MediaNotSupported("The playlist is empty.");
    constexpr qsizetype Most = 1000; // the tracks are compared with each other
    if (playlist.Variants.size() > Most || playlist.Renditions.size() > Most)
        throw MediaNotSupported("The playlist offers too much.");
    std::ranges::stable_sort(playlist.Variants, {}, &Variant::Bandwidth);
    playlist.Variables = variables.All();
    return playlist;
}

MediaPlaylist ParseMediaPlaylist(const QByteArray& text, const QUrl& url, const PlaylistVariables& ofMaster) {
    constexpr qsizetype Most = 50'000; // of 2 s, they last for more than a day
    MediaPlaylist playlist;
    Variables variables(url, ofMaster);
    Segment next;
    QString range;
    Keys keys;
    for (const Line& line : ReadLines(text, 8 << 20, variables)) {
        if (line.Is("EXTINF")) {
            const QString duration = line.Value().section(',', 0, 0);
            next.Duration = ReadDuration(duration);
            next.IsRounded = !duration.contains('.');
        } else if (line.Is("EXT-X-TARGETDURATION")) {
            playlist.TargetDuration = ReadDuration(line.Value());
        } else if (line.Is("EXT-X-MEDIA-SEQUENCE")) {
            next.Sequence = ReadCount(line.Value());
        } else if (line.Is("EXT-X-DISCONTINUITY-SEQUENCE")) {
            next.Discontinuity = ReadCount(line.Value());
        } else if (line.Is("EXT-X-DISCONTINUITY")) {
            ++next.Discontinuity;
        } else if (line.Is("EXT-X-PROGRAM-DATE-TIME")) {
            next.ProgramDateTime = DateTime::Parse(line.Value());
        } else if (line.Is("EXT-X-MAP")) {
            const auto attributes = line.Attributes();
            next.Initialization = ReadRange(Resolve(url, attributes["URI"]), attributes["BYTERANGE"], 0);
            next.InitializationKey = keys.Find(url);
        } else if (line.Is("EXT-X-BYTERANGE")) {
            range = line.Value();
        } else if (line.Is("EXT-X-KEY")) {
            keys.Read(line);
        } else if (line.Is("EXT-X-GAP")) {
            next.IsGap = true;
        } else if (line.Is("EXT-X-ENDLIST")) {
            playlist.HasEnded = true;
        } else if (line.IsAddress()) {
            const qint64 end = next.File.Offset + next.File.Length;
            next.File = ReadRange(Resolve(url, line.Text()), std::exchange(range, {}), end);
            keys.Apply(next, url);
            if (playlist.Segments.size() == Most)
                throw MediaNotSupported("The playlist is too long.");
            playlist.Segments += next;
            next.IsGap = false;
            ++next.Sequence;
            if (next.ProgramDateTime)
                next.ProgramDateTime = *next.ProgramDateTime + next.Duration;
        }
    }
    return playlist;
}

Task<MediaPlaylist> ReadMediaPlaylistAsync(
    Download playlist, PlaylistVariables ofMaster, CancellationToken cancellation
) {
    constexpr qsizetype Short = 64 << 10;
    const auto read = [=] { return ParseMediaPlaylist(playlist.Data, playlist.Url, ofMaster); };
    if (playlist.Data.size() <= Short)
        co_return read();
    co_return co_await Wait(OnWorker(read), cancellation);
}

} // namespace Streaming
