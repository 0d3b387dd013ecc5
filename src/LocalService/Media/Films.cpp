/*
 * Answers everything a player asks for: the payload that names its playlists, the playlists and
 * segments, preview pictures, moving clips and a key. A few films serve the whole catalogue, so
 * Payload picks one through FilmFor and hands out addresses under /streams, which FileOf later
 * answers from the films folder. FileOf reads a file whole, rewrites playlists for the channel and
 * for protected networks, and cuts out the requested range last. The channel's position follows
 * from the clock alone, and protection from the server's options. AddFilms binds these functions
 * to their addresses.
 */
#include "Films.h"

#include "FilmMaker.h"
#include "Licences.h"
#include "LocalService/Catalogue/Pages.h"
#include "LocalService/Catalogue/States.h"
#include "LocalService/Commerce/Plans.h"
#include "Module.h"

#include <QFile>
#include <QtEndian>

namespace LocalService {

namespace {
// FilmFor uses the position of a script in films.json as the index here, so an entry added or
// moved in one place must be added or moved in the other. The first entry also lends its segments
// to the channel. Only "winter" has a scene after the credits, from 46 s to 48 s.
constexpr Film Films[] = {
    // in the order of films.json
    {"harbour", 50s, 5s, 10s, 45s},
    {"orbit", 50s, 5s, 10s, 45s},
    {"winter", 50s, 5s, 10s, 41s, 46s, 48s},
};
constexpr const char* Channel = "channel";
constexpr const char* Protected = "-protected"; // ends the name of a network

QByteArray TypeOf(const QString& name) {
    static const QHash<QString, QByteArray> types{
        {"m3u8", "application/vnd.apple.mpegurl"},
        {"ts", "video/mp2t"},
        {"m4s", "video/iso.segment"},
        {"mp4", "video/mp4"},
        {"vtt", "text/vtt"},
        {"bif", "application/octet-stream"},
    };
    return types.value(name.section('.', -1), "application/octet-stream");
}

QByteArray ReadFile(const QString& path) {
    QFile file(path);
    if (!file.open(QFile::ReadOnly))
        throw Refusal(404, "media.missing", "The film is not there.");
    return file.readAll();
}

// "bytes=100-199": players and clips ask for parts.
void TakePart(Answer& answer, const QByteArray& range) {
    // Two forms count, "first-last" and "first-". A suffix such as "bytes=-500" or a list of
    // ranges does not match, and the whole body then goes out unchanged, as it does when the first
    // byte lies behind the end.
    static const QRegularExpression form(R"(^bytes=(\d+)-(\d*)$)");
    const auto match = form.match(QString::fromLatin1(range));
    const qint64 size = answer.Body.size();
    const qint64 first = match.captured(1).toLongLong();
    if (!match.hasMatch() || first >= size)
        return;
    // An open end or one that is too large becomes the last byte. Of a body of 1000 bytes,
    // "bytes=900-" and "bytes=900-5000" both give 999, so 100 bytes go out under "bytes
    // 900-999/1000".
    const qint64 last =
        match.captured(2).isEmpty() ? size - 1 : std::min(match.captured(2).toLongLong(), size - 1);
    answer.Status = 206;
    answer.Headers.Add("Content-Range", QString("bytes %1-%2/%3").arg(first).arg(last).arg(size).toLatin1());
    answer.Body = answer.Body.mid(first, last - first + 1);
}

// Made when somebody first wants to see it.
Answer SendClip(const Server& server, const Request& request) {
    const Ref<Title> title = Catalogue::Get().FindTitle(request.Parts["title"]);
    if (!title || server.Options.Films.isEmpty())
        throw Refusal(404, "media.missing");
    const Painting::Motif motif{title->Scene, title->Tone, title->Number};
    // The name holds everything the picture depends on. A title that gets another scene, tone or
    // number, or a new edition of the painter, thus leads to a new file instead of an outdated
    // one.
    const QString path = QString("%1/%2-%3-%4-%5-%6.mp4")
                             .arg(server.Options.Films, title->Id, motif.Scene, motif.Tone)
                             .arg(motif.Seed)
                             .arg(Painting::Edition);
    Answer answer;
    answer.Type = "video/mp4";
    // The function is stored in the answer and outlives this call, so it holds copies. The folder
    // is copied by name, because a plain [=] would copy the whole server behind the reference.
    answer.Make = [=, folder = server.Options.Films] {
        return Keep(path, [&] { return MakeClip(motif, folder); });
    };
    return answer;
}

// What the channel shows of a film: boats, without title and end. It has no words, which would tell the
// film's story.
QByteArray OnChannel(const QString& name, const QByteArray& playlist) {
    if (name.startsWith("master")) {
        QString text = playlist;
        // The renditions go and so does the attribute that refers to their group: a stream that
        // names a group which is not declared makes the playlist invalid.
        text.remove(QRegularExpression("#EXT-X-MEDIA:[^\n]*(TYPE=SUBTITLES|describes-video)[^\n]*\n"));
        return text.remove(",SUBTITLES=\"text\"").toUtf8();
    }
    const QString tag = "#EXTINF:";
    const QStringList segments = QString(playlist).split(tag).mid(1);
    // Cuts out the part from five to seven eighths of the film. With 10 segments, first is 50 / 8
    // = 6 and the end 70 / 8 = 8, so segments 6 and 7 remain. The header was dropped by mid(1),
    // and the end tag goes with the last segment; LivePlaylist writes a header of its own.
    const qsizetype first = segments.size() * 5 / 8;
    const QStringList boats = segments.mid(first, segments.size() * 7 / 8 - first);
    return LivePlaylist((tag + boats.join(tag)).toUtf8(), Clock::Now());
}

Answer FileOf(const Server& server, const Request& request) {
    const QString film = request.Parts["film"];
    const QString name = request.Parts["file"];
    const bool isLive = film == Channel;
    const bool isKnown =
        isLive || std::ranges::any_of(Films, [&](const Film& known) { return film == known.Id; });
    // The film must be in the table before it becomes part of a path. A name without a dot is
    // refused too, which keeps the file "key" in the folder of "winter" out of this address; /keys
    // serves it instead.
    if (!isKnown || !name.contains('.') || name.startsWith('.'))
        throw Refusal(404, "media.missing");
    const QString folder = server.Options.Films + '/' + (isLive ? Films[0].Id : film) + '/';
    Answer answer;
    answer.Type = TypeOf(name);
    answer.Headers.Add("Accept-Ranges", "bytes");
    answer.Body = ReadFile(folder + name);
    if (isLive && name.endsWith(".m3u8")) {
        answer.Body = OnChannel(name, answer.Body);
        answer.Headers.Add("Cache-Control", "no-cache");
    }
    // Runs after the channel's rewriting, which would drop the key tags again. Master playlists
    // may pass through as well: they have no segments, and ProtectPlaylist returns them as they
    // are.
    if (request.Parts["cdn"].endsWith(Protected) && name.endsWith(".m3u8") && !name.startsWith("subtitles"))
        answer.Body = ProtectPlaylist(answer.Body, film);
    // Must stay the last step, since the range and the total size refer to the body as it is sent,
    // not to the file on disk.
    TakePart(answer, request.Headers.Value("Range"));
    return answer;
}

// Offers the same film on two networks, "a" with priority 1 and "b" with 2. The suffix in the
// network's name is what tells FileOf to announce a licence, for instance
// /streams/a-protected/winter/master.m3u8.
Json Playlists(const Server& server, const QString& film, bool isProtected, const Json& tracking) {
    Json urls = Json::Array();
    int priority = 0;
    for (const QString cdn : {"a", "b"})
        urls.Add(Fields({
            {"priority", ++priority},
            {"url",
             QString("%1/streams/%2/%3/master.m3u8")
                 .arg(server.Origin(), isProtected ? cdn + Protected : cdn, film)},
            {"tracking", tracking},
        }));
    return urls;
}

Json PlayheadOf(const Server& server, const Claims& caller, const QString& content) {
    // Each step may come up empty: no account, no profile chosen, nothing watched. All of these,
    // and a title watched to its end, give "NoPlayhead", so that playback starts at the beginning.
    const Ref<Account> account = server.State.FindAccount(caller.Account);
    const Ref<Profile> profile = account ? account->Find(caller.Profile) : Ref<Profile>();
    const Ref<Bookmark> bookmark = profile ? profile->FindBookmark(content) : Ref<Bookmark>();
    if (!bookmark || bookmark->IsFinished())
        return Fields({{"status", "NoPlayhead"}});
    return Fields({
        {"position", qint64(ToSeconds(bookmark->Position))},
        {"last_updated", bookmark->Occurred.ToText(DateTime::Form::Milliseconds)},
        {"status", "PlayheadFound"},
    });
}

Json Tracks(const char* kind) {
    Json tracks = Json::Array();
    for (const auto& [language, name] : {std::pair("en", "English"), std::pair("de", "Deutsch")}) {
        Json track = Fields({{"name", name}, {"language", language}});
        if (kind == QString("subtitles"))
            track.Add("forced", false);
        tracks.Add(track);
    }
    return tracks;
}

// What keeps the viewer from a title: a profile that was deleted; its rating; and from a film for adults
// only, an age that is not proved, or no PIN that keeps others out.
std::vector<Json> MissingFor(const Title& title, const Viewer& viewer) {
    // The first two reasons are final and are returned alone. Those for adult titles are
    // collected, so a viewer who lacks both the proof of age and the PIN hears of both at once.
    if (viewer.IsChild && !viewer.Profile)
        return {Fields({{"code", "profile-missing"}})};
    if (!viewer.MayWatch(title))
        return {Fields({{"code", "parental-controls-restricted"}})};
    std::vector<Json> missing;
    if (!StateOf(title)[u"isForAdultsOnly"].ToBool())
        return missing;
    if (!viewer.Profile || !viewer.Profile->Attributes[u"isAge21Verified"].ToBool())
        missing.push_back(Fields({{"code", "age-not-verified"}}));
    if (!viewer.Profile || viewer.Profile->Pin.isEmpty())
        missing.push_back(Fields({{"code", "pin-missing"}}));
    return missing;
}

// Everything that a player needs to know before it asks for the first playlist.
Answer Payload(const Server& server, const Request& request) {
    const QString content = request.Parts["content"];
    const bool isLive = content.startsWith("live-");
    // For "live-a-b" the catalogue is searched for "a-b", everything behind the first hyphen. A
    // channel may be absent from it, so item can be empty from here on; for other content that is
    // a 404.
    const std::optional<Item> item = Catalogue::Get().Find(isLive ? content.section('-', 1) : content);
    if (!isLive && !item)
        throw Refusal(404, "media.missing", content);
    const Viewer viewer = ViewerOf(server, *request.Caller);
    if (!viewer.Account || !MayPlay(*viewer.Account, content))
        throw Refusal(403, "not-entitled");
    if (item)
        if (const auto missing = MissingFor(*item->Title, viewer); !missing.empty())
            return {Fields({{"errors", Items(missing)}}), 403};
    // Comes after the questions of rights, so a viewer who may not watch learns that reason even
    // while the films are still being made.
    if (!AreFilmsMade(server.Options.Films))
        throw Refusal(404, "media.not-playable", "The films are still to be made.");
    const QString film = isLive ? QString(Channel) : QString(FilmFor(content).Id);
    const Json facts = Fields({{"contentId", content}, {"mediaId", content}, {"film", film}});
    const Json tracking = Fields({{"telemetry", facts}, {"qos", facts}, {"conviva", facts}});
    const bool isProtected = server.Options.ProtectedTitles.contains(content);
    const QStringList drms = isProtected ? QStringList{"PLAYREADY"} : QStringList();
    Json stream = Fields({
        {isLive ? "slide" : "complete", Playlists(server, film, isProtected, tracking)},
        {"attributes", Fields({{"videoRanges", Items(QStringList{"SDR"})}, {"drms", Items(drms)}})},
        {"renditions",
         Fields({{"audio", Tracks("audio")}, {"subtitles", isLive ? Json::Array() : Tracks("subtitles")}})},
    });
    const Json thumbnails = Fields({
        {"rel", "bif"},
        {"href", server.Origin() + "/thumbnails/" + film + "?type=bif"},
        {"method", "GET"},
        {"headers", Json::Object()},
    });
    Json payload = Fields({{"stream", stream}, {"tracking", tracking}});
    if (!isLive) {
        payload.Add("playhead", PlayheadOf(server, *request.Caller, content));
        payload.Add("thumbnails", Fields({{"bif", thumbnails}}));
    }
    return payload;
}

Answer Thumbnails(const Server& server, const Request& request) {
    const QString film = request.Parts["film"];
    const QString resolution = request.Value("resolution").isEmpty() ? "MED" : request.Value("resolution");
    const QHash<QString, int> widths{{"LOW", 160}, {"MED", 320}, {"HIGH", 480}};
    if (!widths.contains(resolution))
        throw Refusal(404, "thumbnails-unavailable", resolution);
    const QString file = film + '/' + resolution.toLower() + ".bif";
    const QByteArray bif = ReadFile(server.Options.Films + '/' + file);
    // Reads a little-endian number of 32 bits from the file's header: the count of pictures stands
    // at byte 12, the interval between them at byte 16.
    const auto number = [&](int at) { return qint64(qFromLittleEndian<quint32>(bif.constData() + at)); };
    const Json presentation = Fields({
        {"presentationType", "MAIN"},
        {"thumbnailCount", number(12)},
        {"offsetMilliseconds", 0},
        {"paths", Items(QStringList{server.Origin() + "/streams/a/" + file})},
    });
    const Json set = Fields({
        {"resolution", resolution},
        {"thumbnailWidth", widths[resolution]},
        {"thumbnailHeight", widths[resolution] * 9 / 16},
        {"intervalMilliseconds", number(16)},
        {"totalBytes", qint64(bif.size())},
        {"presentations", Items(std::vector<Json>{presentation})},
    });
    return Fields({{"bifs", Items(std::vector<Json>{set})}});
}
} // namespace

const Film& FilmFor(const QString& itemId) {
    const Ref<Title> title = Catalogue::Get().FindTitle(itemId.section('.', 0, 0));
    if (!title)
        return Films[0];
    // An item's id may have parts behind a dot; the title is what stands before the first one. A
    // script without the scene yields the count of its shots, which ranks it behind every script
    // that has it. This comparison holds only while all scripts are equally long.
    const auto& scripts = ReadData("films.json").Members(); // all of the same length
    const auto shotOf = [&](const Json& script) { // the first with the title's scene, or behind the last
        const auto& shots = script[u"shots"].Members();
        const auto sceneOf = [](const Json& shot) { return shot[u"scene"].ToText(); };
        return std::ranges::find(shots, title->Scene, sceneOf) - shots.begin();
    };
    const auto soonest = std::ranges::min_element(scripts, {}, shotOf);
    const bool isShown = shotOf(*soonest) < std::ssize((*soonest)[u"shots"].Members());
    // When no script has the scene, the title's number spreads such titles over the films: number
    // 7 gives 7 % 3 = 1, "orbit". The choice is the same at every call, so the payload and other
    // callers agree on the film.
    return Films[isShown ? soonest - scripts.begin() : title->Number % int(std::size(Films))];
}

QString ClipFor(const Server& server, const QString& titleId) {
    return server.Options.Films.isEmpty() ? QString() : server.Origin() + "/clips/" + titleId + ".mp4";
}

QByteArray LivePlaylist(const QByteArray& filmPlaylist, DateTime now) {
    constexpr double Window = 120;
    struct Segment {
        QByteArray Duration;
        QByteArray Name;
    };
    std::vector<Segment> segments;
    double length = 0;
    for (const QByteArray& line : filmPlaylist.split('\n')) {
        if (line.startsWith("#EXTINF:")) {
            // The duration is kept as text and written out again unchanged; only the sums use its
            // value as a number.
            segments.push_back({line.mid(8).split(',').first(), {}});
            length += segments.back().Duration.toDouble();
        } else if (!line.startsWith('#') && !line.isEmpty() && !segments.empty()) {
            segments.back().Name = line;
        }
    }
    // Without segments the length would be 0 and the division below meaningless.
    if (segments.empty())
        return filmPlaylist;

    // The channel has run since 1970: its clock alone says which round and which segment it has come to.
    const double time = ToSeconds(now.SinceUnix());
    // Example with two segments of 5 s at second 1003: length is 10, round 100, start 1000 and
    // last 200. Segments are numbered through since 1970, so every request gives the same segment
    // the same number, even after a restart.
    const qint64 round = qint64(time / length);
    double start = double(round) * length;
    qint64 last = round * qint64(segments.size());
    for (const Segment& segment : segments) {
        // The loop stops at the segment that is still running. Lines are written for numbers below
        // last, so a segment is listed once its time has passed, as with a real broadcast.
        if (start + segment.Duration.toDouble() > time)
            break;
        start += segment.Duration.toDouble();
        ++last;
    }
    qint64 first = last;
    double begin = start;
    // Goes back until at least 120 s are covered. In the example that takes 24 steps, to first =
    // 176 and begin = 880.
    while (start - begin < Window)
        begin -= segments[std::size_t(--first % qint64(segments.size()))].Duration.toDouble();

    // The discontinuity sequence counts the film's restarts before the first listed segment, that
    // is first / count rounded up: (176 + 2 - 1) / 2 = 88. It has to grow exactly when a
    // discontinuity tag leaves the window. No end tag is written, which makes players load the
    // list again.
    QByteArray text = "#EXTM3U\n#EXT-X-VERSION:6\n#EXT-X-TARGETDURATION:5\n#EXT-X-MEDIA-SEQUENCE:" +
        QByteArray::number(first) + "\n#EXT-X-DISCONTINUITY-SEQUENCE:" +
        QByteArray::number((first + qint64(segments.size()) - 1) / qint64(segments.size())) + '\n';
    double date = begin;
    for (qint64 i = first; i < last; ++i) {
        const Segment& segment = segments[std::size_t(i % qint64(segments.size()))];
        if (i % qint64(segments.size()) == 0)
            text += "#EXT-X-DISCONTINUITY\n";
        const QString moment = DateTime::FromUnix(FromSeconds(date)).ToText(DateTime::Form::Milliseconds);
        text += "#EXT-X-PROGRAM-DATE-TIME:" + moment.toLatin1() + '\n';
        text += "#EXTINF:" + segment.Duration + ",\n" + segment.Name + '\n';
        date += segment.Duration.toDouble();
    }
    return text;
}

void AddFilms(Server& server) {
    // The stored handler refers to the server, which owns the routes, and holds a copy of run.
    const auto add =
        [&server](const char* endpoint, const char* method, const char* path, Caller who, auto run) {
            server.Routes.Add(
                {.Endpoint = endpoint, .Method = method, .Path = path, .Who = who},
                [&server, run](const Request& request) { return run(server, request); }
            );
        };
    // Payload reads the path and the caller but no body, so GET and POST can share it. It
    // dereferences request.Caller, so these addresses must not be opened to Caller::Anyone.
    add("media/mediaPayload", "GET", "/playback/{content}/{scenario}", Caller::Device, Payload);
    add("media/postMediaPayload", "POST", "/playback/{content}/{scenario}", Caller::Device, Payload);
    add("media/bifThumbnails", "GET", "/thumbnails/{film}", Caller::Device, Thumbnails);
    add("media/bifThumbnail", "GET", "/streams/{cdn}/{film}/{file}", Caller::Anyone, FileOf);
    add("", "GET", "/clips/{title}.mp4", Caller::Anyone, SendClip);
    add("drm/tulmKey",
        "GET",
        "/keys/{film}",
        Caller::Device,
        [](const Server& service, const Request& request) {
            // Of the films, this one has a key file; for the others the answer is a 404.
            const bool isEncrypted = request.Parts["film"] == "winter";
            if (!isEncrypted)
                throw Refusal(404, "key.not-found");
            Answer answer;
            answer.Type = "application/octet-stream";
            answer.Body = ReadFile(service.Options.Films + "/winter/key");
            return answer;
        });
    AddLicences(server);
    add("adEngine/setTokenPost",
        "POST",
        "/advertising/token",
        Caller::Device,
        [](const Server&, const Request&) {
            Answer answer;
            answer.Headers.Add("Set-Cookie", "advertising=local; Path=/");
            return answer;
        });
}

} // namespace LocalService
