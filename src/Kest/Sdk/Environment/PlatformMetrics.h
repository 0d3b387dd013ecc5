/*
 * Offers CPU, memory and network readings behind an interface; the CPU and memory results are
 * optional, so callers must allow for none.
 */
#pragma once
// PlatformMetricsProvider: what the machine has left for playback, and how it is connected.

#include "Platform/System/Connectivity.h"
#include "Platform/System/CpuUsage.h"

namespace Kest::Sdk {

// The wire names pair with the values by position, so Cellular3g is "3g"; both lists must keep the
// same order.
ENUM(NetworkType, Unknown, Cellular3g, Cellular4g, Cellular5g, Wifi, Ethernet)
WIRE(NetworkType, "unknown", "3g", "4g", "5g", "wifi", "ethernet")

class IPlatformMetricsProvider {
public:
    virtual ~IPlatformMetricsProvider() = default;
    // Not const, unlike its neighbours: each call begins the next interval, so two callers of one
    // provider shorten each other's.
    virtual std::optional<int> AvailableCpuPercentage() = 0; // since the call before
    virtual std::optional<int> AvailableMemoryMb() const = 0;
    virtual NetworkType GetNetworkType() const = 0;
};

class PlatformMetricsProvider : public Object, public IPlatformMetricsProvider {
public:
    PlatformMetricsProvider(Ref<System::IProcessFacts> process, Ref<System::IConnectivity> connectivity);

    std::optional<int> AvailableCpuPercentage() override;
    std::optional<int> AvailableMemoryMb() const override;
    NetworkType GetNetworkType() const override;

private:
    Ref<System::IProcessFacts> process_;
    Ref<System::IConnectivity> connectivity_;
    System::CpuUsageMeter cpu_;
};

} // namespace Kest::Sdk
