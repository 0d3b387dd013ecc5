#include "AppExitService.h"

#include <QCoreApplication>
#include <QProcess>

namespace Pryx::Logic {

Task<> AppExitService::ExitAppAsync() {
    machine_->LifeCycle->Exit();
    co_return;
}

// The new process waits for the end of this one. The link that this one was opened with has been followed.
Task<> AppExitService::RestartOrExitAppAsync(QString launchArguments) {
    machine_->LifeCycle->Exit();
    QStringList arguments = QCoreApplication::arguments().mid(1);
    arguments.removeIf([](const QString& argument) { return argument.contains("://"); });
    arguments += QProcess::splitCommand(launchArguments);
    QProcess::startDetached(QCoreApplication::applicationFilePath(), arguments);
    co_return;
}

Task<> AppExitService::LaunchStoreAsync() {
    isExitDue_ = true;
    machine_->Launcher->Open(settings_->StoreUrl);
    co_return;
}

} // namespace Pryx::Logic
