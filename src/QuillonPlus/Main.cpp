#include "App.h"
#include "Platform/System/Application.h"
#include "Platform/System/Machine.h"
#include "Pryx/Core/ConsoleLogSink.h"

#include <QCommandLineParser>

int main(int argc, char** argv) {
    const System::Application application(argc, argv);
    System::UseThisMachine("quillonplus");
    Pryx::Core::LogAlerts(Pryx::Core::Logger::Current());

    QCommandLineParser parser;
    parser.addHelpOption();
    parser.addPositionalArgument(
        "link", "What to open, such as quillonplus://series_details/harbour-lights."
    );
    const QCommandLineOption deployment("deployment", "Where the service is.", "file");
    const QCommandLineOption tenFoot("ten-foot", "The form for the television.");
    const QCommandLineOption log("log", "Write to the console what happens, not only what goes wrong.");
    parser.addOptions({deployment, tenFoot, log});
    parser.process(application);

    using Pryx::Core::LogLevel;
    const LogLevel least = parser.isSet(log) ? LogLevel::Information : LogLevel::Warning;
    Pryx::Core::Logger::Current()->AddSink(New<Pryx::Core::ConsoleLogSink>(least));

    const Ref<System::ILifeCycle> lifeCycle = System::Machine::Current().LifeCycle;
    const auto app = New<QuillonPlus::App>(Pryx::Config::ReadDeployment(parser.value(deployment)));
    lifeCycle->Activated.Connect(app.Get(), [&](System::ActivatedArgs& activated) {
        app->Activate(activated);
    });
    if (!lifeCycle->Start(QUrl(parser.positionalArguments().value(0))))
        return 0;
    return QGuiApplication::exec();
}
