#include "UsageMonitors.h"

#include <QLocale>

namespace Pryx::Core {

CpuUsageManager::CpuUsageManager(Ref<System::IProcessFacts> process, TimeSpan interval, int processors)
    : meter_(std::move(process), processors),
      interval_(interval),
      next_(interval, [this] { Measure(); }) {}

void CpuUsageManager::Measure() {
    usage_ = meter_.Calculate();
    next_ = Timer(interval_, [this] { Measure(); });
}

QString ToStringWithSizeUnit(quint64 bytes) {
    const QStringList units{"B", "KB", "MB", "GB", "TB", "PB", "EB"};
    int unit = 0;
    for (; bytes >= 1024; bytes /= 1024)
        ++unit;
    return QStringLiteral("%1 %2").arg(bytes).arg(units[unit]);
}

static QString Percentage(double share) {
    return QLocale().toString(share * 100, 'f', 1) + QLocale().percent();
}

UsageReports::UsageReports(const System::Machine& machine)
    : process_(machine.Process),
      version_(machine.Package.Version),
      cpu_(machine.Process) {}

QString UsageReports::UsageLevel() const {
    const quint64 limit = process_->MemoryLimit();
    const double share = limit ? double(process_->MemoryInUse()) / double(limit) : 0;
    return share > 1 ? "OverLimit" : share > 0.8 ? "High" : share > 0.5 ? "Medium" : "Low";
}

void UsageReports::ReportCpuUsage(ILogger& logger) const {
    logger.ReportProperty({"CPU Usage", Percentage(cpu_.TotalUsage())});
}

void UsageReports::ReportMemoryUsage(ILogger& logger) const {
    const quint64 used = process_->MemoryInUse();
    const quint64 limit = process_->MemoryLimit();
    const QString share = Percentage(limit ? double(used) / double(limit) : 0);
    const QString sizes =
        QStringLiteral(" [ %1 / %2 ]").arg(ToStringWithSizeUnit(used), ToStringWithSizeUnit(limit));
    logger.ReportProperty({"Memory Usage", share + sizes});
}

void UsageReports::ReportVersion(ILogger& logger) const {
    logger.ReportProperty({"Version", version_.ToText()});
}

} // namespace Pryx::Core
