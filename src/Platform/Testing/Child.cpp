#include "Child.h"

#include <csignal>
#include <QDeadlineTimer>
#include <QFileInfo>
#include <sys/prctl.h>

namespace Testing {

static const QByteArray mark = "child: ";

Child::Child(const QString& folder, const QString& test, const QString& argument)
    : Child(
          folder,
          QFileInfo(QCoreApplication::applicationFilePath()).fileName(),
          {"--gtest_also_run_disabled_tests", "--gtest_filter=Child.DISABLED_" + test, argument}
      ) {}

Child::Child(const QString& folder, const QString& program, const QStringList& arguments) {
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    for (const char* place :
         {"HOME", "XDG_RUNTIME_DIR", "XDG_DATA_HOME", "XDG_CONFIG_HOME", "XDG_CACHE_HOME"})
        environment.insert(place, folder);
    process_.setProcessEnvironment(environment);
    process_.setProcessChannelMode(QProcess::ForwardedErrorChannel);
    process_.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); }); // never outlives the test
    process_.start(QCoreApplication::applicationDirPath() + u'/' + program, arguments);
}

Child::~Child() {
    process_.kill();
    process_.waitForFinished();
}

QString Child::ReadLine() {
    for (const QDeadlineTimer patience(30s); !patience.hasExpired();) {
        while (process_.canReadLine())
            if (const QByteArray line = process_.readLine(); line.startsWith(mark))
                return QString::fromUtf8(line.sliced(mark.size()).trimmed());
        if (process_.state() == QProcess::NotRunning)
            break;
        process_.waitForReadyRead(10);
        QCoreApplication::processEvents(); // we may have to answer the child
    }
    return {};
}

void Child::Signal(int signal) const {
    kill(pid_t(process_.processId()), signal);
}

int Child::WaitForEnd() {
    process_.waitForFinished();
    return process_.exitStatus() == QProcess::NormalExit ? process_.exitCode() : -1;
}

QString Child::Argument() {
    return QCoreApplication::arguments().last();
}

void Child::Say(const QString& line) {
    printf("%s%s\n", mark.constData(), qUtf8Printable(line));
    fflush(stdout);
}

} // namespace Testing
