#include "Figures.h"

#include <QCoreApplication>
#include <QFile>
#include <QProcess>
#include <QTemporaryDir>
#include <QThread>

namespace Bench {

namespace {
// A program of this build, unchanged: Qt itself reports its frames.
class Program {
public:
    explicit Program(const QString& name) {
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.insert("QT_LOGGING_RULES", "qt.scenegraph.time.renderloop.debug=true");
        environment.insert("QT_FORCE_STDERR_LOGGING", "1");
        for (const char* place : {"XDG_CONFIG_HOME", "XDG_DATA_HOME", "XDG_CACHE_HOME", "XDG_RUNTIME_DIR"})
            environment.insert(place, home_.path()); // as on a new machine
        process_.setProcessEnvironment(environment);
        process_.setProgram(QCoreApplication::applicationDirPath() + "/../../" + name);
    }

    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;

    ~Program() {
        process_.kill();
        process_.waitForFinished();
    }

    void RunToFirstFrame() {
        process_.setReadChannel(QProcess::StandardError);
        process_.start();
        QByteArray output;
        while (!output.toLower().contains("frame rendered")) {
            if (!process_.waitForReadyRead())
                throw InvalidOperation(process_.program() + " shows no frame: " + QString::fromUtf8(output));
            output += process_.readAll();
        }
    }

    double Megabytes() const {
        QFile status(QStringLiteral("/proc/%1/status").arg(process_.processId()));
        if (!status.open(QFile::ReadOnly))
            throw InvalidOperation(status.errorString());
        const QByteArray text = status.readAll();
        const QByteArray line = text.mid(text.indexOf("VmRSS:") + 6);
        return line.left(line.indexOf("kB")).trimmed().toDouble() / 1024;
    }

private:
    QTemporaryDir home_;
    QProcess process_;
};

double TimeToFirstFrame(const QString& name) {
    Program program(name);
    return Milliseconds([&] { program.RunToFirstFrame(); });
}

double MemoryAtRest(const QString& name) {
    Program program(name);
    program.RunToFirstFrame();
    QThread::sleep(2);
    return program.Megabytes();
}
} // namespace

void MeasureStart() {
    const QString ours = "src/QuillonPlus/QuillonPlus";
    const QString empty = "src/Bench/EmptyWindow/emptyWindow";
    Compare({
        .Name = "process start to first frame",
        .Unit = "ms",
        .Ours = [=] { return TimeToFirstFrame(ours); },
        .Baseline = "empty window",
        .Theirs = [=] { return TimeToFirstFrame(empty); },
        .AtMostTimes = 1.5,
    });
    Compare({
        .Name = "resident memory",
        .Unit = "MB",
        .Ours = [=] { return MemoryAtRest(ours); },
        .Baseline = "empty window",
        .Theirs = [=] { return MemoryAtRest(empty); },
        .Samples = 1,
    });
}

} // namespace Bench
