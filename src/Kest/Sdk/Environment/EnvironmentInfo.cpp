#include "EnvironmentInfo.h"

namespace Kest::Sdk {

EnvironmentInfo::EnvironmentInfo(const System::DeviceFacts& device, const System::PackageFacts& package)
    : ApplicationId(package.Id),
      ApplicationName(package.DisplayName),
      ApplicationVersion(package.Version.ToText(3)),
      DeviceName(device.Name),
      SystemFamily(device.Family == System::DeviceFamily::TenFoot ? "Windows.Xbox" : "Windows.Desktop"),
      SystemVersion(device.SystemVersion.ToText(3)),
      DeviceProfile(SystemFamily.section(u'.', -1).toLower()),
      DeviceRuntimeProfile(QString::number(device.SystemVersion.Build)) {}

} // namespace Kest::Sdk
