#include "CpuUsage.h"

namespace System {

CpuUsageMeter::CpuUsageMeter(Ref<IProcessFacts> process, int processors)
    : process_(std::move(process)),
      processors_(std::max(processors, 1)),
      lastTime_(Clock::Elapsed()),
      lastUserTime_(process_->UserTime()),
      lastKernelTime_(process_->KernelTime()) {}

CpuUsage CpuUsageMeter::Calculate() {
    const TimeSpan now = Clock::Elapsed();
    const double elapsed = double((now - lastTime_).count()) * processors_;
    if (elapsed <= 0) // two calls at one instant: nothing to measure between them
        return last_;
    const TimeSpan user = process_->UserTime();
    const TimeSpan kernel = process_->KernelTime();
    last_ = {
        double((user - std::exchange(lastUserTime_, user)).count()) / elapsed,
        double((kernel - std::exchange(lastKernelTime_, kernel)).count()) / elapsed
    };
    lastTime_ = now;
    return last_;
}

} // namespace System
