#include "App.h"
#include "Platform/Streaming/AudioOutput.h"
#include "Platform/System/Application.h"
#include "Platform/System/Machine.h"
#include "Platform/System/SingleInstance.h"
#include "Pryx/Core/ConsoleLogSink.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"

#include <cstdio>
#include <filesystem>
#include <QCommandLineParser>
#include <QStandardPaths>
#include <span>

namespace {
struct CommandLine {
    QUrl Link;
    QString Deployment;
    bool IsDeploymentBroken = false;
    bool Logs = false;
};

[[noreturn]] void End(int status, const QString& text) {
    std::fprintf(status ? stderr : stdout, "%s%s\n", status ? "QuillonPlus: " : "", qPrintable(text));
    std::exit(status);
}

// Before there is an application, which needs a display. One without a display must not stand in for it: when
// that ended, Qt would forget how to tell a screen reader what a window shows.
CommandLine ReadCommandLine(int argc, char** argv) {
    QStringList arguments;
    for (const char* argument : std::span(argv, argc))
        arguments << QString::fromLocal8Bit(argument);
    QCommandLineParser parser;
    parser.addPositionalArgument(
        "link", "What to open, such as quillonplus://series_details/the-varn-ferry.", "[link]"
    );
    const QCommandLineOption help({"h", "help"}, "Show this text.");
    const QCommandLineOption version("version", "Show the version.");
    const QCommandLineOption deployment(
        "deployment",
        "Where the service is; else as ~/.config/quillonplus/deployment.json says.",
        "file",
        QStandardPaths::locate(QStandardPaths::GenericConfigLocation, "quillonplus/deployment.json")
    );
    const QCommandLineOption tenFoot("ten-foot", "The form for the television.");
    const QCommandLineOption log("log", "Write to the console what happens, not only what goes wrong.");
    parser.addOptions({help, version, deployment, tenFoot, log});
    if (!parser.parse(arguments))
        End(2, parser.errorText());
    if (parser.isSet(help)) {
        const QCoreApplication named(argc, argv); // the text begins with its name
        End(0, parser.helpText().trimmed());
    }
    if (parser.isSet(version))
        End(0, "QuillonPlus " + System::ReadPackageFacts().Version.ToText(3));
    if (parser.positionalArguments().size() > 1)
        End(2, "There can be only one link.");
    const QString link = parser.positionalArguments().value(0);
    if (!link.isEmpty() && QUrl(link).scheme().isEmpty())
        End(2, "This is no link: " + link);
    CommandLine read{.Link = link, .Deployment = parser.value(deployment), .Logs = parser.isSet(log)};
    try {
        if (!read.Deployment.isEmpty())
            Pryx::Config::Deployment().AddFile(read.Deployment);
    } catch (const Failure& failure) {
        const QString text = "The deployment file " + read.Deployment + " cannot be used: " + failure.Message;
        if (parser.isSet(deployment))
            End(2, text);
        std::fprintf(stderr, "QuillonPlus: %s\n", qPrintable(text));
        read.IsDeploymentBroken = true; // who starts the program from a menu sees no console
    }
    return read;
}

// Qt Quick keeps small pictures together in a texture of the screen's size. Here these are only icons: those
// of the service have textures of their own.
void KeepSharedTextureSmall() {
    for (const char* side : {"QSG_ATLAS_WIDTH", "QSG_ATLAS_HEIGHT"})
        if (!qEnvironmentVariableIsSet(side))
            qputenv(side, "512");
}

// Mesa maps its cache of shaders into memory. When the disk is full, writing there ends the process.
void UseNoShaderCacheOnAFullDisk() {
    constexpr std::uintmax_t Reserve = 16 << 20;
    const QString place = QStandardPaths::writableLocation(QStandardPaths::GenericCacheLocation);
    std::error_code unknown; // then it counts as large
    if (std::filesystem::space(place.toStdString(), unknown).available < Reserve)
        qputenv("MESA_SHADER_CACHE_DISABLE", "true");
}
} // namespace

int main(int argc, char** argv) {
    const CommandLine commandLine = ReadCommandLine(argc, argv);
    KeepSharedTextureSmall();
    UseNoShaderCacheOnAFullDisk();
    Streaming::ShareSoundRole();
    const System::Application application(argc, argv);
    QGuiApplication::setDesktopFileName("quillonplus");
    System::UseThisMachine("quillonplus");
    Pryx::Core::LogAlerts(Pryx::Core::Logger::Current());

    using Pryx::Core::LogLevel;
    const LogLevel least = commandLine.Logs ? LogLevel::Information : LogLevel::Warning;
    Pryx::Core::Logger::Current()->AddSink(New<Pryx::Core::ConsoleLogSink>(least));

    const Ref<System::ILifeCycle> lifeCycle = System::Machine::Current().LifeCycle;
    const QString deployment = commandLine.IsDeploymentBroken ? QString() : commandLine.Deployment;
    const auto app = New<QuillonPlus::App>(Pryx::Config::ReadDeployment(deployment));
    const auto texts = app->Services().Resolve<Pryx::Logic::IAppStringService>();
    if (commandLine.IsDeploymentBroken) {
        app->ShowAlone(
            Pryx::Logic::Replacer(texts->deployment_error()).Add("file", commandLine.Deployment).Render()
        );
        return 2;
    }
    lifeCycle->Activated.Connect(app.Get(), [&](System::ActivatedArgs& activated) {
        app->Activate(activated);
    });
    try {
        if (!lifeCycle->Start(commandLine.Link))
            return 0;
    } catch (const System::InstanceHangs& failure) {
        std::fprintf(stderr, "QuillonPlus: %s\n", qPrintable(failure.Message));
        app->ShowAlone(texts->already_open_error());
        return 1;
    } catch (const System::InstanceElsewhere& failure) {
        std::fprintf(stderr, "QuillonPlus: %s\n", qPrintable(failure.Message));
        app->ShowAlone(texts->already_open_elsewhere_error());
        return 1;
    }
    const int status = QGuiApplication::exec();
    System::Application::EndWithin(2s); // the next start waits for this one's end
    return status;
}
