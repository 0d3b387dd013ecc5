/*
 * Answers the requests of a loopback server from a test's own files or the generated streams. Each
 * path is recorded before it is looked up, playlists are then edited, and below live/ a media
 * playlist is cut to a window that moves with the clock. A path found in neither place ends in
 * KeyNotFound.
 */
#include "Origin.h"

#include "Platform/Streaming/Playlist.h"

#include <QFile>

namespace Testing {

Origin::Origin()
    : server_(New<Streaming::LoopbackServer>([this](QString path) { return AnswerAsync(path); })) {}

QByteArray Origin::ReadFile(const QString& path) {
    QFile file(QStringLiteral(STREAMS_FOLDER "/") + path);
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
}

Task<QByteArray> Origin::AnswerAsync(QString path) {
    Requests += path;
    const QString live = "live/";
    const bool isLive = path.startsWith(live);
    // A test's own file is looked up by the whole path, live/ and query included; the generated
    // one without either.
    QByteArray content =
        Files.value(path, ReadFile((isLive ? path.mid(live.size()) : path).section('?', 0, 0)));
    if (path.endsWith(".m3u8") && !Edit.first.isEmpty())
        content.replace(Edit.first, Edit.second);
    if (content.isNull())
        throw KeyNotFound();
    co_return isLive&& content.contains("#EXTINF") ? Slide(content) : content;
}

QByteArray Origin::Slide(const QByteArray& playlist) const {
    constexpr TimeSpan SegmentDuration = 4s;
    auto all = Streaming::ParseMediaPlaylist(playlist, {}).Segments;
    // Nine seconds after LiveStart, 10 + 9 / 4 gives 12, so segments 4 to 11 are sent, dated from
    // LiveStart - 24 s. The playlist needs at least eight segments.
    const qsizetype end =
        std::min<qsizetype>(all.size(), 10 + (Clock::Now() - LiveStart + LiveLead) / SegmentDuration);
    const qsizetype first = end - 8;
    const DateTime date = LiveStart + (first - 10) * SegmentDuration;
    QByteArray text =
        "#EXTM3U\n#EXT-X-TARGETDURATION:4\n#EXT-X-MEDIA-SEQUENCE:" + QByteArray::number(LiveSequence + first);
    text += "\n#EXT-X-PROGRAM-DATE-TIME:" + date.ToText(DateTime::Form::Milliseconds).toLatin1() + '\n';
    if (const QUrl initialization = all[first].Initialization.Url; !initialization.isEmpty())
        text += "#EXT-X-MAP:URI=\"" + initialization.toEncoded() + "\"\n";
    for (qsizetype i = first; i < end; ++i)
        text += "#EXTINF:4,\n" + all[i].File.Url.toString().toLatin1() + '\n';
    // Once the window reaches the last segment, the stream is marked as ended.
    return text + (end == all.size() ? "#EXT-X-ENDLIST\n" : "");
}

bool WaitUntil(const std::function<bool()>& condition) {
    for (const TimeSpan start = Clock::Elapsed(); !condition(); RunToEnd(Delay(10ms)))
        if (Clock::Elapsed() - start > 20s)
            return false;
    return true;
}

} // namespace Testing
