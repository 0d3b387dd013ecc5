#include "Kest/Sdk/Environment/EnvironmentInfo.h"
#include "Kest/Sdk/Environment/GeoProvider.h"
#include "Kest/Sdk/Environment/PlatformMetrics.h"
#include "Kest/Sdk/Errors/ApiExceptions.h"
#include "Platform/Testing/Testing.h"

using namespace Kest::Sdk;
using namespace Testing;

namespace {
struct Process : Object, System::IProcessFacts {
    TimeSpan UserTime() const override { return User; }
    TimeSpan KernelTime() const override { return Kernel; }
    quint64 MemoryInUse() const override { return InUse; }
    quint64 MemoryLimit() const override { return quint64(512) << 20; }

    TimeSpan User{};
    TimeSpan Kernel{};
    quint64 InUse = 0;
};

struct Locator : Object, System::ILocator {
    Task<std::optional<System::Location>> LocateAsync(CancellationToken) override { co_return Place; }

    std::optional<System::Location> Place;
};
} // namespace

TEST(EnvironmentTest, CpuSharesCountBetweenTwoCalls) {
    const FrozenClock clock;
    const auto process = New<Process>();
    System::CpuUsageMeter cpu(process, 4);
    Clock::Advance(1s);
    process->User = 2s;
    process->Kernel = 1s;
    EXPECT_DOUBLE_EQ(cpu.Calculate().UserUsage, 0.5);
    EXPECT_DOUBLE_EQ(cpu.Calculate().KernelUsage, 0.25); // no time has passed: what was measured last
    Clock::Advance(2s);
    EXPECT_DOUBLE_EQ(cpu.Calculate().TotalUsage(), 0);
}

TEST(EnvironmentTest, MemoryOverTheLimitLeavesNone) {
    const auto process = New<Process>();
    const PlatformMetricsProvider metrics(process, nullptr);
    process->InUse = quint64(12) << 20;
    EXPECT_EQ(metrics.AvailableMemoryMb(), 500);
    process->InUse = quint64(600) << 20;
    EXPECT_EQ(metrics.AvailableMemoryMb(), 0);
}

TEST(EnvironmentTest, OnlyARequiredLocationFailsWhenRefused) {
    const auto locator = New<Locator>();
    EXPECT_FALSE(RunToEnd(New<GeoProvider>(locator, false)->GetGeoLocationAsync()));
    EXPECT_TRUE(Throws<LocationAcquisitionException>(New<GeoProvider>(locator, true)->GetGeoLocationAsync()));
    locator->Place = System::Location{52, 4};
    EXPECT_EQ(RunToEnd(New<GeoProvider>(locator, true)->GetGeoLocationAsync())->Latitude, 52);
}

TEST(EnvironmentTest, TheTenFootFormHasAProfileOfItsOwn) {
    const EnvironmentInfo desktop({.SystemVersion = {10, 0, 19041, 0}}, {.Version = {1, 22, 0, 7}});
    const EnvironmentInfo tenFoot({.Family = System::DeviceFamily::TenFoot}, {});
    EXPECT_EQ(desktop.DeviceProfile, "desktop");
    EXPECT_EQ(desktop.DeviceRuntimeProfile, "19041");
    EXPECT_EQ(desktop.ApplicationVersion, "1.22.0");
    EXPECT_EQ(desktop.GetConfigurationVersion(), "12.5");
    EXPECT_EQ(tenFoot.DeviceProfile, "xbox");
}
