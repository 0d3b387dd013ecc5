#include "Figures.h"
#include "LocalDeployment.h"
#include "Platform/UiTesting/Driver.h"

#include <QCoreApplication>
#include <QDir>
#include <QFile>
#include <QProcess>
#include <QTemporaryDir>

using Testing::Driver;

namespace Bench {

namespace {
// A program of this build, unchanged, with folders of its own.
class Program {
public:
    Program(const QString& name, const QStringList& arguments, const QTemporaryDir& folders) {
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        for (const char* variable :
             {"HOME", "XDG_CONFIG_HOME", "XDG_CACHE_HOME", "XDG_DATA_HOME", "XDG_RUNTIME_DIR"})
            environment.insert(variable, folders.path());
        environment.insert("QT_LOGGING_RULES", "qt.scenegraph.time.renderloop.debug=true");
        environment.insert("QT_FORCE_STDERR_LOGGING", "1");
        process_.setProcessEnvironment(environment);
        process_.setProgram(QCoreApplication::applicationDirPath() + "/../" + name);
        process_.setArguments(arguments);
    }

    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;

    ~Program() {
        process_.terminate();
        Driver::WaitUntil([this] { return process_.state() == QProcess::NotRunning; });
    }

    // Qt itself reports the frames.
    double TimeToFirstFrame() {
        process_.setReadChannel(QProcess::StandardError);
        QByteArray output;
        return Milliseconds([&] {
            process_.start();
            while (!output.toLower().contains("frame rendered")) {
                if (!process_.waitForReadyRead())
                    throw InvalidOperation(process_.program() + " shows no frame: " + output);
                output += process_.readAll();
            }
        });
    }

    double TimeToHome() {
        return Milliseconds([&] {
            process_.start();
            const auto isShown = [&] { return process_.canReadLine(); };
            if (!Driver::WaitUntil(isShown) && !Driver::WaitUntil(isShown) && !Driver::WaitUntil(isShown))
                throw InvalidOperation("Home does not appear: " + process_.readAllStandardError());
        });
    }

    // From the end of the splash film, or from the choice of a profile.
    double TimeToHomeAtLast() {
        TimeToHome();
        return process_.readLine().trimmed().toDouble();
    }

    double MemoryAtRest() {
        TimeToFirstFrame();
        Driver::Wait(5s);
        QFile status(QStringLiteral("/proc/%1/status").arg(process_.processId()));
        if (!status.open(QFile::ReadOnly))
            throw InvalidOperation(status.errorString());
        const QByteArray text = status.readAll();
        const QByteArray line = text.mid(text.indexOf("VmRSS:") + 6);
        return line.left(line.indexOf("kB")).trimmed().toDouble() / 1024;
    }

private:
    QProcess process_;
};
} // namespace

void MeasureStart() {
    const LocalDeployment deployment;
    const QTemporaryDir folders;
    const auto ours = [&] {
        return Program("QuillonPlus/QuillonPlus", {"--deployment", deployment.File()}, folders);
    };
    const auto empty = [&] { return Program("Bench/EmptyWindow/emptyWindow", {}, folders); };
    const auto toHome = [&] { return Program("Bench/HomeStart/homeStart", {deployment.File()}, folders); };
    const auto timeToHome = [&] { return toHome().TimeToHome(); };
    timeToHome(); // the first start fetches the pictures, which the service has to paint
    Compare({
        .Name = "process start to first frame",
        .Unit = "ms",
        .Ours = [&] { return ours().TimeToFirstFrame(); },
        .Baseline = "empty window",
        .Theirs = [&] { return empty().TimeToFirstFrame(); },
        .AtMostTimes = 1.2,
    });
    Compare({
        .Name = "process start to home with its pictures",
        .Unit = "ms",
        .Ours = timeToHome,
        .AtMost = 1200,
        .Samples = 7,
    });
    Compare({
        .Name = "process start to home, analytics silent",
        .Unit = "ms",
        .Ours = [&] { return deployment.WithSilentAnalytics(timeToHome); },
        .Baseline = "analytics answering",
        .Theirs = timeToHome,
        .AtMostTimes = 1.1,
        .Samples = 7,
    });
    const QByteArray slowLine = R"({"where": "/v1/variant/*", "rate": 100000})"; // bytes a second for each
    const auto timeOnSlowLine = [&] { return deployment.WithFaults({slowLine}, timeToHome); };
    Compare({
        .Name = "process start to home with its pictures, slow line",
        .Unit = "ms",
        .Ours = timeOnSlowLine,
        .Baseline = "with none from the start before",
        .Theirs =
            [&] {
                QDir(folders.filePath("quillonplus-figures/Pictures")).removeRecursively();
                return timeOnSlowLine();
            },
        .AtMost = 1200,
        .Samples = 5,
    });
    // For so long the film's last frame stands still. Then it gives way to home, which is complete.
    Compare({
        .Name = "end of the splash film to home with its pictures",
        .Unit = "ms",
        .Ours = [&] { return toHome().TimeToHomeAtLast(); },
        .AtMost = 250,
        .Samples = 7,
    });
    const LocalDeployment ofFamily(0, LocalDeployment::Profiles::Several);
    const QTemporaryDir foldersOfFamily;
    const auto chooses = [&] {
        return Program("Bench/HomeStart/homeStart", {ofFamily.File()}, foldersOfFamily).TimeToHomeAtLast();
    };
    chooses();
    Compare({
        .Name = "choice of a profile to home with its pictures",
        .Unit = "ms",
        .Ours = chooses,
        .AtMost = 400,
        .Samples = 7,
    });
    Compare({
        .Name = "round trips to home",
        .Ours =
            [&] {
                constexpr int Trip = 2; // seconds; all else together takes less
                const QByteArray slow = "{\"delay\": " + QByteArray::number(Trip) + "}";
                const QByteArray pictures = R"({"where": "/v1/variant/*"})";
                const double time = deployment.WithFaults({slow, pictures}, timeToHome);
                return std::floor(time / 1000 / Trip);
            },
        .AtMost = 6,
        .Samples = 1,
    });
    Compare({
        .Name = "resident memory, home",
        .Unit = "MB",
        .Ours = [&] { return ours().MemoryAtRest(); },
        .Baseline = "empty window",
        .Theirs = [&] { return empty().MemoryAtRest(); },
        .Samples = 1,
    });
}

} // namespace Bench
