#include "PlatformMetrics.h"

#include "Platform/System/MobileNetwork.h"

#include <cmath>

namespace Kest::Sdk {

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
    case System::ConnectionKind::Cellular: break;
    default: return NetworkType::Unknown;
    }
    switch (System::KnownMobileGeneration()) {
    case System::MobileGeneration::Third: return NetworkType::Cellular3g;
    case System::MobileGeneration::Fourth: return NetworkType::Cellular4g;
    default: return NetworkType::Unknown;
    }
}

} // namespace Kest::Sdk
