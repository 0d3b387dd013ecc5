#pragma once
// CpuUsageMeter: how much of all processors together this process has used.

#include "Facts.h"

namespace System {

struct CpuUsage {
    double UserUsage = 0; // a share, from 0 to 1
    double KernelUsage = 0;

    double TotalUsage() const { return UserUsage + KernelUsage; }
};

class CpuUsageMeter {
public:
    explicit CpuUsageMeter(Ref<IProcessFacts> process, int processors = QThread::idealThreadCount());

    CpuUsage Calculate(); // since the call before

private:
    Ref<IProcessFacts> process_;
    int processors_;
    TimeSpan lastTime_;
    TimeSpan lastUserTime_;
    TimeSpan lastKernelTime_;
    CpuUsage last_;
};

} // namespace System
