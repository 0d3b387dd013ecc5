#include "Pryx/Core/EnvironmentHelper.h"

#include "Platform/System/Machine.h"
#include "Platform/Testing/Testing.h"

using namespace Pryx::Core;

TEST(EnvironmentHelper, DescribesTheDeviceAsServicesKnowIt) {
    System::DeviceFacts& device = System::Machine::Current().Device;
    device = {.Architecture = "X64", .SystemVersion = {10, 0, 5, 1}};
    EXPECT_EQ(EnvironmentHelper::OsVersionLong(), "10.0.5.1");
    EXPECT_EQ(EnvironmentHelper::OsVersion(), "10.0.5");
    EXPECT_EQ(EnvironmentHelper::DeviceType(), DeviceType::Desktop);
    EXPECT_EQ(EnvironmentHelper::UserAgent(), "Mozilla/5.0 (Windows NT 10.0; Win64; X64)");
    device.Architecture = "Arm";
    EXPECT_EQ(EnvironmentHelper::UserAgent(), "Mozilla/5.0 (Windows NT 10.0; WinRT; Arm)");
    device.Family = System::DeviceFamily::TenFoot;
    EXPECT_EQ(EnvironmentHelper::DeviceType(), DeviceType::Xbox);
    EXPECT_EQ(EnvironmentHelper::UserAgent(), "Mozilla/5.0 (Windows NT 10.0; Win64; X64; Xbox; Xbox One)");
    device.Manufacturer = "Maker";
    device.Name = "Model";
    EnvironmentHelper::SpoofDevice(DeviceType::Mobile, {});
    EXPECT_EQ(EnvironmentHelper::UserAgent(), "Mozilla/5.0 (Windows Phone 10.0; Maker; Model)");
    EnvironmentHelper::SpoofDevice(DeviceType::Other, {});
    EXPECT_EQ(EnvironmentHelper::UserAgent(), "Mozilla/5.0 (Windows 10.0; WinRT; Arm; Maker; Model)");
    EnvironmentHelper::SpoofDevice({}, {});
    device = {};
}
