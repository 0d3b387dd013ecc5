#include "AppExitService.h"

#include <QCoreApplication>
#include <QProcess>

namespace Pryx::Logic {

Task<> AppExitService::ExitAppAsync() {
    lifeCycle_->Exit();
    co_return;
}

// The new process waits for the end of this one. The link that this one was opened with has been followed.
Task<> AppExitService::RestartAppAsync(QString launchArguments) {
    lifeCycle_->Exit();
    QStringList arguments = QCoreApplication::arguments().mid(1);
    arguments.removeIf([](const QString& argument) { return argument.contains("://"); });
    arguments += QProcess::splitCommand(launchArguments);
    QProcess::startDetached(QCoreApplication::applicationFilePath(), arguments);
    co_return;
}

} // namespace Pryx::Logic
