/*
 * Runs the local service as a child process, learns its address from what it prints, and saves the
 * deployment file that it hands out. The constructor returns only when that file is written, and
 * Ask needs the address found there. Requests are waited for to their end, so faults are posted
 * before the work begins.
 */
#include "LocalDeployment.h"

#include "Platform/System/HttpClient.h"
#include "Platform/Testing/Testing.h"

#include <csignal>
#include <QCoreApplication>
#include <QFile>
#include <sys/prctl.h>

namespace Bench {

LocalDeployment::LocalDeployment(double sizeOfFilms, Profiles profiles) {
    const QString program = QCoreApplication::applicationDirPath() + "/../LocalService/local-service";
    // Runs in the child before the program starts. The kernel then kills the service even if this
    // process crashes and the destructor never runs.
    service_.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); }); // never outlives the figures
    QStringList options{"--port", "0", "--folder", folder_.path(), "--no-history"};
    options += {"--test-films", QString::number(sizeOfFilms)};
    if (profiles == Profiles::One)
        options += "--one-profile";
    service_.start(program, options);
    const QByteArray greeting = "The service answers at ";
    // Skips other lines until the greeting, whose rest is the address. The wait has no time limit,
    // but it fails when the process ends, and then the last line read goes into the message.
    for (QByteArray line; origin_.isEmpty();) {
        if (!service_.canReadLine() && !service_.waitForReadyRead(-1)) // the films may have to be made
            throw InvalidOperation("The local service does not start: " + line);
        line = service_.readLine().trimmed();
        if (line.startsWith(greeting))
            origin_ = line.sliced(greeting.size());
    }
    QFile file(File());
    if (!file.open(QFile::WriteOnly) || file.write(Ask("/deployment.json")) < 0)
        throw InvalidOperation(file.errorString());
}

LocalDeployment::~LocalDeployment() {
    // The service is ended before the members are destroyed, because folder_, which it was given
    // to work in, is deleted with them.
    service_.terminate();
    service_.waitForFinished();
}

QByteArray LocalDeployment::Ask(const QString& path, const QByteArray& verb, const QByteArray& body) const {
    const auto answer = RunToEnd(
        System::MakeHttpClient()->Send({.Method = verb, .Url = QUrl(origin_).resolved(path), .Body = body})
    );
    return RunToEnd(answer->Body());
}

double LocalDeployment::WithFaults(const QByteArrayList& faults, const std::function<double()>& work) const {
    for (const QByteArray& fault : faults)
        Ask("/control/faults", "POST", fault);
    // Kept until the faults are taken back, so that request is no part of what the work has timed.
    const double result = work();
    Ask("/control/faults", "DELETE");
    return result;
}

double LocalDeployment::WithSilentAnalytics(const std::function<double()>& work) const {
    return WithFaults(
        {R"({"where": "/id", "delay": 3600})",
         R"({"where": "/b/ss/*", "delay": 3600})",
         R"({"where": "/telemetry/*", "delay": 3600})"},
        work
    );
}

} // namespace Bench
