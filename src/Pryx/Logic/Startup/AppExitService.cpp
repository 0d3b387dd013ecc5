#include "AppExitService.h"

#include <QCoreApplication>
#include <QProcess>

namespace Pryx::Logic {

Task<> AppExitService::ExitAppAsync() {
    machine_->LifeCycle->Exit();
    co_return;
}

// Without the link that this process was opened with, which has been followed.
static QStringList OwnArguments() {
    QStringList arguments = QCoreApplication::arguments().mid(1);
    arguments.removeIf([](const QString& argument) { return !QUrl(argument).scheme().isEmpty(); });
    return arguments;
}

// The new process reads the settings first of all: by then, this one has saved them.
static void StartAtTheEnd(const QStringList& arguments) {
    QObject::connect(qApp, &QCoreApplication::aboutToQuit, [arguments] {
        QProcess::startDetached(QCoreApplication::applicationFilePath(), arguments);
    });
}

Task<> AppExitService::RestartOrExitAppAsync(QString launchArguments) {
    StartAtTheEnd(OwnArguments() + QProcess::splitCommand(launchArguments));
    machine_->LifeCycle->Exit();
    co_return;
}

Task<> AppExitService::RestartInOtherFormAsync(QUrl link) {
    constexpr char TenFoot[] = "--ten-foot";
    QStringList arguments = OwnArguments();
    if (!arguments.removeAll(TenFoot))
        arguments += TenFoot;
    if (!link.isEmpty())
        arguments += QString::fromLatin1(link.toEncoded());
    StartAtTheEnd(arguments);
    machine_->LifeCycle->Exit(0, System::PreviousEnd::Terminated); // so that the pages come back
    co_return;
}

Task<> AppExitService::LaunchStoreAsync() {
    isExitDue_ = true;
    machine_->Launcher->Open(settings_->StoreUrl);
    co_return;
}

} // namespace Pryx::Logic
