/*
 * Compares our streaming player with the program mpv on the same film: opening it, seeking in it
 * and the processor time of playing it. Opening and seeking are wrapped into calls that wait until
 * the player reports them done, so they can be timed from outside. The order in MeasurePlayback
 * matters: the first comparison closes the film after each sample, then both players open it once
 * and keep it for the seeks and the playing.
 */
#include "Figures.h"
#include "FilmFolder.h"
#include "Platform/Streaming/Player.h"
#include "Platform/System/Facts.h"

#include <QJsonDocument>
#include <QJsonObject>
#include <QLocalSocket>
#include <QProcess>
#include <QTemporaryDir>

namespace Bench {

namespace {
constexpr TimeSpan Frame = 40ms;
constexpr TimeSpan Watched = 10s;
// Goes back and forth, with at least 5 s between neighbours: the closest are 15000 and 9960. The
// film must be longer than 27.08 s.
const TimeSpan targets[] = {23500ms, 4120ms, 15000ms, 9960ms, 27080ms, 1000ms, 19520ms};

// The program mpv, with all its own defaults but nothing to see or hear.
class MpvProgram {
public:
    MpvProgram() {
        const QString address = folder_.filePath("socket");
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.remove("http_proxy"); // it would be asked even for this machine
        process_.setProcessEnvironment(environment);
        // With --idle the program stays alive while no film is loaded, and with --pause a loaded
        // film stands at its first picture until the last comparison lets it play.
        process_.start(
            "mpv",
            {"--no-config",
             "--idle",
             "--pause",
             "--vo=null",
             "--ao=null",
             "--no-terminal",
             "--input-ipc-server=" + address}
        );
        // The socket exists only some time after the program has started, so this tries for about
        // 5 s. The delay also runs the event loop.
        for (int i = 0; i < 100 && socket_.state() != QLocalSocket::ConnectedState; ++i) {
            RunToEnd(Delay(50ms));
            socket_.connectToServer(address);
        }
        if (socket_.state() != QLocalSocket::ConnectedState)
            throw InvalidOperation("The program mpv can not be reached.");
    }

    ~MpvProgram() {
        process_.kill();
        process_.waitForFinished();
    }

    // The caller gives the inside of a JSON array with its quotation marks: "stop" in quotes
    // becomes {"command":["stop"]}. The line break ends the command.
    void Send(const QByteArray& command) { socket_.write("{\"command\":[" + command + "]}\n"); }

    // Is called after the command was sent. The program reports playback-restart when a picture is
    // there after loading or seeking; replies and other events are read and dropped. The handler
    // refers to the local shown, so it is disconnected before the return.
    void WaitForPicture() {
        Completion<> shown;
        const auto reading = QObject::connect(&socket_, &QLocalSocket::readyRead, [&] {
            while (socket_.canReadLine())
                if (QJsonDocument::fromJson(socket_.readLine())["event"] == "playback-restart")
                    shown.Set();
        });
        RunToEnd(Wait(shown.Task(), {}, 20s));
        QObject::disconnect(reading);
    }

    void Seek(TimeSpan target) {
        // With exact the program decodes up to the target itself instead of stopping at a key
        // frame nearby, which is what our player is held to as well.
        Send("\"seek\"," + QByteArray::number(ToSeconds(target)) + ",\"absolute+exact\"");
        WaitForPicture();
    }

    TimeSpan ProcessorTime() const {
        QFile file(QStringLiteral("/proc/%1/stat").arg(process_.processId()));
        if (!file.open(QFile::ReadOnly))
            throw InvalidOperation(file.errorString());
        // The program's name stands in parentheses and may hold spaces, so counting starts after
        // the last one. The rest begins with a space, which makes fields[0] empty and fields[1]
        // the third field of the line; 12 and 13 are then the 14th and 15th, user and kernel time,
        // in ticks of 10 ms.
        const QList<QByteArray> fields = file.readAll().split(')').last().split(' ');
        return (fields[12].toLongLong() + fields[13].toLongLong()) * 10ms;
    }

private:
    QTemporaryDir folder_;
    QProcess process_;
    QLocalSocket socket_;
};

// One HTTP client and one player serve all samples, just as one mpv process does on the other
// side.
class OurPlayer {
public:
    void Open(const QUrl& film) {
        const auto source = New<Streaming::AdaptiveSource>(film, http_);
        RunToEnd(source->OpenAsync());
        player_->Open(source);
        RunToEnd(Wait(player_->Opened.Next(), {}, 20s));
    }

    void Close() {
        player_->Source()->Close();
        player_->Close();
    }

