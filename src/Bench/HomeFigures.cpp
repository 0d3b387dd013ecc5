#include "Figures.h"
#include "LocalService/Server.h"
#include "Platform/System/Machine.h"
#include "Platform/UiTesting/Driver.h"
#include "QuillonPlus/App.h"

#include <QCoreApplication>
#include <QProcess>
#include <QTemporaryDir>
#include <QTemporaryFile>

using Testing::Driver;

namespace Bench {

namespace {
// A user who has been here before: his folders are there.
double TimeToHome(const QString& deployment, const QString& folders) {
    QProcess process;
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    for (const char* name : {"HOME", "XDG_CONFIG_HOME", "XDG_CACHE_HOME", "XDG_DATA_HOME", "XDG_RUNTIME_DIR"})
        environment.insert(name, folders);
    process.setProcessEnvironment(environment);
    process.setProgram(QCoreApplication::applicationDirPath() + "/HomeStart/homeStart");
    process.setArguments({deployment});
    const double time = Milliseconds([&] {
        process.start();
        // The service runs in this process and answers meanwhile.
        if (!Driver::WaitUntil([&] { return process.bytesAvailable() > 0; }))
            throw InvalidOperation("Home does not appear: " + process.readAllStandardError());
    });
    Driver::WaitUntil([&] { return process.state() == QProcess::NotRunning; }); // it keeps where it was
    return time;
}

// Opens a title and comes back to its tile.
double TimeBackToHome(QuillonPlus::App& app) {
    const Driver user(app.Window());
    const QString left = user.Focused();
    user.Press(Qt::Key_Return);
    Driver::Wait(500ms);
    const double time = Milliseconds([&] {
        user.Press(Qt::Key_Escape);
        while (user.Focused() != left)
            RunToEnd(NextTurn());
    });
    Driver::Wait(500ms);
    return time;
}
} // namespace

void MeasureHome() {
    const auto service = New<LocalService::Server>(LocalService::Options{.SignsNewDevicesIn = true});
    System::Machine::Current() = System::MakeMachine();
    System::Machine::Current().Http = System::MakeHttpClient();
    QTemporaryFile deployment;
    deployment.open();
    const auto answer =
        RunToEnd(System::Machine::Current().Http->Send({.Url = service->Url("/deployment.json")}));
    deployment.write(RunToEnd(answer->Body()));
    deployment.flush();
    const QTemporaryDir folders;
    const auto timeToHome = [&] { return TimeToHome(deployment.fileName(), folders.path()); };
    timeToHome(); // the first start chooses a profile, and the service paints its pictures

    Compare({
        .Name = "process start to home with its pictures",
        .Unit = "ms",
        .Ours = timeToHome,
        .AtMost = 1200,
        .Samples = 7,
    });

    const auto app = New<QuillonPlus::App>(Pryx::Config::ReadDeployment(deployment.fileName()));
    app->Activate({});
    Driver::Wait(3s);
    Driver(app->Window()).Press({Qt::Key_Down, Qt::Key_Down, Qt::Key_Right, Qt::Key_Right});
    Driver::Wait(500ms);
    Compare({
        .Name = "back to home, to the tile that was left",
        .Unit = "ms",
        .Ours = [&] { return TimeBackToHome(*app); },
        .AtMost = 60,
    });
}

} // namespace Bench
