/*
 * Paints films from scripts and has ffmpeg encode them as HLS, with sounds, subtitles, thumbnails
 * and a master playlist in a folder for each film. MakeFilmsAsync starts two workers for a script,
 * one for the pictures and one for the rest; they write different files and share a frame counter,
 * from which the progress is worked out. Frames go from PaintShot through PaintMoment to an
 * Encoder, which feeds them to ffmpeg's standard input. A mark written at the very end tells
 * AreFilmsMade that the set is complete and tells MakeClip its scale. MakeClip uses the same
 * painting for one short clip that it returns as bytes.
 */
#include "FilmMaker.h"

#include "LocalService/Painting/Lettering.h"
#include "LocalService/Painting/Scene.h"
#include "LocalService/Server/Data.h"
#include "Music.h"

#include <cmath>
#include <QBuffer>
#include <QDir>
#include <QImage>
#include <QProcess>
#include <QTemporaryDir>
#include <QtEndian>

namespace LocalService {

using namespace Painting;

namespace {
constexpr int FramesPerSecond = 24;
constexpr QSize PaintedSize(1280, 720);
constexpr int SegmentSeconds = 4;
const char* const MadeMark = "made-2"; // counts up when the films change; holds the scale of their pictures

// Size is meant for a scale of 1. Codec goes into the master playlist and is not passed to ffmpeg,
// so it has to fit what the encoder produces.
struct Variant {
    QSize Size;
    int Rate; // kbit/s
    const char* Codec;
};
// The position is the name of the playlist, 0.m3u8 to 3.m3u8, and the number of the filter output.
// Another entry also needs a larger split in Arguments.
constexpr Variant Variants[] = {
    {{1920, 1080}, 4800, "avc1.42c028"},
    {{1280, 720}, 2400, "avc1.42c01f"},
    {{960, 540}, 1200, "avc1.42c01f"},
    {{640, 360}, 600, "avc1.42c01e"},
};
// Without it, a player guesses by the size of the picture, and each variant looks different.
const QStringList ColorDescription{
    "-colorspace",
    "bt709",
    "-color_primaries",
    "bt709",
    "-color_trc",
    "bt709",
};

// The URIs have to match the names that MakeSoundsAndSubtitles hands out, and the group names
// "audio" and "text" those in MakeMaster.
constexpr const char* SoundsAndSubtitles = R"m3u(#EXTM3U
#EXT-X-VERSION:6
#EXT-X-INDEPENDENT-SEGMENTS
#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID="audio",NAME="English",LANGUAGE="en",DEFAULT=YES,AUTOSELECT=YES,CHANNELS="2",URI="en.m3u8"
#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID="audio",NAME="Deutsch",LANGUAGE="de",DEFAULT=NO,AUTOSELECT=YES,CHANNELS="2",URI="de.m3u8"
#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID="audio",NAME="English (audio description)",LANGUAGE="en",DEFAULT=NO,AUTOSELECT=YES,CHANNELS="2",CHARACTERISTICS="public.accessibility.describes-video",URI="en-described.m3u8"
#EXT-X-MEDIA:TYPE=SUBTITLES,GROUP-ID="text",NAME="English",LANGUAGE="en",DEFAULT=NO,AUTOSELECT=YES,FORCED=NO,URI="subtitles-en.m3u8"
#EXT-X-MEDIA:TYPE=SUBTITLES,GROUP-ID="text",NAME="Deutsch",LANGUAGE="de",DEFAULT=NO,AUTOSELECT=YES,FORCED=NO,URI="subtitles-de.m3u8"
#EXT-X-MEDIA:TYPE=SUBTITLES,GROUP-ID="text",NAME="English (SDH)",LANGUAGE="en",DEFAULT=NO,AUTOSELECT=YES,FORCED=NO,CHARACTERISTICS="public.accessibility.describes-music-and-sound",URI="subtitles-en-sdh.m3u8"
)m3u";

// The layers lie from back to front and are larger than the frame they are shown in.
struct Shot {
    Motif Motif;
    std::vector<QImage> Layers;
};

// Both lengths are cut to even numbers, because yuv420p halves the colour in both directions.
// 1280x720 at 1.14 is 1459.2x820.8 and becomes 1458x820. The least is 2, however small the scale.
QSize Scaled(QSize size, double scale) {
    const auto even = [](double length) { return std::max(2, int(length / 2) * 2); };
    return {even(size.width() * scale), even(size.height() * scale)};
}

// Larger than the frame, so that the layers have room to move.
Shot PaintShot(const Motif& motif, QSize frame) {
    // Leaves about 7 percent of the frame free on each side. PaintMoment moves the front layer by
    // 3.5 percent either way, and slightly more while a shot fades out.
    constexpr double Room = 1.14;
    const QSize size = Scaled(frame, Room);
    Shot shot{.Motif = motif};
    for (int i = 0; i < LayerCount(motif); ++i) {
        // The backmost layer covers everything and needs no alpha; those before it have to let it
        // show through.
        QImage layer(size, i == 0 ? QImage::Format_RGB32 : QImage::Format_ARGB32_Premultiplied);
        // A new QImage holds undefined pixels.
        layer.fill(Qt::transparent);
        QPainter painter(&layer);
        painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
        PaintLayer(painter, size, motif, i);
        shot.Layers.push_back(layer);
    }
    return shot;
}

// What falls from the sky goes on falling.
double FallOf(const Shot& shot, int layer) {
    // Only the front layer can fall; the scenery behind it stands.
    if (layer + 1 < int(shot.Layers.size()))
        return 0;
    return shot.Motif.Scene == "snow" ? 0.055 : shot.Motif.Scene == "street" ? 1.3 : 0; // heights a second
}

QImage PaintMoment(const Shot& shot, QSize frame, double seconds, double length) {
    QImage moment(frame, QImage::Format_RGB32);
    QPainter painter(&moment);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    // Runs from -0.5 to 0.5 over the shot, so that the layers are centred at half time. It goes
    // past 0.5 when PaintFrame carries a shot on into the next one.
    const double t = seconds / length - 0.5;
    for (int i = 0; i < int(shot.Layers.size()); ++i) {
        const QImage& layer = shot.Layers[i];
        // From 0.12 at the back to 1 in front: three layers get 0.12, 0.56 and 1. The nearer a
        // layer, the further it moves, which gives the depth. The maximum keeps a single layer
        // from dividing by zero.
        const double depth = 0.12 + 0.88 * i / std::max<double>(1, shot.Layers.size() - 1);
        const double zoom = 1 + 0.05 * depth * (t + 0.5);
        QTransform place;
        // Qt applies the last of these steps first: the layer is centred on the origin, zoomed
        // there, then put in the middle of the frame with its drift. In a frame 1280 wide the
        // front layer drifts from -44.8 to 44.8 pixels.
        place.translate(frame.width() / 2.0 + t * depth * frame.width() * 0.07, frame.height() / 2.0);
        place.scale(zoom, zoom);
        place.translate(-layer.width() / 2.0, -layer.height() / 2.0);
        const double fall = FallOf(shot, i);
        // Starts again after one height: at 1.3 heights a second, the layer is 0.3 of its height
        // down after one second. The second copy below, one height further up, fills the gap that
        // opens at the top.
        const double fallen = std::fmod(seconds * fall, 1.0) * layer.height();
        painter.setTransform(place);
        painter.drawImage(QPointF(0, fallen), layer);
        if (fall > 0)
            painter.drawImage(QPointF(0, fallen - layer.height()), layer);
    }
    // The painter has to let go of the image before it is returned.
    painter.end();
    return moment;
}

// Gives a transparent picture of the frame's size, so that PaintFrame can fade it as a whole.
QImage DrawText(QSize frame, const QString& title, const Palette& palette, const QString& below) {
    QImage image(frame, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    const double height = frame.height();
    const QRectF box(frame.width() * 0.2, height * 0.3, frame.width() * 0.6, height * 0.3);
    PaintTitle(painter, box, title, Hand::Classic, palette, Qt::AlignCenter);
    QFont font("Inter Display");
    // A pixel size has to be above zero, which tiny frames would miss: a height of 28 gives 0.84,
    // cut to 0.
    font.setPixelSize(std::max(1, int(height * 0.03)));
    font.setLetterSpacing(QFont::PercentageSpacing, 112);
    painter.setFont(font);
    painter.setPen(Faded(Qt::white, 0.85));
    painter.drawText(QRectF(0, height * 0.67, frame.width(), height * 0.05), Qt::AlignCenter, below);
    return image;
}

// One ffmpeg that takes raw pictures or sound and writes files.
class Encoder {
public:
    explicit Encoder(const QStringList& arguments) {
        // ffmpeg's messages go to this program's own error output.
        process_.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        process_.start("ffmpeg", QStringList{"-v", "error", "-y"} + arguments);
        if (!process_.waitForStarted())
            throw FilmFailure("ffmpeg cannot be started.");
    }

    // QProcess only queues what it is given, and painting can outrun ffmpeg. Waiting above 64 MB
    // bounds the memory: a frame of 1280x720 has 3,686,400 bytes, so about 17 of them may be
    // queued. A minute without any progress counts as failure.
    void Write(const char* bytes, qint64 size) {
        constexpr qint64 MostAhead = 64'000'000;
        process_.write(bytes, size);
        while (process_.bytesToWrite() > MostAhead)
            if (!process_.waitForBytesWritten(60'000))
                throw FilmFailure("ffmpeg takes no more pictures.");
    }

    void Finish() {
        // The end of its input tells ffmpeg that the film is complete. What is still queued is
        // written while waiting.
        process_.closeWriteChannel();
        if (!process_.waitForFinished(600'000) || process_.exitCode() != 0)
            throw FilmFailure("ffmpeg could not encode a film.");
    }

private:
    // If an exception comes before Finish, the destructor kills ffmpeg and waits for its end.
    QProcess process_;
};

// How ffmpeg writes one playlist with its segments.
QStringList Playlist(const QString& folder, const QString& name, bool isFragmented) {
    // The path of the playlist comes last, as ffmpeg applies options to the output that follows
    // them; callers put their codec options in front. The two zeros keep a transport stream from
    // starting with an offset, so that pictures, sound and the MPEGTS:0 of the subtitles agree.
    QStringList arguments{
        "-f",
        "hls",
        "-hls_time",
        QString::number(SegmentSeconds),
        "-hls_playlist_type",
        "vod",
        "-muxdelay",
        "0",
        "-muxpreload",
        "0",
    };
    const QString extension = isFragmented ? "m4s" : "ts";
    // A bare name, since ffmpeg puts this file beside the playlist. It carries the playlist's name
    // so that variants do not overwrite each other's.
    if (isFragmented)
        arguments += {"-hls_segment_type", "fmp4", "-hls_fmp4_init_filename", name + "-init.mp4"};
    return arguments +
        QStringList{
            "-hls_segment_filename", folder + '/' + name + "-%03d." + extension, folder + '/' + name + ".m3u8"
        };
}

// The work on one script. Each worker has an instance of its own, so the thumbnails need no lock;
// the counter is shared and therefore atomic.
class FilmInMaking {
public:
    FilmInMaking(const Json& script, QString folder, const FilmFormat& format, std::atomic<int>& frames)
        : script_(script),
          id_(script[u"id"].ToText()),
          folder_(std::move(folder)),
          format_(format),
          frame_(Scaled(PaintedSize, format.Scale)),
          framesDone_(frames) {}

    static int FramesOf(const Json& script, const FilmFormat& format) {
        // The frames of a shot are cut to a whole number before multiplying, as in MakePictures;
        // otherwise the progress would not fit the frames painted. Five shots of 10 seconds give
        // 240 * 5 = 1200.
        return int(ToSeconds(format.ShotLength) * FramesPerSecond) * int(script[u"shots"].Members().size());
    }

    // The first shot, a title over the second, the story, the end over the last. Many titles of the catalogue
    // play it, so that it has no name.
    void MakePictures() {
        // ffmpeg reads the key files named in its arguments, so they have to exist before it
        // starts.
        MakeKey();
        Encoder encoder(Arguments());
        const auto& shots = script_[u"shots"].Members();
        const int perShot = int(ShotSeconds() * FramesPerSecond);
        // Empty for the first shot, which therefore has nothing to fade from.
        Shot before;
        for (int number = 0; number < int(shots.size()); ++number) {
            const Motif motif{shots[number][u"scene"].ToText(), shots[number][u"tone"].ToText(), 40 + number};
            const Shot shot = PaintShot(motif, frame_);
            QImage text;
            if (number == 1)
                text = DrawText(
                    frame_, "A\u00a0Quillon\u00a0Film", Palette::Of(motif.Tone), "FIFTY SECONDS OF IT"
                );
            // Stands after the title, so in a film of two shots the end replaces it.
            if (number + 1 == int(shots.size()))
                text = DrawText(
                    frame_, "The End", Palette::Of(motif.Tone), "PAINTED AND PLAYED ON YOUR OWN MACHINE"
                );
            PaintFrames(encoder, before, shot, text, number * perShot, perShot);
            // Cheap, as copies of a QImage share their pixels.
            before = shot;
        }
        encoder.Finish();
        MakeThumbnails();
    }

    // All that goes with the pictures. It does not wait for them.
    void MakeSoundsAndSubtitles() const {
        // Used twice, plain and under the spoken description; the German sound has its own
        // version.
        const QByteArray music = Music(true);
        MakeSound("en", music);
        MakeSound("de", Music(false));
        MakeDescription(music);
        MakeSubtitles("en", "en");
        MakeSubtitles("de", "de");
        MakeSubtitles("en-sdh", "en", "[Harp music]");
        MakeMaster();
    }

private:
    // Applies to pictures and sounds alike, whereas the encryption below applies to the pictures
    // alone.
    bool IsFragmented() const { return id_ == "orbit"; }
    bool IsEncrypted() const { return id_ == "winter"; }
    double ShotSeconds() const { return ToSeconds(format_.ShotLength); }

    void WriteFile(const QString& name, const QByteArray& content) const {
        QFile file(folder_ + '/' + name);
        if (!file.open(QFile::WriteOnly) || file.write(content) != content.size())
            throw FilmFailure("No space for " + name);
    }

    void MakeKey() const {
        if (!IsEncrypted())
            return;
        // 16 bytes, the length of an AES-128 key.
        QByteArray key(16, 0);
        for (char& byte : key)
            byte = char(QRandomGenerator::system()->bounded(256));
        WriteFile("key", key);
        // The form ffmpeg expects: first the address that it writes into the playlists for
        // players, then the path from which it reads the key itself.
        WriteFile("key-info", ("/keys/" + id_ + '\n' + folder_ + "/key\n").toUtf8());
    }

    QStringList Arguments() const {
        // These describe the raw input and have to match the frames exactly, as the bytes carry no
        // header. A QImage in RGB32 lies in memory as blue, green, red and a filler on
        // little-endian machines, hence bgra.
        QStringList arguments{
            "-f",
            "rawvideo",
            "-pix_fmt",
            "bgra",
            "-s",
            QString("%1x%2").arg(frame_.width()).arg(frame_.height()),
            "-r",
            QString::number(FramesPerSecond),
            "-i",
            "-",
        };
        // The colours are converted once, before the split, with the matrix that ColorDescription
        // names.
        QString graph = "[0:v]scale=out_color_matrix=bt709,format=yuv420p,split=4[s0][s1][s2][s3]";
        for (int i = 0; i < int(std::size(Variants)); ++i) {
            const QSize size = Scaled(Variants[i].Size, format_.Scale);
            graph +=
                QString(";[s%1]scale=%2:%3:flags=bilinear[v%1]").arg(i).arg(size.width()).arg(size.height());
        }
        arguments += {"-filter_complex", graph};
        // 24 * 4 / 2 = 48 frames, a key frame every two seconds. As the smallest and largest
        // distance are equal and scene cuts add none, the key frames fall on the same frames in
        // all variants. Segments can then be cut at four seconds, and a player can change variants
        // between them.
        const QString interval = QString::number(FramesPerSecond * SegmentSeconds / 2);
        for (int i = 0; i < int(std::size(Variants)); ++i) {
            const QString rate = QString::number(Variants[i].Rate) + 'k';
            arguments += {
                "-map",
                QString("[v%1]").arg(i),
                "-c:v",
                "libx264",
                "-preset",
                "ultrafast",
                "-bf",
                "0",
                "-crf",
                "22",
                "-maxrate",
                rate,
                "-bufsize",
                QString::number(Variants[i].Rate * 2) + 'k',
                "-g",
                interval,
                "-keyint_min",
                interval,
                "-sc_threshold",
                "0",
            };
            arguments += ColorDescription;
            // Repeated in the loop because an option holds for one output.
            if (IsEncrypted())
                arguments += {"-hls_key_info_file", folder_ + "/key-info"};
            arguments += Playlist(folder_, QString::number(i), IsFragmented());
        }
        return arguments;
    }

    // Several at a time: painting takes as long as encoding.
    void PaintFrames(
        Encoder& encoder, const Shot& before, const Shot& shot, const QImage& text, int first, int count
    ) {
        constexpr int AtOnce = 12;
        // Its own pool, so that waitForDone waits for exactly these frames.
        QThreadPool painters;
        for (int start = 0; start < count; start += AtOnce) {
            std::vector<QImage> frames(std::size_t(std::min(AtOnce, count - start)));
            // Each painter writes to its own slot, so no lock is needed.
            for (int i = 0; i < int(frames.size()); ++i)
                painters.start([&, i] { frames[i] = PaintFrame(before, shot, text, start + i, count); });
            // The painters refer to frames and start, so they have to end before either changes.
            // The loop below then writes in order, since ffmpeg knows a frame only by its place in
            // the stream.
            painters.waitForDone();
            for (int i = 0; i < int(frames.size()); ++i) {
                encoder.Write(reinterpret_cast<const char*>(frames[i].constBits()), frames[i].sizeInBytes());
                // Counted over the whole film, not the shot, so that the distances stay even
                // across shots.
                if ((first + start + i) % ThumbnailSpacing() == 0)
                    thumbnails_.push_back(frames[i]);
                ++framesDone_;
            }
        }
    }

    // Runs on several threads at once, so it must not change the object.
    QImage PaintFrame(const Shot& before, const Shot& shot, const QImage& text, int number, int count) const {
        const int overlap = std::max(1, count / 12);
        const double seconds = number / double(FramesPerSecond);
        QImage frame = PaintMoment(shot, frame_, seconds, ShotSeconds());
        QPainter painter(&frame);
        if (number < overlap && !before.Layers.empty()) {
            // With 240 frames the overlap is 20, and the old shot fades from about 0.95 to 0.05,
            // without a step at either end.
            painter.setOpacity(1 - (number + 1) / double(overlap + 1));
            // The old shot goes on moving past its end, so it does not jump back when the new one
            // begins.
            painter.drawImage(0, 0, PaintMoment(before, frame_, ShotSeconds() + seconds, ShotSeconds()));
        }
        if (!text.isNull()) {
            const double share = number / double(count);
            // Invisible for the first 5 percent of the shot, full from 17.5 to 82.5 percent, gone
            // again at 95: a share of 0.1 gives 0.1 * 8 - 0.4 = 0.4.
            painter.setOpacity(std::clamp(std::min(share, 1 - share) * 8 - 0.4, 0.0, 1.0));
            painter.drawImage(0, 0, text);
        }
        return frame;
    }

    // Four pictures a shot: 10 seconds give 60 frames. At least 1, because PaintFrames divides by
    // it.
    int ThumbnailSpacing() const { return std::max(1, int(ShotSeconds() / 4 * FramesPerSecond)); }

    // The format of trick-play files: a header of 64 bytes, an index, the pictures.
    void MakeThumbnails() const {
        const std::pair<const char*, int> kinds[] = {{"low", 160}, {"med", 320}, {"high", 480}};
        for (const auto& [name, width] : kinds) {
            // The numbers are little-endian in the file, whatever the machine uses.
            const auto number = [](quint32 value) {
                const quint32 bytes = qToLittleEndian(value);
                return QByteArray(reinterpret_cast<const char*>(&bytes), sizeof bytes);
            };
            const quint32 count = quint32(thumbnails_.size());
            // 8 bytes, three numbers of 4 and 44 zeros make the 64. The third number is the time
            // between pictures in milliseconds: 60 * 1000 / 24 = 2500.
            QByteArray file = QByteArray::fromHex("894249460d0a1a0a") + number(0) + number(count) +
                number(quint32(ThumbnailSpacing() * 1000 / FramesPerSecond)) + QByteArray(44, 0);
            QByteArray pictures;
            // Where the first picture begins. An index entry has 8 bytes, and there is one more
            // than pictures: 20 pictures give 64 + 8 * 21 = 232.
            const quint32 start = quint32(file.size()) + 8 * (count + 1);
            for (quint32 i = 0; i < count; ++i) {
                // Has to come before the picture is appended, while the size so far is still the
                // picture's own offset.
                file += number(i) + number(start + quint32(pictures.size()));
                QBuffer buffer(&pictures);
                buffer.open(QBuffer::Append);
                thumbnails_[i].scaledToWidth(width, Qt::SmoothTransformation).save(&buffer, "jpeg", 82);
            }
            // The closing entry holds the end of the last picture, whose length a reader gets from
            // the next offset.
            file += number(0xffffffff) + number(start + quint32(pictures.size()));
            WriteFile(QString(name) + ".bif", file + pictures);
        }
    }

    QByteArray Music(bool isPlucked) const {
        // As long as all the shots together, so that sound and pictures end at the same time.
        const double seconds = ShotSeconds() * double(script_[u"shots"].Members().size());
        return ComposeMusic(seconds, int(script_[u"key"].ToInteger().value_or(0)), isPlucked);
    }

    void MakeSound(const QString& name, const QByteArray& music, const QStringList& changes = {}) const {
        // The music on standard input is input 0. The changes stand before the output options, so
        // they may add further inputs and a filter.
        Encoder encoder(
            QStringList{"-f", "s16le", "-ar", "48000", "-ac", "2", "-i", "-"} + changes +
            QStringList{"-c:a", "aac", "-b:a", "128k"} + Playlist(folder_, name, IsFragmented())
        );
        encoder.Write(music.constData(), music.size());
        encoder.Finish();
    }

    // What is to be seen, spoken by ffmpeg over quieter music.
    void MakeDescription(const QByteArray& music) const {
        const auto& shots = script_[u"shots"].Members();
        QStringList voices;
        QString graph = "[0:a]volume=0.5[music]";
        QString all = "[music]";
        for (int i = 0; i < int(shots.size()); ++i) {
            voices +=
                {"-f", "lavfi", "-i", QString("flite=text='%1':voice=slt").arg(shots[i][u"seen"].ToText())};
            // The voices are inputs from 1 on, as 0 is the music. Each starts a twentieth into its
            // shot: with 10 seconds a shot, the second starts at 10.5 seconds. All are brought to
            // one format before they are mixed.
            graph += QString(";[%1:a]aformat=sample_rates=48000:channel_layouts=stereo,adelay=%2:all=1[v%1]")
                         .arg(i + 1)
                         .arg(int((i + 0.05) * ShotSeconds() * 1000));
            all += QString("[v%1]").arg(i + 1);
        }
        // The mix ends with the music, even if a voice would go on. Without normalize=0, amix
        // would turn down every input by their number.
        graph += QString(";%1amix=inputs=%2:duration=first:normalize=0").arg(all).arg(shots.size() + 1);
        MakeSound("en-described", music, voices + QStringList{"-filter_complex", graph});
    }

    // Where nobody speaks, the sound is told, if there is a word for it.
    void MakeSubtitles(const QString& name, const QString& language, const QString& sound = {}) const {
        const auto clock = [](double seconds) {
            return QTime(0, 0).addMSecs(int(seconds * 1000)).toString("HH:mm:ss.zzz");
        };
        // Ties the cues' zero to the zero of the stream's clock.
        QString text = "WEBVTT\nX-TIMESTAMP-MAP=LOCAL:00:00:00.000,MPEGTS:0\n\n";
        const auto& shots = script_[u"shots"].Members();
        const double length = ShotSeconds();
        for (int i = 0; i < int(shots.size()); ++i) {
            const QString spoken = shots[i][language].ToText();
            // A shot with neither speech nor a word for its sound gets no cue. Otherwise the cue
            // lasts from 12 to 80 percent of the shot: 11.2 to 18 seconds for the second of 10
            // seconds each.
            if (const QString line = spoken.isEmpty() ? sound : spoken; !line.isEmpty())
                text +=
                    clock((i + 0.12) * length) + " --> " + clock((i + 0.8) * length) + '\n' + line + "\n\n";
        }
        WriteFile("subtitles-" + name + ".vtt", text.toUtf8());
        // Rounded up, because the target duration is a whole number and must not be below the one
        // segment, which holds the entire film.
        const int seconds = int(std::ceil(length * double(shots.size())));
        const QString list =
            QString("#EXTM3U\n#EXT-X-VERSION:3\n#EXT-X-TARGETDURATION:%1\n#EXT-X-PLAYLIST-TYPE:VOD\n"
                    "#EXTINF:%1,\nsubtitles-%2.vtt\n#EXT-X-ENDLIST\n")
                .arg(seconds)
                .arg(name);
        WriteFile("subtitles-" + name + ".m3u8", list.toUtf8());
    }

    void MakeMaster() const {
        QString text = SoundsAndSubtitles;
        // In kbit/s, somewhat above the 128 that MakeSound asks for. The peak adds a fifth to the
        // picture rate: 4800 gives 5760 + 140, so 5,900,000 bit/s, against 4,940,000 on average.
        constexpr int SoundRate = 140;
        for (int i = 0; i < int(std::size(Variants)); ++i)
            text +=
                QString(
                    "#EXT-X-STREAM-INF:BANDWIDTH=%1,AVERAGE-BANDWIDTH=%2,RESOLUTION=%3x%4,FRAME-RATE=%5.000,"
                    "CODECS=\"%6,mp4a.40.2\",AUDIO=\"audio\",SUBTITLES=\"text\"\n%7.m3u8\n"
                )
                    .arg((Variants[i].Rate * 12 / 10 + SoundRate) * 1000)
                    .arg((Variants[i].Rate + SoundRate) * 1000)
                    .arg(Variants[i].Size.width())
                    .arg(Variants[i].Size.height())
                    .arg(FramesPerSecond)
                    .arg(Variants[i].Codec)
                    .arg(i);
        WriteFile("master.m3u8", text.toUtf8());
    }

    // Not a copy: the script has to outlive the worker.
    const Json& script_;
    QString id_;
    QString folder_;
    FilmFormat format_;
    QSize frame_;
    std::atomic<int>& framesDone_;
    // Filled by PaintFrames in the order of the film and kept at full size until MakeThumbnails
    // scales them.
    std::vector<QImage> thumbnails_;
};
} // namespace

QByteArray MakeClip(const Motif& motif, const QString& folder) {
    constexpr double Seconds = 6;
    QFile mark(folder + '/' + MadeMark);
    // The clip gets the scale of the films around it; without a readable mark it is 1.
    const double scale = mark.open(QFile::ReadOnly) ? mark.readAll().toDouble() : 0;
    const QSize size = Scaled(PaintedSize, scale > 0 ? scale : 1);
    // A file rather than a pipe, as faststart goes back to move the index to the front. The folder
    // disappears with this object.
    const QTemporaryDir work;
    const QString path = work.filePath("clip.mp4");
    Encoder encoder(
        QStringList{
            "-f",        "rawvideo",
            "-pix_fmt",  "bgra",
            "-s",        QString("%1x%2").arg(size.width()).arg(size.height()),
            "-r",        QString::number(FramesPerSecond),
            "-i",        "-",
            "-c:v",      "libx264",
            "-preset",   "ultrafast",
            "-crf",      "22",
            "-vf",       "scale=out_color_matrix=bt709",
            "-pix_fmt",  "yuv420p",
            "-movflags", "+faststart",
        } +
        ColorDescription + QStringList{path}
    );
    const Shot shot = PaintShot(motif, size);
    for (int i = 0; i < Seconds * FramesPerSecond; ++i) { // there and back, so that it can be repeated
        // Goes from 0 to 1 at frame 72 of 144 and back, slowing down at both turns. The scene is
        // therefore shown from 0 to 3.6 seconds and back again.
        const double turn = (1 - std::cos(i / (Seconds * FramesPerSecond) * 6.283)) / 2;
        const QImage frame = PaintMoment(shot, size, turn * Seconds * 0.6, Seconds);
        encoder.Write(reinterpret_cast<const char*>(frame.constBits()), frame.sizeInBytes());
    }
    encoder.Finish();
    QFile file(path);
    if (!file.open(QFile::ReadOnly))
        throw FilmFailure("The clip could not be read.");
    return file.readAll();
}

bool AreFilmsMade(const QString& folder) {
    // The mark is written last, so a set whose making was interrupted counts as missing.
    return QFile::exists(folder + '/' + MadeMark);
}

Task<> MakeFilmsAsync(QString folder, FilmFormat format, std::shared_ptr<std::atomic<int>> progress) {
    // Everything in the folder goes, also an old mark and half-made films, so nothing else may be
    // kept there.
    QDir(folder).removeRecursively();
    QDir().mkpath(folder);
    // The workers hold it too, so it lives as long as the last of them.
    const auto frames = std::make_shared<std::atomic<int>>(0);
    std::vector<AnyTask> films;
    int all = 0;
    for (const Json& script : ReadData("films.json").Members()) {
        all += FilmInMaking::FramesOf(script, format);
        const QString own = folder + '/' + script[u"id"].ToText();
        QDir().mkpath(own);
        // The script is captured by reference and has to stay in the loaded data; the rest is
        // copied.
        films.push_back(OnWorker([&script, own, format, frames] {
            FilmInMaking(script, own, format, *frames).MakePictures();
        }));
        films.push_back(OnWorker([&script, own, format, frames] {
            FilmInMaking(script, own, format, *frames).MakeSoundsAndSubtitles();
        }));
    }
    const Task<> made = WhenAll(std::move(films));
    // Stops at 99, as sounds may still be in the making and the mark is missing: 600 of 1200
    // frames show 49.
    while (!made.IsCompleted()) {
        *progress = *frames * 99 / all;
        co_await Delay(100ms);
    }
    co_await made;
    // Only now, with all films awaited, may the mark appear. It holds the scale that MakeClip
    // reads.
    QFile mark(folder + '/' + MadeMark);
    if (!mark.open(QFile::WriteOnly) || mark.write(QByteArray::number(format.Scale)) < 0)
        throw FilmFailure("The folder for the films cannot be written.");
    *progress = 100;
}

} // namespace LocalService