    void Seek(TimeSpan target) {
        player_->Seek(target);
        RunToEnd(Wait(player_->SeekCompleted.Next(), {}, 20s));
    }

    // Up to one frame of 40 ms either way is accepted: for 4.12 s, a position of 4.16 s passes and
    // 4.17 s throws.
    void RequirePosition(TimeSpan target) const {
        const TimeSpan missed = player_->Position() - target;
        if (std::chrono::abs(missed) > Frame)
            throw InvalidOperation(QStringLiteral("A seek has missed by %1 s.").arg(ToSeconds(missed)));
    }

    void Play() { player_->Play(); }

private:
    Ref<System::IHttpClient> http_ = System::MakeHttpClient();
    Ref<Streaming::Player> player_ = New<Streaming::Player>(Streaming::Player::WithoutOutput());
};

// Covers all threads of this process, so the film server that runs in it is included.
TimeSpan OwnProcessorTime() {
    const auto process = System::MakeProcessFacts();
    return process->UserTime() + process->KernelTime();
}

// Over all targets, because each has its own number of pictures to decode: a median of single seeks would lie
// between two of them, and jump.
double MeanSeek(
    const std::function<void(TimeSpan)>& seek, const std::function<void(TimeSpan)>& check = [](TimeSpan) {}
) {
    double sum = 0;
    for (const TimeSpan target : targets) {
        sum += Milliseconds([&] { seek(target); });
        // Outside the timed part, like the check, so neither adds to the mean.
        RunToEnd(Delay(50ms)); // after which a player tells where it really is
        check(target);
    }
    return sum / double(std::size(targets));
}

// 1.5 s of processor time within the 10 s are 15 %. Work on several cores adds up, so more than
// 100 is possible.
double PercentOf(const std::function<TimeSpan()>& processorTime) {
    const TimeSpan before = processorTime();
    RunToEnd(Delay(Watched));
    return 100 * ToSeconds(processorTime() - before) / ToSeconds(Watched);
}
} // namespace

// A film in 1080p, from a server in this process, without picture and sound.
void MeasurePlayback() {
    const FilmFolder service(QString(FILM_FOLDER "/film.m3u8"));
    const QUrl film = service.Url();
    // The encoded address holds no bare quotation mark that could end the JSON string early.
    const QByteArray loadFilm = "\"loadfile\",\"" + film.toEncoded() + '"';
    OurPlayer ours;
    MpvProgram theirs;

    Compare({
        .Name = "open a film to its first frame",
        .Unit = "ms",
        .Ours =
            [&] {
                const double time = Milliseconds([&] { ours.Open(film); });
                ours.Close();
                return time;
            },
        .Baseline = "mpv",
        .Theirs =
            [&] {
                const double time = Milliseconds([&] {
                    theirs.Send(loadFilm);
                    theirs.WaitForPicture();
                });
                theirs.Send("\"stop\""); // else it would load the rest of the film while ours opens
                return time;
            },
        .AtMostTimes = 1.2,
    });

    // Stands outside of Compare, so the film is open for the next two comparisons even if the
    // first was not asked for.
    ours.Open(film);
    theirs.Send(loadFilm);
    theirs.WaitForPicture();
    Compare({
        .Name = "seek in a film, to the frame",
        .Unit = "ms",
        .Ours =
            [&] {
                return MeanSeek(
                    [&](TimeSpan target) { ours.Seek(target); },
                    [&](TimeSpan target) { ours.RequirePosition(target); }
                );
            },
        .Baseline = "mpv",
        .Theirs = [&] { return MeanSeek([&](TimeSpan target) { theirs.Seek(target); }); },
        .AtMost = 150,
        .AtMostTimes = 1.1, // both take the same, give or take 3 %
    });

    // Allows one sample only, because ours closes the film at its end and a second would find none
    // to seek in. Both start at 1 s, so they play the same 10 s, and ours is closed before mpv
    // leaves its pause, so the two never play at once.
    Compare({
        .Name = "processor while a film plays",
        .Unit = "%",
        .Ours =
            [&] {
                ours.Seek(1s);
                ours.Play();
                const double percent = PercentOf(OwnProcessorTime);
                ours.Close();
                return percent;
            },
        .Baseline = "mpv",
        .Theirs =
            [&] {
                theirs.Seek(1s);
                theirs.Send("\"set_property\",\"pause\",false");
                return PercentOf([&] { return theirs.ProcessorTime(); });
            },
        .AtMostTimes = 1.3,
        .Samples = 1,
    });
}

} // namespace Bench
