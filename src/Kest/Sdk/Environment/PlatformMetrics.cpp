#include "PlatformMetrics.h"

#include <cmath>

namespace Kest::Sdk {

CpuUsageManager::CpuUsageManager(Ref<System::IProcessFacts> process, int processors)
    : process_(std::move(process)),
      processors_(std::max(processors, 1)),
      lastTime_(Clock::Elapsed()),
      lastUserTime_(process_->UserTime()),
      lastKernelTime_(process_->KernelTime()) {}

CpuUsage CpuUsageManager::Calculate() {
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

PlatformMetricsProvider::PlatformMetricsProvider(
    Ref<System::IProcessFacts> process, Ref<System::IConnectivity> connectivity
)
    : process_(process),
      connectivity_(std::move(connectivity)),
      cpu_(std::move(process)) {}

std::optional<int> PlatformMetricsProvider::AvailableCpuPercentage() {
    return int(std::nearbyint(100 - 100 * cpu_.Calculate().TotalUsage()));
}

std::optional<int> PlatformMetricsProvider::AvailableMemoryMb() const {
    const quint64 limit = process_->MemoryLimit();
    const quint64 used = process_->MemoryInUse();
    return used >= limit ? 0 : int(std::nearbyint(double(limit - used) / (1024 * 1024)));
}

NetworkType PlatformMetricsProvider::GetNetworkType() const {
    switch (connectivity_->Kind()) {
    case System::ConnectionKind::Wired: return NetworkType::Ethernet;
    case System::ConnectionKind::Wireless: return NetworkType::Wifi;
    default: return NetworkType::Unknown; // of a cellular network, nobody says which generation it is
    }
}

} // namespace Kest::Sdk
