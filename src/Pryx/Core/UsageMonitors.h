#pragma once
// What the process uses of the machine, for the debug panel and the log.

#include "Logger.h"
#include "Platform/System/Machine.h"

namespace Pryx::Core {

// Measures at an interval. The shares are those of all processors together, from 0 to 1.
class CpuUsageManager final {
public:
    explicit CpuUsageManager(
        Ref<System::IProcessFacts> process,
        TimeSpan interval = 1s,
        int processors = QThread::idealThreadCount()
    );

    double UserUsage() const { return userUsage_; }
    double KernelUsage() const { return kernelUsage_; }
    double TotalUsage() const { return userUsage_ + kernelUsage_; }

private:
    struct Sample {
        TimeSpan Elapsed;
        TimeSpan User;
        TimeSpan Kernel;
    };

    Sample Take() const { return {Clock::Elapsed(), process_->UserTime(), process_->KernelTime()}; }
    void Measure();

    Ref<System::IProcessFacts> process_;
    TimeSpan interval_;
    int processors_;
    Sample last_;
    double userUsage_ = 0;
    double kernelUsage_ = 0;
    Timer next_;
};

QString ToStringWithSizeUnit(quint64 bytes); // "1 KB" for 1536

// Diagnostic values of the log.
class UsageReports final : public Object {
public:
    explicit UsageReports(const System::Machine& machine);

    void ReportCpuUsage(ILogger& logger) const;
    void ReportMemoryUsage(ILogger& logger) const;
    void ReportVersion(ILogger& logger) const;

private:
    Ref<System::IProcessFacts> process_;
    System::Version version_;
    CpuUsageManager cpu_;
};

} // namespace Pryx::Core
