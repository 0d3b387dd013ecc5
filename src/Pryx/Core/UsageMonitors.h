#pragma once
// What the process uses of the machine, for the debug panel and the log.

#include "Logger.h"
#include "Platform/System/CpuUsage.h"
#include "Platform/System/Machine.h"

namespace Pryx::Core {

// Measures at an interval.
class CpuUsageManager final {
public:
    explicit CpuUsageManager(
        Ref<System::IProcessFacts> process,
        TimeSpan interval = 1s,
        int processors = QThread::idealThreadCount()
    );

    double UserUsage() const { return usage_.UserUsage; }
    double KernelUsage() const { return usage_.KernelUsage; }
    double TotalUsage() const { return usage_.TotalUsage(); }

private:
    void Measure();

    System::CpuUsageMeter meter_;
    System::CpuUsage usage_;
    TimeSpan interval_;
    Timer next_;
};

QString ToStringWithSizeUnit(quint64 bytes); // "1 KB" for 1536

// Diagnostic values of the log.
class UsageReports final : public Object {
public:
    explicit UsageReports(const System::Machine& machine);

    QString UsageLevel() const; // of memory: "Low", "Medium", "High" or "OverLimit"

    void ReportCpuUsage(ILogger& logger) const;
    void ReportMemoryUsage(ILogger& logger) const;
    void ReportVersion(ILogger& logger) const;

private:
    Ref<System::IProcessFacts> process_;
    System::Version version_;
    CpuUsageManager cpu_;
};

} // namespace Pryx::Core
