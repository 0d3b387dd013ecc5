/*
 * Starts the service from the command line. It reads the options, makes the films if their folder
 * has no finished set, builds the server, applies the profile and fault options to it, prints its
 * addresses and then stays in the event loop. A Failure thrown after the options are read is
 * printed and ends the program with code 1.
 */
#include "LocalService/Media/FilmMaker.h"
#include "LocalService/Media/KeptFilms.h"
#include "LocalService/Server/Server.h"

#include <QCommandLineParser>
#include <QGuiApplication>
#include <QStandardPaths>
#include <QTextStream>

using namespace LocalService;

// Once: later starts find them made.
static Task<> MakeFilmsIfMissingAsync(QString folder) {
    // MakeFilmsAsync begins by deleting the folder, so this question has to come first.
    if (AreFilmsMade(folder))
        co_return;
    QTextStream out(stdout);
    // Shared with the making task, which writes the percentage that the loop below reads four
    // times a second.
    const auto progress = std::make_shared<std::atomic<int>>(0);
    const Task<> made = MakeFilmsAsync(folder, {}, progress);
    while (!made.IsCompleted()) {
        out << "\rMaking the films, once: " << *progress << " %" << Qt::flush;
        co_await Delay(250ms);
    }
    out << "\rMaking the films, once: done  " << Qt::endl;
    co_await made;
}

int main(int argc, char** argv) {
    // Qt chooses its platform plugin when the application is constructed, so this has to be set
    // earlier.
    qputenv("QT_QPA_PLATFORM", "offscreen"); // it paints, but shows nothing
    const QGuiApplication application(argc, argv);
    // The cache location contains this name, so it is set before the default of "folder" is worked
    // out.
    QGuiApplication::setApplicationName("quillonplus-local-service");

    QCommandLineParser parser;
    parser.setApplicationDescription("The streaming service on this machine, for development.");
    parser.addHelpOption();
    const QCommandLineOption port("port", "Where it listens on 127.0.0.1.", "port", "8642");
    const QCommandLineOption folder(
        "folder", "What it keeps.", "folder", QStandardPaths::writableLocation(QStandardPaths::CacheLocation)
    );
    const QCommandLineOption signedOut("signed-out", "A new device finds nobody signed in.");
    const QCommandLineOption noHistory(
        "no-history", "At the first start: the demo account has begun and saved no titles."
    );
    const QCommandLineOption oneProfile(
        "one-profile", "The demo account has only its first profile: nobody is asked who is watching."
    );
    const QCommandLineOption lifetime(
        "token-lifetime", "Seconds that an access token lives.", "seconds", "14400"
    );
    const QCommandLineOption once("tokens-once", "Each refresh token is taken only once.");
    const QCommandLineOption fault(
        "fault", "A fault from the start, as the control address takes it.", "json"
    );
    const QCommandLineOption testFilms(
        "test-films", "The films of the tests in its own films' place. 0: none, 0.1: small ones.", "size"
    );
    parser.addOptions({port, folder, signedOut, noHistory, oneProfile, lifetime, once, fault, testFilms});
    // Ends the program itself after --help or an unknown option.
    parser.process(application);

    QTextStream out(stdout);
    try {
        QString films = parser.value(folder) + "/films";
        // With --test-films 0.1 the films come from KeptFilms(0.1); with 0, or text that is no
        // number, the path stays empty. In both cases nothing is made in the folder.
        if (const double size = parser.value(testFilms).toDouble(); parser.isSet(testFilms))
            films = size > 0 ? KeptFilms(size) : QString();
        else
            RunToEnd(MakeFilmsIfMissingAsync(films));
        // The switches are named for what they take away, hence the negations.
        const auto server = New<Server>(Options{
            .Port = parser.value(port).toUShort(),
            .Folder = parser.value(folder),
            .Films = films,
            .SignsNewDevicesIn = !parser.isSet(signedOut),
            .HasHistory = !parser.isSet(noHistory),
            .AccessLifetime = FromSeconds(parser.value(lifetime).toDouble()),
            .TakesTokensOnce = parser.isSet(once)
        });
        if (parser.isSet(oneProfile))
            server->State.HideOtherProfiles();
        // The option may be repeated; the faults are in place before the event loop runs.
        for (const QString& text : parser.values(fault))
            server->Faults.Add(*FromJson<Fault>(Json::Parse(text.toUtf8())));
        // The closing endl flushes, as exec does not return while the service runs.
        out << "The service answers at " << server->Url().toString() << '\n'
            << "  events           " << server->Socket.Url().toString() << '\n'
            << "  identity         " << server->SecureOrigin() << '\n'
            << "  application      " << server->Url("/deployment.json").toString() << '\n'
            << "  faults           " << server->Url("/control/faults").toString() << '\n'
            << "  sign in          " << ReadData("people.json")[u"demo"][u"email"].ToText() << ", "
            << ReadData("people.json")[u"demo"][u"password"].ToText() << Qt::endl;
        return QGuiApplication::exec();
    } catch (const Failure& failure) {
        out << failure.Message << Qt::endl;
        return 1;
    }
}
