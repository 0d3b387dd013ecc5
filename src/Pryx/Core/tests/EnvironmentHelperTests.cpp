#include "Pryx/Core/EnvironmentHelper.h"

#include "Platform/System/Machine.h"
#include "Platform/Testing/Testing.h"

using namespace Pryx::Core;

TEST(EnvironmentHelper, DescribesTheDeviceThatItIsOrPlays) {
    System::DeviceFacts& device = System::Machine::Current().Device;
    device = {.Name = "Box", .Manufacturer = "Acme", .Architecture = "X64", .SystemVersion = {10, 0, 5, 1}};
    EXPECT_EQ(EnvironmentHelper::OsVersionLong(), "10.0.5.1");
    EXPECT_EQ(EnvironmentHelper::OsVersion(), "10.0.5");

    struct Case {
        std::optional<DeviceType> Spoofed;
        DeviceType Type;
        const char* UserAgent;
    };
    for (const Case& row : std::vector<Case>{
             {{}, DeviceType::Desktop, "Mozilla/5.0 (Windows NT 10.0; Win64; X64)"},
             {DeviceType::Mobile, DeviceType::Mobile, "Mozilla/5.0 (Windows Phone 10.0; Acme; Box)"},
             {DeviceType::Xbox, DeviceType::Xbox, "Mozilla/5.0 (Windows NT 10.0; Win64; X64; Xbox; Xbox One)"
             },
             {DeviceType::Other, DeviceType::Other, "Mozilla/5.0 (Windows 10.0; Win64; X64; Acme; Box)"},
         }) {
        EnvironmentHelper::SpoofDevice(row.Spoofed);
        EXPECT_EQ(EnvironmentHelper::DeviceType(), row.Type);
        EXPECT_EQ(EnvironmentHelper::ActualDeviceType(), DeviceType::Desktop);
        EXPECT_EQ(EnvironmentHelper::UserAgent(), row.UserAgent);
    }

    const QSizeF measured = EnvironmentHelper::ScreenSize();
    EnvironmentHelper::SpoofDevice({}, 2.0);
    EXPECT_EQ(EnvironmentHelper::ScreenSize(), 2 * measured);
    EnvironmentHelper::SpoofDevice({});
    device.Family = System::DeviceFamily::TenFoot;
    EXPECT_EQ(EnvironmentHelper::DeviceType(), DeviceType::Xbox);
    device = {};
}
